/*
 * Makes services when they are asked for, fills their inject points from other bindings, and runs
 * them from Initialize through Tick to Dispose. Get and Fill call each other: making a service
 * fills its points, which makes what those ask for. A service is queued only after its points are
 * filled, so what it needs usually stands before it in the lists. Initialize follows that order
 * and End disposes in reverse. Services made before Start wait for it to be initialized; later
 * ones are initialized at once.
 */
#include "platform/injection/Container.h"

#include <algorithm>
#include <deque>
#include <map>
#include <set>
#include <stdexcept>
#include <string>
#include <unordered_map>
#include <utility>

#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/tasks/Cancel.h"

namespace {
/// Runs a step of a service that still lives; what comes out of it ends it and is logged.
template <class Service>
void Guard(Ref<Service> service, void (Service::*step)()) {
    // Empty when the service has died since it was listed; its step is then skipped.
    Service* object = service;
    if (!object) return;
    try {
        (object->*step)();
    } catch (...) {
        if (const auto reason = CaughtFailure()) Log::Error("{}: {}", TypeName(typeid(*object)), *reason);
    }
}
}  // namespace

struct Container::Impl {
    struct Source {
        // Stays valid while bindings are added, because a deque doesn't move its elements when it
        // grows at the end.
        Binding* binding;
        int index;  // of the contract among those of the binding
    };
    using Key = std::pair<const Contract*, std::string>;

    std::deque<Binding> bindings;  // never move
    // Contracts are told apart by address, so the same contract has to be passed as the same
    // object each time.
    std::map<Key, std::vector<Source>, std::less<>> contracts;
    // The asker is null for those made through Find or Start. Growing the map leaves references to
    // its values valid, which Get needs while nested services are added.
    std::unordered_multimap<Injectable*, Made> transients;  // by who asked
    std::vector<Ref<IInitializable>> toInitialize;
    std::vector<Ref<ITickable>> tickables;
    std::vector<Ref<IDisposable>> disposables;
    std::set<std::string> told;  // what is missing, once for each class
    bool started = false;

    /// Those that answer for a contract. A stand-in only does while there is nothing else.
    std::vector<Source> Sources(const Contract& contract, std::string_view id) const {
        const auto found = contracts.find(Key(&contract, id));
        if (found == contracts.end()) return {};
        std::vector<Source> sources = found->second;
        const auto isStandIn = [](const Source& source) { return source.binding->isStandIn; };
        if (!std::ranges::all_of(sources, isStandIn)) std::erase_if(sources, isStandIn);
        return sources;
    }
    /// "GenericParameter<float>, ParameterAsset": all that is bound under an id.
    std::string ContractsOf(std::string_view id) const {
        std::string names;
        for (const auto& [key, sources] : contracts) {
            if (key.second == id) names.append(names.empty() ? "" : ", ").append(key.first->name);
        }
        return names;
    }
    /// Disposes of a service that nobody needs any more.
    void Forget(const Made& made) {
        std::erase(toInitialize, Ref<IInitializable>(made.initializable));
        for (Ref<ITickable>& tickable : tickables) {
            // Emptied and not erased, since Tick walks the list by index and would skip the next
            // service. The next Tick drops the empty ones.
            if (made.tickable && tickable == made.tickable) tickable = nullptr;  // they may be ticking now
        }
        // Only a service still in the list is disposed of, so Dispose doesn't run twice for it.
        if (made.disposable && std::erase(disposables, Ref<IDisposable>(made.disposable)))
            Guard(Ref<IDisposable>(made.disposable), &IDisposable::Dispose);
    }
    void InitializeNew() {
        while (!toInitialize.empty()) {
            const Ref<IInitializable> next = toInitialize.front();
            // Taken out before it runs: Initialize may ask for new services, which changes this
            // list and may enter this loop again.
            toInitialize.erase(toInitialize.begin());
            Guard(next, &IInitializable::Initialize);
        }
    }
};

Container& Container::Root() {
    static Container container;
    return container;
}

Container::Container() : impl(std::make_unique<Impl>()) {}
Container::~Container() { End(); }

Container::Binding& Container::NewBinding() { return impl->bindings.emplace_back(); }

void Container::AddContract(Binding& binding, int index, const Contract& contract, std::string_view id) {
    impl->contracts[Impl::Key(&contract, id)].push_back({&binding, index});
}

const Container::Made& Container::Get(Binding& binding, Injectable* asker) {
    // A shared service is made once and made anew only if the earlier one has died.
    if (!binding.transient && binding.made.life.Alive()) return binding.made;
    // Lets the asker find its way back here in EndServices.
    if (binding.transient && asker) asker->injectPoints.container = this;
    // The assignment belongs to the shared case alone, where it wipes what is left of a dead
    // service. The record is in place before the points are filled, so two shared services can ask
    // for each other once `make` has set their life.
    Made& made = binding.transient ? impl->transients.emplace(asker, Made())->second : binding.made = {};
    if (binding.make) binding.make(made);
    if (made.contracts.empty()) return made;
    // A service with a missing need is still handed out, but is never queued, so it gets no
    // Initialize, Tick or Dispose from here.
    if (made.injectable && !Fill(*made.injectable)) return made;
    if (made.initializable) impl->toInitialize.push_back(made.initializable);
    if (made.tickable) impl->tickables.push_back(made.tickable);
    if (made.disposable) impl->disposables.push_back(made.disposable);
    if (impl->started) impl->InitializeNew();
    return made;
}

