#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <vector>

#include "platform/injection/Inject.h"
#include "platform/objects/Ref.h"

// Services that implement these are driven by the container.

struct IInitializable {
    virtual ~IInitializable() = default;
    /// Once installation is over and the service is filled.
    virtual void Initialize() = 0;
};
struct ITickable {
    virtual ~ITickable() = default;
    /// Every frame, before the components' `OnFrame`.
    virtual void Tick() = 0;
};
struct IDisposable {
    virtual ~IDisposable() = default;
    /// At the end of the program, the newest service first.
    virtual void Dispose() = 0;
};

/// Composes the game: says what stands behind each contract, and fills the `Inject` members of objects.
///
///     container.Bind<IRoadBuilder>().To(roadBuilder);
///     container.Bind<OfferTimerService, IOfferTimerService>().New<OfferTimerService>().Eager();
///     container.Bind<GenericParameter<float>>("Speed").To(speed);
///     container.Bind<GameBuilder>().By([] { return MakeGameBuilder(); });
///
/// One object serves all contracts of its binding. It is made when first asked for, unless the binding says
/// `Eager` or `Transient`. Objects may need each other in circles: each is registered first and filled after.
class Container {
public:
    static Container& Root();

    Container();
    ~Container();
    Container(const Container&) = delete;
    Container& operator=(const Container&) = delete;

    struct Binding;

    template <class... Contracts>
    class Binder {
    public:
        explicit Binder(Binding& binding) : binding(binding) {}

        /// A given object. Scene objects and components are bound for as long as they live; all else outlives
        /// the container.
        template <class T>
        Binder& To(T& object) {
            return By([target = Ref<T>(&object)] { return target.Get(); });
        }
        template <class T>
        Binder& New() {
            return Make<T>([] { return std::make_shared<T>(); });
        }
        /// What a function answers when the contract is first asked for. It is asked again once that has
        /// ended, as with a component whose scene is gone.
        template <class Factory>
        Binder& By(Factory factory) {
            using T = std::remove_pointer_t<decltype(factory())>;
            return Make<T>([factory = std::move(factory)] {
                return std::shared_ptr<T>(std::shared_ptr<void>(), factory());
            });
        }
        /// A new object for every member that asks. It ends with the one who asked.
        void Transient() { binding.transient = true; }
        /// Made as soon as installation is over.
        void Eager() { binding.eager = true; }
        /// Serves only until another part of the game binds the same.
        void StandIn() { binding.isStandIn = true; }

    private:
        template <class T, class Maker>
        Binder& Make(Maker maker) {
            binding.make = [maker = std::move(maker)](Made& made) {
                std::shared_ptr<T> object = maker();
                T* pointer = object.get();
                if (!pointer) return;
                (made.contracts.push_back(static_cast<Contracts*>(pointer)), ...);
                if constexpr (std::is_convertible_v<T*, Injectable*>) made.injectable = pointer;
                if constexpr (std::is_convertible_v<T*, IInitializable*>) made.initializable = pointer;
                if constexpr (std::is_convertible_v<T*, ITickable*>) made.tickable = pointer;
                if constexpr (std::is_convertible_v<T*, IDisposable*>) made.disposable = pointer;
                made.life = LifeOf(pointer);
                made.keeper = std::move(object);
            };
            return *this;
        }
        Binding& binding;
    };

    /// A made object, as each of its contracts sees it.
    struct Made {
        std::vector<void*> contracts;
        LifeMark life;
        std::shared_ptr<void> keeper;
        Injectable* injectable = nullptr;
        IInitializable* initializable = nullptr;
        ITickable* tickable = nullptr;
        IDisposable* disposable = nullptr;
    };
    struct Binding {
        std::function<void(Made&)> make;
        Made made;  // the shared object, once it is made
        bool transient = false;
        bool eager = false;
        bool isStandIn = false;
    };

    template <class... Contracts>
    Binder<Contracts...> Bind(std::string_view id = {}) {
        Binding& binding = NewBinding();
        int index = 0;
        (AddContract(binding, index++, contractOf<Contracts>, id), ...);
        return Binder<Contracts...>(binding);
    }

    /// Each class by itself: who asks for all (`InjectAll`) gets a new object of each.
    template <class Contract, class... Classes>
    void BindMultipleToInterface() {  // spare
        (Bind<Contract>().template New<Classes>().Transient(), ...);
    }
    /// A new object for every member that asks for one of the contracts. To share one object among them,
    /// `Bind` it to all.
    template <class T, class... Contracts>
    void BindToMultipleInterfaces() {  // spare
        Bind<Contracts...>().template New<T>().Transient();
    }

    /// Fills the `Inject` members that are still empty, and answers whether it could. An error for each class
    /// names contract, id and asker of what is missing or bound twice. A service that lacks something is
    /// handed out all the same, but nobody initialises it or calls its `Tick`.
    bool Fill(Injectable& asker);
    /// What is bound to the contract, or none.
    template <class T>
    T* Find(std::string_view id = {}) {
        return static_cast<T*>(Find(contractOf<T>, id));
    }

    /// The contracts whose stand-in has given way to the real one, and can go.
    std::vector<std::string_view> NeedlessStandIns() const;

    /// Ends an installation: makes the eager objects and initialises the services.
    void Start();
    void Tick();
    /// Disposes of the services and forgets all bindings.
    void End();

private:
    friend class Injectable;
    struct Impl;
    Binding& NewBinding();
    void AddContract(Binding& binding, int index, const Contract& contract, std::string_view id);
    void* Find(const Contract& contract, std::string_view id);
    const Made& Get(Binding& binding, Injectable* asker);
    /// Answers what is wrong, if anything.
    std::string Fill(InjectPoint& point, Injectable* asker);

    std::unique_ptr<Impl> impl;
};
