#include "platform/injection/Container.h"

#include <algorithm>
#include <deque>
#include <map>
#include <stdexcept>
#include <string>
#include <utility>

#include "platform/data/TypeName.h"
#include "platform/log/Log.h"
#include "platform/tasks/Cancel.h"

struct Container::Impl {
    struct Source {
        Binding* binding;
        int index;  // of the contract among those of the binding
    };
    using Key = std::pair<const Contract*, std::string>;

    std::deque<Binding> bindings;  // never move
    std::map<Key, std::vector<Source>, std::less<>> contracts;
    std::deque<Made> transients;
    std::vector<IInitializable*> toInitialize;
    std::vector<ITickable*> tickables;
    std::vector<IDisposable*> disposables;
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
    void InitializeNew() {
        while (!toInitialize.empty()) {
            IInitializable* next = toInitialize.front();
            toInitialize.erase(toInitialize.begin());
            next->Initialize();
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

const Container::Made& Container::Get(Binding& binding) {
    if (!binding.transient && !binding.made.contracts.empty()) return binding.made;
    Made& made = binding.transient ? impl->transients.emplace_back() : binding.made;
    if (binding.make) binding.make(made);
    if (made.contracts.empty()) return made;
    if (made.initializable) impl->toInitialize.push_back(made.initializable);
    if (made.tickable) impl->tickables.push_back(made.tickable);
    if (made.disposable) impl->disposables.push_back(made.disposable);
    if (made.injectable) Fill(*made.injectable);
    if (impl->started) impl->InitializeNew();
    return made;
}

void Container::Fill(Injectable& asker) {
    for (InjectPoint* point = asker.injectPoints.first; point; point = point->next) {
        if (point->value || (point->values && !point->values->empty())) continue;
        const std::vector<Impl::Source> sources = impl->Sources(point->contract, point->id);
        if (point->need == InjectPoint::Need::All) {
            for (const Impl::Source& source : sources) {
                point->values->push_back(Get(*source.binding).contracts.at(source.index));
            }
            continue;
        }
        const bool doubled = sources.size() > 1;
        if (sources.size() == 1) {
            const Made& made = Get(*sources.front().binding);
            if (!made.contracts.empty()) point->value = made.contracts[sources.front().index];
        }
        if (point->value || (point->need == InjectPoint::Need::Optional && !doubled)) continue;
        throw std::runtime_error(fmt::format("{} asks for {}{}{}, {}", TypeName(typeid(asker)),
                                             point->contract.name, *point->id ? " with id " : "", point->id,
                                             doubled ? "which is bound twice" : "which nothing binds"));
    }
}

void* Container::Find(const Contract& contract, std::string_view id) {
    const std::vector<Impl::Source> sources = impl->Sources(contract, id);
    if (sources.empty()) return nullptr;
    const Made& made = Get(*sources.front().binding);
    return made.contracts.empty() ? nullptr : made.contracts[sources.front().index];
}

void Container::Start() {
    for (size_t i = 0; i < impl->bindings.size(); i++) {
        if (impl->bindings[i].eager) Get(impl->bindings[i]);
    }
    impl->started = true;
    impl->InitializeNew();
}

void Container::Tick() {
    for (size_t i = 0; i < impl->tickables.size(); i++) {
        ITickable& service = *impl->tickables[i];
        try {
            service.Tick();
        } catch (...) {
            if (const auto reason = CaughtFailure()) Log::Error("{}: {}", TypeName(typeid(service)), *reason);
        }
    }
}

void Container::End() {
    while (!impl->disposables.empty()) {
        IDisposable* last = impl->disposables.back();
        impl->disposables.pop_back();
        last->Dispose();
    }
    impl = std::make_unique<Impl>();
}

InjectPoint::InjectPoint(Injectable* asker, const Contract& contract, const char* id, Need need)
    : contract(contract), id(id), need(need) {
    auto& [first, last] = asker->injectPoints;
    (last ? last->next : first) = this;
    last = this;
}

void InjectPoint::ThrowEmpty() const {
    throw std::runtime_error(fmt::format("{} {} was used before it was injected", contract.name, id));
}
