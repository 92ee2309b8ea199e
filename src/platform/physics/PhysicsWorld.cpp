/*
 * Keeps colliders and bodies in one Bullet world, moves the bodies that are not kinematic, and
 * tells handlers who touches whom. Each collider has a piece that follows its transform; a body
 * that Bullet moves is built from the shapes of its solid pieces. A step takes over changed
 * transforms, simulates, compares the pairs that are near with the touches of the step before, and
 * tells the news last, when handlers can no longer upset the search. The world is made on first
 * use and deleted once it holds neither pieces nor bodies.
 */
#include "platform/physics/PhysicsWorld.h"

#include <algorithm>
#include <cmath>

#include "platform/log/ErrorOnce.h"
#include "platform/tasks/Cancel.h"

namespace {
constexpr float stepLength = 0.02f;
const btVector3 gravity(0, -9.81f, 0);
/// Two that touch are only apart when they are so many metres apart: what rests on the ground trembles.
constexpr float slack = 0.05f;

/// Who is tested against whom by Bullet.
enum Group : int {
    Fixed = 1,    // solid colliders that Bullet doesn't move
    Movable = 2,  // what it does
    Silent = 4,   // triggers, and the colliders of what it moves: for rays and touches only
};

btDefaultCollisionConstructionInfo SmallPools() {
    btDefaultCollisionConstructionInfo info;  // they grow
    info.m_defaultMaxPersistentManifoldPoolSize = info.m_defaultMaxCollisionAlgorithmPoolSize = 128;
    return info;
}

btTransform PlaceOf(const Transform& place) {
    return btTransform(ToBullet(place.Rotation()), ToBullet(place.Position()));
}

btTransform Between(const btTransform& from, const btTransform& to, float share) {
    return btTransform(from.getRotation().slerp(to.getRotation(), share),
                       from.getOrigin().lerp(to.getOrigin(), share));
}

/// Takes the places at which two colliders touch.
struct PointCollector : btCollisionWorld::ContactResultCallback {
    std::vector<glm::vec3>& points;
    PointCollector(std::vector<glm::vec3>& points, float farthest) : points(points) {
        m_closestDistanceThreshold = farthest;
        points.clear();
    }
    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper*, int, int,
                             const btCollisionObjectWrapper*, int, int) override {
        // The distance is negative where the two overlap and positive across a gap, so a threshold
        // of 0 takes only real contact.
        if (point.getDistance() <= m_closestDistanceThreshold)
            points.push_back(FromBullet(point.getPositionWorldOnB()));
        return 0;
    }
};

/// Tells the components of an object that handle such a touch, as long as the other one is there.
template <class Handler, class Call>
void TellObject(const SceneObject& object, const Ref<Collider>& other, const Call& call) {
    // The handlers may change them, and lead to another touch.
    static std::vector<Component*> told;
    // A nested call appends behind this mark and cuts back to it, so the entries of the outer loop
    // stay where they are. They are read by index because the vector may grow and move meanwhile.
    const size_t first = told.size();
    told.insert(told.end(), object.Components().begin(), object.Components().end());
    for (size_t i = first, end = told.size(); i < end; i++) {
        Component* component = told[i];
        if (!other || !component->Life().Alive() || !component->IsRunning()) continue;
        auto* handler = dynamic_cast<Handler*>(component);
        if (!handler) continue;
        // One handler that throws must not keep the rest from hearing of the touch.
        try {
            call(*handler, *other);
        } catch (...) {
            if (const auto reason = CaughtFailure())
                Log::ErrorOnce("{} failed to handle a touch: {}", component->Describe(), *reason);
        }
    }
    told.resize(first);
}

/// Those on the collider's object, then those on its body's.
template <class Handler, class Call>
void TellSide(const Ref<Collider>& own, const Ref<Collider>& other, const Call& call) {
    if (!own) return;
    // Looked up before anyone is told, since the first handlers may destroy the collider or the
    // body.
    const Ref<Rigidbody> body = own->Body();
    const SceneObject& object = own->Object();
    TellObject<Handler>(object, other, call);
    // With the body on the collider's own object, the same components would otherwise hear it
    // twice.
    if (body && &body->Object() != &object) TellObject<Handler>(body->Object(), other, call);
}

