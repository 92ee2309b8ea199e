/*
 * Registers services by class and finds them along a chain of locators: from an object upward,
 * then the scene's, then the global one. Two records shared by the whole file, the global locator
 * and a map by scene, are filled by the bootstrappers through the Configure methods and emptied in
 * OnDestroyed. Global() makes and runs its bootstrapper on demand, so a lookup doesn't depend on
 * which component wakes first.
 */
#include "publishing/gamekit/ServiceLocator.h"

#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/objects/World.h"

namespace QuillmereGDK {

namespace {
ServiceLocator* global = nullptr;
std::map<const Scene*, ServiceLocator*> sceneContainers;
}  // namespace

REGISTER(ServiceLocator)
REGISTER(ServiceLocatorGlobalBootstrapper)
REGISTER(ServiceLocatorSceneBootstrapper)  // spare
REGISTER(AutoInjecter)

void ServiceManager::Set(const std::type_info& type, void* service) {
    // emplace leaves a taken entry alone and says so, hence the event is sent only for a service
    // that was really stored.
    if (services.emplace(type, service).second) {
        OnServiceAdded(type);
    } else {
        Log::Error("ServiceManager.Set: Service of type {} already exists.", TypeName(type));
    }
}

void ServiceManager::Override(const std::type_info& type, void* service) {
    const auto found = services.find(type);
    if (found == services.end())
        throw std::invalid_argument("ServiceManager.Override Service of type " + TypeName(type) +
                                    " does not exist. Try Set instead.");
    found->second = service;
    OnServiceOverridden(type);
}

ServiceLocator& ServiceLocator::Global() {
    if (global) return *global;
    auto* bootstrapper = World::Find<ServiceLocatorGlobalBootstrapper>();
    if (!bootstrapper)
        bootstrapper =
            &SceneObject::New("GlobalServiceLocator").AddComponent<ServiceLocatorGlobalBootstrapper>();
    // This leads through Bootstrap to ConfigureAsGlobal, which fills `global` for the return
    // below.
    bootstrapper->BootstrapOnDemand();
    return *global;
}

ServiceLocator& ServiceLocator::For(const Component& component) {
    auto* nearest = component.Object().GetComponentInParent<ServiceLocator>();
    return nearest ? *nearest : ForSceneOf(component);
}

ServiceLocator& ServiceLocator::ForSceneOf(const Component& component) {
    const Scene& scene = component.Object().GetScene();
    const auto found = sceneContainers.find(&scene);
    // A locator that serves its own scene must not get itself back, or the loop in Get would never
    // end; it goes on to the global one.
    if (found != sceneContainers.end()) return found->second == &component ? Global() : *found->second;
    // Nothing is recorded for this scene yet, perhaps because its bootstrapper hasn't woken, so
    // the root objects are searched for one. The same guard against returning the asker applies.
    for (const SceneObject* root : scene.Roots()) {
        const auto* bootstrapper = root->GetComponent<ServiceLocatorSceneBootstrapper>();
        if (bootstrapper && &bootstrapper->Container() != &component) return bootstrapper->Container();
    }
    return Global();
}

ServiceLocator* ServiceLocator::Next() {
    if (this == global) return nullptr;
    const SceneObject* parent = Object().Parent();
    // Starts at the parent, so that this locator isn't found as its own successor.
    auto* above = parent ? parent->GetComponentInParent<ServiceLocator>() : nullptr;
    return above ? above : &ForSceneOf(*this);
}

void ServiceLocator::ThrowMissing(const std::type_info& type) {
    throw std::invalid_argument("Service of type " + TypeName(type) + " not found.");
}

void ServiceLocator::ConfigureAsGlobal(bool dontDestroyOnLoad) {
    if (global) {
        Log::Error("{}", global == this ? "ConfigureAsGlobal: Already configured as global."
                                        : "Another ServiceLocator is already configured as global.");
        return;
    }
    global = this;
    if (dontDestroyOnLoad) World::KeepForever(Object());
}

void ServiceLocator::ConfigureForScene() {
    if (!sceneContainers.emplace(&Object().GetScene(), this).second)
        Log::Error("ConfigureForScene: Already configured for scene.");
}

void ServiceLocator::OnDestroyed() {
    // Both records hold plain pointers, so a destroyed locator has to leave them, or later lookups
    // would still follow it.
    if (global == this) global = nullptr;
    std::erase_if(sceneContainers, [this](const auto& entry) { return entry.second == this; });
}

void Bootstrapper::BootstrapOnDemand() {
    // The flag is set before Bootstrap runs: of OnCreated and an earlier demand only the first
    // does the work, and a call from within Bootstrap returns at once.
    if (!std::exchange(isBootstrapped, true)) Bootstrap();
}

void ServiceLocatorGlobalBootstrapper::Bootstrap() {
    // The global locator comes first, because the AutoInjecter asks for Global() as soon as it is
    // created.
    Container().ConfigureAsGlobal(dontDestroyOnLoad);
    Object().GetOrAddComponent<AutoInjecter>();
}

void AutoInjecter::OnCreated() {
    ServiceLocator& global = ServiceLocator::Global();
    for (const auto& container : containers) container->InstallIn(global);
    // The locator keeps only plain pointers, so `made` holds the shared ones that keep these
    // services alive as long as this component.
    for (const auto& make : singles) made.push_back(make(global));
}

}  // namespace QuillmereGDK
