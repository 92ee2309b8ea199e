/*
 * Sets up the core's services in the root container for a test and ends them after it, with short
 * ways to fetch a service and set a parameter. Random numbers and parameters are bound before the
 * installers run, and the container starts last.
 */
#pragma once
#include <gtest/gtest.h>

#include <stdexcept>

#include "NoErrors.h"
#include "core/parameters/GenericParameter.h"
#include "core/parameters/ParameterInstaller.h"
#include "platform/injection/Installer.h"
#include "platform/random/Random.h"

/// The services of the core with their real content, for a new player.
class DataTest : public testing::Test {
protected:
    DataTest() {
        container.Bind<Random>().To(random);
        parameters.InstallBindings(container);
        Installer::RunAll(container);
        container.Start();
    }
    ~DataTest() override { container.End(); }

    template <class T>
    T& Get(const char* id = "") {
        T* found = container.Find<T>(id);
        // The exception names the missing id and fails one test, where following a null pointer
        // could end the whole run.
        if (!found) throw std::runtime_error(std::string("Nothing is bound as ") + id);
        return *found;
    }
    template <class T>
    void Set(const char* parameter, T value) {
        Get<GenericParameter<T>>(parameter).SetValue(value);
    }

    const NoErrors noErrors;
    Container& container = Container::Root();
    // The fixed seed repeats the same rolls in each run.
    Random random{1};
    QuillmereSDK::ParameterSystem::ParameterInstaller parameters;
};