template <class Handler>
bool Hears(const SceneObject& object) {
    return object.GetComponent<Handler>() != nullptr;
}
}  // namespace

// Who is there.

PhysicsWorld::PhysicsWorld() : configuration(SmallPools()) {
    // Bullet then renews the bounds of active objects only, so fixed pieces at rest cost nothing
    // here.
    bullet.setForceUpdateAllAabbs(false);
    bullet.setGravity(gravity);
}

PhysicsWorld& PhysicsWorld::Get() {
    if (!world) world = new PhysicsWorld;
    return *world;
}

void PhysicsWorld::EndIfEmpty() {
    // While news is being told, the world has to outlast a handler that removes the last collider;
    // `Step` tries again afterwards.
    if (!world->pieces.empty() || !world->bodies.empty() || world->isTelling) return;
    delete std::exchange(world, nullptr);
}

void PhysicsWorld::Add(Collider& collider) {
    PhysicsWorld& self = Get();
    // Numbers only rise, which gives the two pieces of a touch a fixed order.
    self.pieces.push_back(std::make_unique<Piece>(&collider, ++self.lastNumber));
    // Leads from Bullet's object back to the piece. The bodies made in `Loosen` have no such
    // pointer, and that is how queries tell them apart.
    self.pieces.back()->object.setUserPointer(self.pieces.back().get());
    changes++;
}

void PhysicsWorld::Remove(Collider& collider) {
    PhysicsWorld& self = Get();
    const auto place = std::find_if(self.pieces.begin(), self.pieces.end(),
                                    [&](const auto& piece) { return piece->collider == &collider; });
    if (place == self.pieces.end()) return;
    Piece& piece = **place;
    std::erase_if(self.touches, [&](const Touch& touch) {
        if (touch.a != &piece && touch.b != &piece) return false;
        // Only queued here, and told by a later `Tell`. Solid touches end without news.
        if (touch.IsTrigger()) self.news.push_back({Change::Exit, touch.a->collider, touch.b->collider});
        return true;
    });
    // Has to come before the piece is erased: the Bullet body it belongs to still points at its
    // shape.
    self.Disturb(piece);
    if (piece.shape) self.bullet.removeCollisionObject(&piece.object);
    self.pieces.erase(place);
    EndIfEmpty();
}

void PhysicsWorld::Add(Rigidbody& body) {
    Get().bodies.push_back(std::make_unique<Body>(&body));
    changes++;
}

void PhysicsWorld::Remove(Rigidbody& component) {
    PhysicsWorld& self = Get();
    std::erase_if(self.bodies, [&](const auto& body) {
        if (body->component != &component) return false;
        // The pieces outlive their body. They become stale because a mesh has another shape
        // without a body, and the next `Refresh` may find them another one further up.
        for (const auto& piece : self.pieces) {
            if (piece->body != body.get()) continue;
            piece->body = nullptr;
            piece->isStale = true;
        }
        return true;
    });
    changes++;
    EndIfEmpty();
}

/// Finds out to which body it belongs, and who hears of it.
void PhysicsWorld::Refresh(Piece& piece) {
    const Rigidbody* component = piece.collider->Body();
    const auto found = std::find_if(bodies.begin(), bodies.end(),
                                    [&](const auto& body) { return body->component == component; });
    Body* body = found == bodies.end() ? nullptr : found->get();
    if (body != piece.body) {
        // Called for the old body, which loses a shape, and again for the new one, which gains it.
        // Where there is no body, it wakes what may rest on the piece.
        Disturb(piece);
        piece.body = body;
        Disturb(piece);
        piece.isStale = true;
    }
    const SceneObject& own = piece.collider->Object();
    const SceneObject& above = component ? component->Object() : own;
    piece.hearsTriggers = Hears<TriggerHandler>(own) || Hears<TriggerHandler>(above);
    piece.hearsCollisions = Hears<CollisionHandler>(own) || Hears<CollisionHandler>(above);
}

/// Its body has to be made anew; or what rests on it falls.
void PhysicsWorld::Disturb(const Piece& piece) {
    if (piece.body) {
        // `Simulate` builds it again from the pieces that it has by then.
        piece.body->loose.reset();
        return;
    }
    // Bullet lets resting bodies sleep, and a sleeping one would hang in the air when its support
    // goes. Who rests on what isn't known here, so all are woken.
    for (const auto& body : bodies) {
        if (body->loose) body->loose->body->activate(true);
    }
}

