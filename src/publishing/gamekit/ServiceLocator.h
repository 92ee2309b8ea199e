#pragma once
#include <map>
#include <stdexcept>
#include <typeindex>

#include "platform/objects/Component.h"

class Scene;

namespace QuillmereGDK {

/// Services by the class under which they were set: one for each. Whoever sets them owns them.
class ServiceManager {
public:
    /// Keeps the first service of a class, and logs an error for the second.
    template <class T>
    void Set(T& service) {
        Set(typeid(T), &service);
    }
    /// Throws when there is none to replace.
    template <class T>
    void Override(T& service) {
        Override(typeid(T), &service);
    }
    template <class T>
    T* TryGet() const {
        const auto found = services.find(typeid(T));
        return found == services.end() ? nullptr : static_cast<T*>(found->second);
    }
    Event<const std::type_info&> OnServiceAdded;
    Event<const std::type_info&> OnServiceOverridden;

private:
    void Set(const std::type_info& type, void* service);
    void Override(const std::type_info& type, void* service);
    std::map<std::type_index, void*> services;
};

/// Finds services from the nearest outward: on an object, those above it, in its scene, anywhere. The game
/// itself is composed by its container; this is for small tools and experiments.
class ServiceLocator : public Component, public ServiceManager {
public:
    /// Made when there is none yet.
    static ServiceLocator& Global();
    /// The one that serves a component.
    static ServiceLocator& For(const Component& component);  // spare
    static ServiceLocator& ForSceneOf(const Component& component);

    /// Throws when there is no such service.
    template <class T>
    T& Get() {
        for (ServiceLocator* place = this; place; place = place->Next()) {
            if (T* service = place->TryGet<T>()) return *service;
        }
        ThrowMissing(typeid(T));
    }

    void ConfigureAsGlobal(bool dontDestroyOnLoad);
    void ConfigureForScene();

private:
    void OnDestroyed() override;
    /// Further outward; none after the global one.
    ServiceLocator* Next();
    [[noreturn]] static void ThrowMissing(const std::type_info& type);
};

/// Gives the locator on its object its scope.
class Bootstrapper : public Component {
public:
    ServiceLocator& Container() const { return Object().GetOrAddComponent<ServiceLocator>(); }
    /// Once, when it wakes or is needed before.
    void BootstrapOnDemand();

private:
    void OnCreated() override { BootstrapOnDemand(); }
    virtual void Bootstrap() = 0;
    bool isBootstrapped = false;
};

class ServiceLocatorGlobalBootstrapper : public Bootstrapper {
public:
    bool dontDestroyOnLoad = true;
    FIELDS(dontDestroyOnLoad)

private:
    void Bootstrap() override { Container().ConfigureAsGlobal(dontDestroyOnLoad); }
};

class ServiceLocatorSceneBootstrapper : public Bootstrapper {
    void Bootstrap() override { Container().ConfigureForScene(); }
};

}  // namespace QuillmereGDK
