#pragma once
#include <map>
#include <memory>
#include <stdexcept>
#include <typeindex>
#include <vector>

#include "platform/assets/Asset.h"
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
    void Bootstrap() override;
};

class ServiceLocatorSceneBootstrapper : public Bootstrapper {
    void Bootstrap() override { Container().ConfigureForScene(); }
};

/// Services that content brings along.
class ServiceContainer : public Asset {  // spare
public:
    /// Sets each of them: `global.Set(*radio)`.
    virtual void InstallIn(ServiceLocator& global) = 0;
};

/// Gives the global locator its first services: those of some assets, and one of each class that has a
/// `SingleInjection`. It stands beside the global bootstrapper, which adds it where it is missing.
class AutoInjecter : public Component {
public:
    std::vector<AssetRef<ServiceContainer>> containers;
    FIELDS(containers)

    using Service = std::shared_ptr<void>;
    inline static std::vector<Service (*)(ServiceLocator& global)> singles;  // how each is made

private:
    void OnCreated() override;
    std::vector<Service> made;
};

/// Stands once, in the source file of the class: `static const SingleInjection<Radio> radio;`.
template <class T>
struct SingleInjection {  // spare
    SingleInjection() {
        AutoInjecter::singles.push_back([](ServiceLocator& global) -> AutoInjecter::Service {
            auto service = std::make_shared<T>();
            global.Set(*service);
            return service;
        });
    }
};

}  // namespace QuillmereGDK