// Where they are.

/// Takes over where the transform is now.
void PhysicsWorld::Follow(Piece& piece) {
    const Transform& place = piece.collider->Place();
    const uint32_t version = place.Version();
    if (!piece.isStale && version == piece.version) return;
    const btTransform now(ToBullet(place.Rotation()), ToBullet(place.ToWorld(piece.collider->center)));
    const glm::vec3 scale = place.Scale();
    // A place that isn't finite is passed over and the piece stays where it was. Its version isn't
    // noted, so the next step tries again.
    if (!std::isfinite(now.getOrigin().length2() + now.getRotation().length2() + glm::dot(scale, scale)))
        return;

    // Put there rather than moved: the way between the two places doesn't count, and nothing on it
    // is touched.
    const bool wasPut = piece.isStale || !piece.body || piece.jumps != place.Jumps();
    if (piece.isStale || !piece.body || scale != piece.scale) Disturb(piece);
    if (piece.isStale || scale != piece.scale) {
        // Taken out before the shape is replaced, as Bullet's bounds and contacts belong to the
        // old one. `Join` below puts it back.
        if (piece.shape) bullet.removeCollisionObject(&piece.object);
        piece.shape = piece.collider->MakeShape(scale);
        piece.object.setCollisionShape(piece.shape.get());
        piece.scale = scale;
        piece.isStale = false;
    }
    // Set before `Join`, because Bullet works out the first bounds from it.
    piece.object.setWorldTransform(now);
    Join(piece);
    // With both places equal, `Meet` sees no movement of this piece.
    if (wasPut) piece.before = now;
    piece.version = version;
    piece.jumps = place.Jumps();
    piece.moved = true;
}

/// Puts it into Bullet's world, as what it is now.
void PhysicsWorld::Join(Piece& piece) {
    // The pieces of a body that Bullet moves are silent because the body collides in their stead.
    const bool isSilent = piece.collider->isTrigger || (piece.body && !piece.body->component->isKinematic);
    const int group = isSilent ? Silent : Fixed;
    btBroadphaseProxy* proxy = piece.object.getBroadphaseHandle();
    // Comparing the group is enough: a change of body makes the piece stale, and `Follow` then
    // takes it out first.
    if (proxy && proxy->m_collisionFilterGroup == group) return;
    if (proxy) bullet.removeCollisionObject(&piece.object);
    // What moves keeps awake whom it touches.
    piece.object.setCollisionFlags(piece.body ? btCollisionObject::CF_KINEMATIC_OBJECT
                                              : btCollisionObject::CF_STATIC_OBJECT);
    piece.object.forceActivationState(piece.body ? ACTIVE_TAG : ISLAND_SLEEPING);
    // With a mask of 0 Bullet pairs it with nothing, but rays and the search for nearby pieces
    // still find its bounds.
    bullet.addCollisionObject(&piece.object, group, isSilent ? 0 : Movable);
}

/// Around its whole way in this step.
void PhysicsWorld::SetBounds(Piece& piece) {
    btVector3 low, high, lowBefore, highBefore;
    piece.shape->getAabb(piece.object.getWorldTransform(), low, high);
    piece.shape->getAabb(piece.before, lowBefore, highBefore);
    low.setMin(lowBefore);
    high.setMax(highBefore);
    // Touches last up to this gap, so the bounds must reach as far or they would be lost early. A
    // cube of side 1 that went from x = 0 to x = 2 gets -0.55 to 2.55.
    const btVector3 around(slack, slack, slack);
    broadphase.setAabb(piece.object.getBroadphaseHandle(), low - around, high + around, &dispatcher);
}

// What Bullet moves.