bool Container::Fill(Injectable& asker) {
    bool isWhole = true;
    // Goes on after a problem, so that everything missing is reported and the other points are
    // still filled.
    for (InjectPoint* point = asker.injectPoints.first; point; point = point->next) {
        const std::string problem = Fill(*point, &asker);
        if (problem.empty()) continue;
        isWhole = false;
        const std::string message =
            fmt::format("{} asks for {}{}{}, {}", TypeName(typeid(asker)), point->contract.name,
                        *point->id ? " with id " : "", point->id, problem);
        if (impl->told.insert(message).second) Log::Error("{}", message);
    }
    return isWhole;
}

std::string Container::Fill(InjectPoint& point, Injectable* asker) {
    // A point that already has its service is left alone, so filling an asker twice adds nothing
    // twice.
    if (point.life.Alive() || (point.values && !point.values->empty())) return {};
    const std::vector<Impl::Source> sources = impl->Sources(point.contract, point.id);
    const bool takesAll = point.need == InjectPoint::Need::All;
    if (sources.size() > 1 && !takesAll) return "which is bound twice";
    try {
        for (const auto& [binding, index] : sources) {
            const Made& made = Get(*binding, asker);
            // Its `make` produced nothing, which counts as not bound.
            if (made.contracts.empty()) continue;
            if (takesAll) {
                point.values->push_back(made.contracts[index]);
            } else {
                point.value = made.contracts[index];
                point.life = made.life;
            }
        }
    } catch (const std::exception& error) {
        // The failure stops here and becomes the asker's problem, so whoever wanted the asker
        // still gets it.
        return fmt::format("which can't be made: {}", error.what());
    }
    // Only a required point complains about being empty; one that takes all may end up with none.
    if (point.life.Alive() || point.need != InjectPoint::Need::Required) return {};
    // Helps to find a wrong type under the right id. Without an id the list would name everything
    // bound without one.
    const std::string others = *point.id ? impl->ContractsOf(point.id) : "";
    return others.empty() ? "which nothing binds" : "but it is bound as " + others;
}

void* Container::Find(const Contract& contract, std::string_view id) {
    // Takes the first where several are bound, while an inject point would refuse.
    const std::vector<Impl::Source> sources = impl->Sources(contract, id);
    if (sources.empty()) return nullptr;
    const Made& made = Get(*sources.front().binding, nullptr);
    return made.contracts.empty() ? nullptr : made.contracts[sources.front().index];
}

std::vector<std::string_view> Container::NeedlessStandIns() const {
    std::vector<std::string_view> needless;
    for (const auto& [key, all] : impl->contracts) {
        const auto& [contract, id] = key;
        const bool someGaveWay = impl->Sources(*contract, id).size() < all.size();
        if (someGaveWay) needless.push_back(contract->name);
    }
    return needless;
}

void Container::Start() {
    // By index and with the size read anew, since making a service may add bindings.
    for (size_t i = 0; i < impl->bindings.size(); i++) {
        if (!impl->bindings[i].eager) continue;
        try {
            Get(impl->bindings[i], nullptr);
        } catch (const std::exception& error) {
            Log::Error("A service can't be made: {}", error.what());
        }
    }
    // Set only now, so that no Initialize runs before all eager services have been made.
    impl->started = true;
    impl->InitializeNew();
}

void Injectable::EndServices() {
    // Needs a container, which Get sets with the first transient service and End takes away again.
    Container::Impl& impl = *injectPoints.container->impl;
    const auto [first, last] = impl.transients.equal_range(this);
    std::vector<Container::Made> ended;
    // Moved out of the map first, because Dispose may make or end other services and change it.
    for (auto one = first; one != last; ++one) ended.push_back(std::move(one->second));
    impl.transients.erase(first, last);
    for (const Container::Made& made : ended) impl.Forget(made);
}

void Container::Tick() {
    std::erase_if(impl->tickables, [](const Ref<ITickable>& service) { return !service; });
    // By index, as a tick may make new services and move the list. Those are ticked in the same
    // round.
    for (size_t i = 0; i < impl->tickables.size(); i++) Guard(impl->tickables[i], &ITickable::Tick);
}

void Container::End() {
    while (!impl->disposables.empty()) {
        const Ref<IDisposable> last = impl->disposables.back();
        // Taken out before it runs, so Dispose can change the list and the loop still comes to an
        // end with nothing disposed of twice.
        impl->disposables.pop_back();
        Guard(last, &IDisposable::Dispose);
    }
    for (const auto& [asker, made] : impl->transients) {
        // These askers may outlive the container's records and must not look for their services
        // here any more.
        if (asker) asker->injectPoints.container = nullptr;
    }
    // Drops all bindings too and starts from an empty, unstarted state.
    impl = std::make_unique<Impl>();
}

InjectPoint::InjectPoint(Injectable* asker, const Contract& contract, const char* id, Need need)
    : contract(contract), id(id), need(need) {
    // Appends this point to its asker's chain, so Fill meets the points in the order they were
    // constructed. The chain holds bare pointers, so a point has to stay where it was built.
    auto& [first, last, container] = asker->injectPoints;
    (last ? last->next : first) = this;
    last = this;
}

void InjectPoint::ThrowEmpty() const {
    throw std::runtime_error(
        fmt::format("{} {} was used where nobody has injected it, or after its end", contract.name, id));
}
