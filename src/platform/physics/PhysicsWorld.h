#pragma once
#include <btBulletDynamicsCommon.h>

#include <glm/gtc/quaternion.hpp>
#include <memory>
#include <tuple>
#include <vector>

#include "platform/physics/Collider.h"
#include "platform/physics/Physics.h"
#include "platform/physics/Rigidbody.h"

inline btVector3 ToBullet(glm::vec3 v) { return {v.x, v.y, v.z}; }
inline btQuaternion ToBullet(glm::quat q) { return {q.x, q.y, q.z, q.w}; }
inline glm::vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }
inline glm::quat FromBullet(const btQuaternion& q) { return {q.w(), q.x(), q.y(), q.z()}; }

/// The running colliders and bodies, as Bullet knows them. It lives from the first of them to the last.
///
/// Bullet moves the loose bodies, those that fall and can be pushed. Who touches whom is found out here, for
/// what is moved by its transform goes metres in one step: each pair is looked at on its whole way.
class PhysicsWorld {
public:
    static void Add(Collider& collider);
    static void Remove(Collider& collider);
    static void Add(Rigidbody& body);
    static void Remove(Rigidbody& body);
    /// A component that hears of touches was made.
    static void HandlerMade() { changes++; }

    static void Step();
    static std::optional<RayHit> CastRay(glm::vec3 from, glm::vec3 direction, float distance,
                                         uint32_t layers);
    /// How a momentary force at this point turns a body.
    static glm::vec3 Turn(const Rigidbody& body, glm::vec3 impulse, glm::vec3 point);

private:
    PhysicsWorld();
    ~PhysicsWorld() = default;

    /// What Bullet moves of a body.
    struct Loose {
        btDiscreteDynamicsWorld& bullet;
        btCompoundShape shape;
        btTransform centre;  // of its mass, seen from its object
        std::unique_ptr<btRigidBody> body;
        uint32_t version = 0;  // of the transform
        explicit Loose(btDiscreteDynamicsWorld& bullet) : bullet(bullet) {}
        ~Loose() { bullet.removeRigidBody(body.get()); }
    };
    struct Body {
        Rigidbody* component;
        std::unique_ptr<Loose> loose;  // none while it is kinematic
    };
    /// A collider.
    struct Piece {
        Collider* collider;
        uint32_t number;       // by which callbacks are ordered
        Body* body = nullptr;  // none when it stands still
        bool hearsTriggers = false, hearsCollisions = false;
        std::unique_ptr<btCollisionShape> shape;  // none before its first step
        btCollisionObject object;                 // where it is now
        btTransform before;                       // where it was one step ago, or where it jumped to
        glm::vec3 scale{0};
        uint32_t version = 0, jumps = 0;  // of the transform
        bool isStale = true;              // and needs another shape
        bool moved = false;               // in this step
    };
    struct Touch {
        Piece* a;  // the one with the smaller number
        Piece* b;
        bool IsTrigger() const { return a->collider->isTrigger || b->collider->isTrigger; }
        bool Moved() const { return a->moved || b->moved; }
        bool operator==(const Touch&) const = default;
        bool operator<(const Touch& other) const {
            return std::tie(a->number, b->number) < std::tie(other.a->number, other.b->number);
        }
    };
    enum class Change { Enter, Stay, Exit, Collide };
    /// To be told when the step is over.
    struct News {
        Change change;
        Ref<Collider> a, b;
        std::vector<glm::vec3> points{};
        glm::vec3 wayOfA{0}, wayOfB{0};  // since they met at these points
    };

    static PhysicsWorld& Get();
    static void EndIfEmpty();
    void Refresh(Piece& piece);
    void Disturb(const Piece& piece);
    void Follow(Piece& piece);
    void SetBounds(Piece& piece);
    void Join(Piece& piece);
    void Simulate();
    void Loosen(Body& body);
    void FindTouches();
    void Look(const Touch& touch);
    float Meet(Piece& a, Piece& b);
    bool Overlap(Piece& a, Piece& b, float farthest);
    News Collision(Piece& a, Piece& b, float share);
    void Tell();

    inline static PhysicsWorld* world = nullptr;
    inline static uint32_t changes = 1;  // of who has which body, and who hears

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver solver;
    btDiscreteDynamicsWorld bullet{&dispatcher, &broadphase, &solver, &configuration};

    std::vector<std::unique_ptr<Piece>> pieces;
    std::vector<std::unique_ptr<Body>> bodies;
    std::vector<Touch> touches;     // of the last step, in order
    std::vector<Touch> near;        // pairs to look at
    std::vector<Touch> found;       // of them, those that touch now
    std::vector<glm::vec3> points;  // at which a pair touches
    std::vector<News> news, telling;
    uint32_t lastNumber = 0;
    uint32_t knownChanges = 0;
    bool isTelling = false;
};