/// Makes one body of its solid colliders.
void PhysicsWorld::Loosen(Body& body) {
    body.loose = std::make_unique<Loose>(bullet);
    Loose& loose = *body.loose;
    const Rigidbody& component = *body.component;
    const btTransform place = PlaceOf(component.Place());
    for (const auto& piece : pieces) {
        // A trigger must not become part of the body, or it would be solid and add to its size.
        if (piece->body == &body && piece->shape && !piece->collider->isTrigger)
            loose.shape.addChildShape(place.inverseTimes(piece->object.getWorldTransform()),
                                      piece->shape.get());
    }
    btVector3 low(0, 0, 0), high(0, 0, 0), inertia(0, 0, 0);
    btCollisionShape* shape = &loose.shape;
    const int count = loose.shape.getNumChildShapes();
    if (count > 0) loose.shape.getAabb(btTransform::getIdentity(), low, high);
    // Bullet turns a body around its origin, so the middle of the bounds serves as the centre of
    // mass. Colliders from y = 0 to y = 2 give a centre at y = 1, and the children are shifted
    // back by as much below.
    loose.centre = btTransform(btQuaternion::getIdentity(), (low + high) / 2);
    for (int i = 0; i < count; i++)
        loose.shape.updateChildTransform(i, loose.centre.inverseTimes(loose.shape.getChildTransform(i)));
    if (count == 1) {  // alone it never passes a wall, however fast it is
        shape = loose.shape.getChildShape(0);
        // Without the compound around it, the child's own rotation has to go into `centre`, or a
        // tilted collider would be simulated upright.
        loose.centre *= loose.shape.getChildTransform(0);
    }

    // Bullet takes a mass of 0 for something that never moves.
    const float mass = std::max(component.mass, 0.001f);
    // Without colliders the inertia stays 0; such a body falls, but no force turns it.
    if (count > 0) shape->calculateLocalInertia(mass, inertia);
    loose.body = std::make_unique<btRigidBody>(mass, nullptr, shape, inertia);
    loose.body->setWorldTransform(place * loose.centre);
    // What is faster than it is thick looks for walls on its way.
    const btVector3 half = (high - low) / 2;
    // Half of the thinnest side. A box of 0.2 x 1 x 1 gets 0.1, so at 0.02 s a step the search
    // starts above 5 m/s. Without colliders it is 0, which switches the search off.
    const float thickness = half[half.minAxis()];
    loose.body->setCcdMotionThreshold(thickness);
    loose.body->setCcdSweptSphereRadius(thickness / 2);
    loose.body->setFlags(BT_DISABLE_WORLD_GRAVITY);  // each has its own
    // It meets fixed pieces and other bodies but no silent ones, among which are its own pieces.
    bullet.addRigidBody(loose.body.get(), Movable, Fixed | Movable);
}

void PhysicsWorld::Simulate() {
    bool isAnyLoose = false;
    for (const auto& body : bodies) {
        Rigidbody& component = *body->component;
        if (component.isKinematic) {
            // What the game moves itself has no Bullet body; its pieces push others as part of the
            // `Fixed` group.
            body->loose.reset();
            continue;
        }
        isAnyLoose = true;
        if (!body->loose) Loosen(*body);
        btRigidBody& moved = *body->loose->body;
        for (glm::vec3* value : {&component.velocity, &component.angularVelocity}) {
            // A value that isn't finite would spread through the solver to whatever the body
            // touches.
            if (!std::isfinite(glm::dot(*value, *value))) *value = {0, 0, 0};
        }
        const btVector3 velocity = ToBullet(component.velocity), turn = ToBullet(component.angularVelocity);
        // The version was noted after the last step's own writes, so a difference means that
        // something else has moved the transform since.
        const bool isPut = body->loose->version != component.Place().Version();
        if (isPut) moved.setWorldTransform(PlaceOf(component.Place()) * body->loose->centre);
        // Woken only by a change, or it could never fall asleep. The velocities were copied from
        // Bullet after the last step, so untouched ones compare equal.
        if (isPut || velocity != moved.getLinearVelocity() || turn != moved.getAngularVelocity())
            moved.activate(true);
        moved.setLinearVelocity(velocity);
        moved.setAngularVelocity(turn);
        moved.setGravity(component.useGravity ? gravity : btVector3(0, 0, 0));
    }
    if (!isAnyLoose) return;
    // With 0 substeps Bullet takes the given time as exactly one step and carries no remainder
    // over.
    bullet.stepSimulation(stepLength, 0);
    for (const auto& body : bodies) {
        if (!body->loose) continue;
        const btRigidBody& moved = *body->loose->body;
        Rigidbody& component = *body->component;
        component.velocity = FromBullet(moved.getLinearVelocity());
        component.angularVelocity = FromBullet(moved.getAngularVelocity());
        // A sleeping body leaves its transform alone, so the version stays and its pieces needn't
        // follow.
        if (moved.isActive()) {
            // Undoes the shift to the centre of mass: with a centre at y = 1, a body at y = 5 puts
            // the object at y = 4.
            const btTransform place = moved.getWorldTransform() * body->loose->centre.inverse();
            component.Place().SetRotation(FromBullet(place.getRotation()));
            component.Place().SetPosition(FromBullet(place.getOrigin()));
        }
        // Noted after the writes above, or the next step would take them for a move from outside.
        body->loose->version = component.Place().Version();
    }
    // The pieces catch up with what Bullet has just moved, while `before` still holds where the
    // step began. The bounds are set again because Bullet has renewed those of active pieces for
    // their present place alone.
    for (const auto& piece : pieces) {
        if (piece->body && piece->body->loose) Follow(*piece);
        if (piece->moved) SetBounds(*piece);
    }
}

// Gives the change of angular velocity that an impulse at a point in the world would cause, and
// applies nothing. An arm of (1, 0, 0) and an impulse of (0, 2, 0) cross to (0, 0, 2), which the
// inverse inertia then scales. It is zero while there is no Bullet body, as with a kinematic one.
glm::vec3 PhysicsWorld::Turn(const Rigidbody& component, glm::vec3 impulse, glm::vec3 point) {
    for (const auto& body : Get().bodies) {
        if (body->component != &component || !body->loose) continue;
        const btRigidBody& moved = *body->loose->body;
        const btVector3 arm = ToBullet(point) - moved.getCenterOfMassPosition();
        return FromBullet(moved.getInvInertiaTensorWorld() * arm.cross(ToBullet(impulse)));
    }
    return {0, 0, 0};
}

// Who touches whom.

/// The share of this step's ways after which they meet, or 1.
float PhysicsWorld::Meet(Piece& a, Piece& b) {
    // Seen from the second, only the first moves.
    Piece& mover = a.body ? a : b;
    Piece& other = a.body ? b : a;
    const btTransform& now = other.object.getWorldTransform();
    // Where the mover began as seen from the other one, carried over to where that is now. If the
    // other went from x = 0 to x = 1 and the mover stood at x = 3, it comes from 4 to 3.
    const btTransform from = now * other.before.inverseTimes(mover.before);
    const btTransform& to = mover.object.getWorldTransform();
    if (from == to) return 1;
    btCollisionWorld::ClosestConvexResultCallback nearest(from.getOrigin(), to.getOrigin());
    // The cast holds because the mover has a body, and with one even a mesh collider makes a
    // convex hull. At least one of the two has a body, since `FindTouches` skips pairs that share
    // one or have none.
    btCollisionWorld::objectQuerySingle(static_cast<btConvexShape*>(mover.shape.get()), from, to,
                                        &other.object, other.shape.get(), now, nearest, 0);
    return nearest.m_closestHitFraction;
}

/// Whether they touch now; `points` says where.
bool PhysicsWorld::Overlap(Piece& a, Piece& b, float farthest) {
    PointCollector collector(points, farthest);
    // Tests just these two whatever their groups, so silent pieces work as well. Each call
    // overwrites the shared `points`.
    bullet.contactPairTest(&a.object, &b.object, collector);
    return !points.empty();
}

PhysicsWorld::News PhysicsWorld::Collision(Piece& a, Piece& b, float share) {
    News collision{Change::Collide, a.collider, b.collider};
    const btTransform nowA = a.object.getWorldTransform(), nowB = b.object.getWorldTransform();
    if (share < 1) {
        // Both go back to the moment at which they met, as after a fast pass they no longer touch
        // where they are now. Their present places are restored below.
        a.object.setWorldTransform(Between(a.before, nowA, share));
        b.object.setWorldTransform(Between(b.before, nowB, share));
        Overlap(a, b, slack);
        // How far it went on after the meeting. From x = 0 to x = 2 with a share of 0.5 that is 1,
        // and `Tell` shifts the points by it for that side.
        collision.wayOfA = FromBullet(nowA.getOrigin() - a.object.getWorldTransform().getOrigin());
        collision.wayOfB = FromBullet(nowB.getOrigin() - b.object.getWorldTransform().getOrigin());
        a.object.setWorldTransform(nowA);
        b.object.setWorldTransform(nowB);
    }
    // With a share of 1 these are still the points of the overlap test in `Look`, so nothing in
    // between may overwrite them.
    collision.points = points;
    return collision;
}

void PhysicsWorld::Look(const Touch& touch) {
    auto& [a, b] = touch;
    const bool isTrigger = touch.IsTrigger();
    const bool touched = std::binary_search(touches.begin(), touches.end(), touch);
    // A new touch needs contact, a known one lasts up to the slack: a gap of 0.03 m keeps a touch
    // but doesn't begin one.
    bool touchesNow = Overlap(*a, *b, touched ? slack : 0);
    // Only a new touch needs the way. Solid ones that already overlap are swept too, because the
    // points are wanted from where they met.
    const float share = touched || (touchesNow && isTrigger) ? 1 : Meet(*a, *b);
    if (share < 1 && !touchesNow) touchesNow = Overlap(*a, *b, slack);  // else it is through already
    if (touchesNow) found.push_back(touch);
    // A known touch gets its news in `FindTouches`; here it only had to be put into `found`.
    if (touched || (!touchesNow && share == 1)) return;
    if (isTrigger) {
        news.push_back({Change::Enter, a->collider, b->collider});
        // Passed through within one step. As the pair isn't in `found`, no second exit follows.
        if (!touchesNow) news.push_back({Change::Exit, a->collider, b->collider});
    } else {
        news.push_back(Collision(*a, *b, share));
    }
}

void PhysicsWorld::FindTouches() {
    struct Nearby : btBroadphaseAabbCallback {
        Piece& piece;
        std::vector<Touch>& near;
        Nearby(Piece& piece, std::vector<Touch>& near) : piece(piece), near(near) {}
        bool process(const btBroadphaseProxy* proxy) override {
            auto* other =
                static_cast<Piece*>(static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserPointer());
            // Leaves out Bullet's own bodies, the piece itself, and pairs of one body, which
            // includes two pieces without any.
            if (!other || other == &piece || other->body == piece.body) return true;
            // The lower number comes first, so the pair is the same touch from whichever side it
            // is found.
            const Touch touch = other->number < piece.number ? Touch{other, &piece} : Touch{&piece, other};
            // Pairs that nobody listens to are dropped before the costly shape tests.
            const bool isHeard = touch.IsTrigger() ? piece.hearsTriggers || other->hearsTriggers
                                                   : piece.hearsCollisions || other->hearsCollisions;
            if (isHeard) near.push_back(touch);
            return true;
        }
    };
    near.clear();
    for (const auto& piece : pieces) {
        // Between two pieces that both stayed put nothing can have changed, so only moved ones
        // search.
        if (!piece->moved) continue;
        const btBroadphaseProxy& bounds = *piece->object.getBroadphaseHandle();
        Nearby nearby(*piece, near);
        broadphase.aabbTest(bounds.m_aabbMin, bounds.m_aabbMax, nearby);
    }
    // When both have moved, the pair was found twice; sorting brings the two together for
    // `unique`.
    std::sort(near.begin(), near.end());
    near.erase(std::unique(near.begin(), near.end()), near.end());

    found.clear();
    // Touches that haven't moved are carried over untested, or they would seem to have ended.
    std::copy_if(touches.begin(), touches.end(), std::back_inserter(found),
                 [](const Touch& touch) { return !touch.Moved(); });
    for (const Touch& touch : near) Look(touch);
    // Sorted for the binary search below and, after the swap, for those of the next step.
    std::sort(found.begin(), found.end());
    // Goes through the old touches only, so a new one gets its enter in this step and its first
    // stay in the next.
    for (const Touch& touch : touches) {
        if (!touch.IsTrigger()) continue;
        const bool stays = std::binary_search(found.begin(), found.end(), touch);
        news.push_back({stays ? Change::Stay : Change::Exit, touch.a->collider, touch.b->collider});
    }
    touches.swap(found);
}

void PhysicsWorld::Tell() {
    const auto tell = [](const Ref<Collider>& own, const Ref<Collider>& other, const News& one,
                         glm::vec3 way) {
        if (one.change == Change::Collide) {
            // Copied, because each side gets the points shifted by its own way.
            std::vector<glm::vec3> points = one.points;
            for (glm::vec3& point : points) point += way;
            TellSide<CollisionHandler>(own, other, [&](CollisionHandler& handler, Collider& touched) {
                handler.OnCollision(touched, points);
            });
            return;
        }
        const auto method = one.change == Change::Enter  ? &TriggerHandler::OnTriggerEnter
                            : one.change == Change::Stay ? &TriggerHandler::OnTriggerStay
                                                         : &TriggerHandler::OnTriggerExit;
        TellSide<TriggerHandler>(
            own, other, [&](TriggerHandler& handler, Collider& touched) { (handler.*method)(touched); });
    };
    isTelling = true;
    // What handlers cause meanwhile lands in the emptied `news` and waits for the next step, so
    // this list doesn't change under the loop.
    telling.swap(news);
    for (const News& one : telling) {
        tell(one.a, one.b, one, one.wayOfA);
        tell(one.b, one.a, one, one.wayOfB);
    }
    telling.clear();
    isTelling = false;
}

void PhysicsWorld::Step() {
    if (!world) return;
    PhysicsWorld& self = *world;
    // Looking up bodies and handlers is costly, so it is done only when the counter has moved. It
    // comes before `Follow`, which makes shapes that depend on the body.
    if (std::exchange(self.knownChanges, changes) != changes) {
        for (const auto& piece : self.pieces) self.Refresh(*piece);
    }
    for (const auto& piece : self.pieces) {
        const bool moved = std::exchange(piece->moved, false);
        // What moved in the last step now starts from where it ended.
        if (moved) piece->before = piece->object.getWorldTransform();
        self.Follow(*piece);
        // It has had no finite place yet, so there is nothing to put into the world.
        if (!piece->shape) continue;
        // Also for pieces at rest: `isTrigger` or `isKinematic` may have changed without any
        // movement.
        self.Join(*piece);
        // One that has just stopped needs this once more, to shrink its bounds from the whole way
        // to its present place.
        if (moved || piece->moved) self.SetBounds(*piece);
    }
    self.Simulate();
    self.FindTouches();
    self.Tell();
    EndIfEmpty();
}

std::optional<RayHit> PhysicsWorld::CastRay(glm::vec3 from, glm::vec3 direction, float distance,
                                            uint32_t layers) {
    struct Nearest : btCollisionWorld::ClosestRayResultCallback {
        uint32_t layers;
        Nearest(const btVector3& from, const btVector3& to, uint32_t layers)
            : ClosestRayResultCallback(from, to), layers(layers) {}
        // Replaces Bullet's test of groups, so the silent but solid pieces of moving bodies are
        // hit, while the bodies themselves, which have no piece, are skipped.
        bool needsCollision(btBroadphaseProxy* proxy) const override {
            const auto* piece =
                static_cast<Piece*>(static_cast<btCollisionObject*>(proxy->m_clientObject)->getUserPointer());
            return piece && !piece->collider->isTrigger &&
                   (layers >> (piece->collider->Object().layer & 31) & 1);
        }
    };
    const float length = glm::length(direction);
    // Without a direction or a positive, finite distance there is no way to search, and the answer
    // is none.
    if (!world || !std::isfinite(length + distance) || length == 0 || !(distance > 0)) return std::nullopt;
    // The direction may have any length: (0, -2, 0) with a distance of 10 ends 10 m below the
    // start.
    const btVector3 start = ToBullet(from), end = ToBullet(from + direction * (distance / length));
    Nearest nearest(start, end, layers);
    world->bullet.rayTest(start, end, nearest);
    if (!nearest.hasHit()) return std::nullopt;
    // The hit fraction counts along the whole way, so 0.25 of 10 m gives a distance of 2.5.
    return RayHit{static_cast<const Piece*>(nearest.m_collisionObject->getUserPointer())->collider,
                  FromBullet(nearest.m_hitPointWorld), FromBullet(nearest.m_hitNormalWorld),
                  nearest.m_closestHitFraction * distance};
}

// The small faces of all this.

std::optional<RayHit> Physics::CastRay(glm::vec3 from, glm::vec3 direction, float distance, uint32_t layers) {
    return PhysicsWorld::CastRay(from, direction, distance, layers);
}
void Physics::Step() { PhysicsWorld::Step(); }
