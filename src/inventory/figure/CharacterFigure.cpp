/*
 * Builds a figure out of models hung on joints, and moves those joints in each frame. What he
 * wears is kept by tab in `_worn`, apart from `_body`; changes go through Change, which empties a
 * tab's pieces, and Dress, which makes new ones. OnFrame then adds up rest, stride and breath and
 * blends the sum into a pose by `_joy`, which Rejoice drives. The pieces are children of the
 * joints, so dressing and moving don't need to know of each other.
 */
#include "inventory/figure/CharacterFigure.h"

#include <algorithm>
#include <cmath>
#include <glm/gtc/matrix_transform.hpp>
#include <memory>
#include <string>

#include "core/hub/SoundManager.h"
#include "core/vocabulary/Presentation.h"
#include "inventory/figure/ItemObjectContainer.h"
#include "inventory/items/BaseInventoryInstanceItem.h"
#include "platform/data/Registry.h"
#include "platform/log/Log.h"
#include "platform/math/Angles.h"
#include "platform/motion/Sequence.h"
#include "platform/objects/World.h"
#include "platform/time/Clock.h"

namespace InventorySystem {

REGISTER(CharacterFigure)

namespace {

/// How far a joint turns, in degrees. Left limbs mirror the right ones.
struct Turn {
    const char* joint;
    glm::vec3 degrees;
};

// Names without a side hold for both limbs; TurnOf makes ArmLeft's {0, 0, -9} from the first.
constexpr Turn atRest[] = {{"Arm", {0, 0, 9}}, {"Forearm", {-14, 0, 0}}, {"Leg", {0, 0, 2}}};

struct Pose {
    ItemType shows;
    std::vector<Turn> turns;
};

/// How he shows what is new: he tips his hat, holds out his gloves, looks down at his shoes.
const Pose poses[] = {
    {ItemType::HatTab,
     {{"ArmRight", {-60, 0, 105}},
      {"ForearmRight", {-60, 0, 60}},
      {"ArmLeft", {0, 0, 30}},
      {"Head", {8, 0, -6}}}},
    {ItemType::OutfitTab, {{"Arm", {-10, 0, 38}}, {"Forearm", {-70, 0, -40}}, {"Head", {-6, 0, 0}}}},
    {ItemType::AccessoriesTab, {{"Arm", {-50, 0, 20}}, {"Forearm", {-100, 0, -20}}, {"Head", {-10, 0, 8}}}},
    {ItemType::GlovesTab, {{"Arm", {-75, 0, 18}}, {"Forearm", {-45, 0, 0}}, {"Head", {10, 0, 0}}}},
    {ItemType::ShoesTab, {{"LegRight", {-50, 0, 6}}, {"Arm", {0, 0, 50}}, {"Head", {22, 12, 0}}}},
    {ItemType::CharmsTab, {{"Arm", {-30, 0, 70}}, {"Head", {-12, 0, 0}}}},
};

// A sine that repeats after `period`: Wave(0.5, 2) is a quarter of the way round, so about 1.
float Wave(double seconds, float period) { return static_cast<float>(std::sin(seconds * 6.2832 / period)); }

/// The turn of a joint, from a list that may name it with or without its side.
glm::vec3 TurnOf(std::span<const Turn> turns, std::string_view joint) {
    for (const Turn& turn : turns) {
        // The name must begin with the entry, so "Arm" fits "ArmLeft" but not "ForearmLeft". What
        // remains after it is the side, or nothing for a full name.
        if (!joint.starts_with(turn.joint)) continue;
        const std::string_view side = joint.substr(std::string_view(turn.joint).size());
        if (side.empty() || side == "Right") return turn.degrees;
        // A mirror image across x keeps the turn about x and reverses the other two: {-10, 0, 38}
        // becomes {-10, 0, -38}.
        if (side == "Left") return turn.degrees * glm::vec3(1, -1, -1);
    }
    return {};
}

}  // namespace

void CharacterFigure::OnCreated() {
    Dress(*body, body->materials, _body);
    // What was put on before this ran stays on; only tabs without an entry get their bare look.
    for (const auto& [tab, look] : bareLooks)
        if (!_worn.Contains(tab)) TakeOff(tab);
}

void CharacterFigure::SetFace(const PersonAsset& person) {
    Remove(_body);
    // The first two things become his body, which no change of clothes removes. The third is the
    // hair, so a person needs at least three.
    for (const size_t lasting : {0, 1}) {
        const PersonAsset::Thing& thing = person.things.at(lasting);
        Dress(*thing.model, thing.Materials(), _body);
    }
    _hair = person.things.at(2);
    // Not TakeOff, which would do nothing on a bare head and leave the former hair there. It also
    // removes a hat, so a hat has to be put on after this.
    ShowBare(ItemType::HatTab);
}

void CharacterFigure::Wear(const ItemKind& kind) {
    const ItemObjectContainer* wardrobe = ItemObjectContainer::Instance();
    const ItemObject* thing = wardrobe ? wardrobe->GetItemObjectByTypeKey(kind.Name()) : nullptr;
    // Returns before Change, so that he keeps what he had on this tab.
    if (!thing) return Log::Error("Item {} does not have a prefab.", kind.Name());
    // The same kind again keeps its pieces instead of building them anew.
    if (_worn.Contains(kind.tab) && _worn[kind.tab].kind == kind.value) return;
    Pieces& pieces = Change(kind.tab, kind.value);
    // Both looks go into one list, so the hair under a small hat leaves together with the hat.
    if (thing->OverBareLook) DressBare(kind.tab, pieces);
    Dress(*thing->Model, thing->Materials(), pieces);
}

void CharacterFigure::TakeOff(ItemType tab) {
    // A tab without an entry isn't bare yet: its bare look has still to be drawn.
    if (!_worn.Contains(tab) || _worn[tab].kind != bare) ShowBare(tab);
}
void CharacterFigure::ShowBare(ItemType tab) { DressBare(tab, Change(tab, bare)); }
void CharacterFigure::DressBare(ItemType tab, Pieces& pieces) {
    // The hair from SetFace goes before the bare look that is set for the hat's tab.
    if (tab == ItemType::HatTab && _hair) return Dress(*_hair->model, _hair->Materials(), pieces);
    if (const AssetRef<ModelAsset> look = bareLooks.Get(tab)) Dress(*look, look->materials, pieces);
}

void CharacterFigure::WearOnly(std::span<const OwnedItem> items) {
    // Goes through the tabs rather than the items, so that tabs for which there is no item are
    // bared too. If two items share a tab, the first one counts.
    for (const EnumNames::Member& member : EnumNamesOf(ItemType{}).members) {
        const auto tab = static_cast<ItemType>(member.value);
        const auto item = std::ranges::find_if(
            items, [tab](const OwnedItem& each) { return each && each->TabType() == tab; });
        item == items.end() ? TakeOff(tab) : Wear((*item)->Kind());
    }
}

void CharacterFigure::Become(const ModelAsset& person) {
    // Marks the tabs as bare but draws no bare look, as the new model brings its own. Each tab is
    // in the map already, so Change adds none during the loop.
    for (const auto& [tab, garment] : _worn) Change(tab, bare);
    Remove(_body);
    Dress(person, person.materials, _body);
}

void CharacterFigure::Remove(Pieces& pieces) {
    // Dress gave each piece an object of its own, so nothing else goes with it.
    for (const Ref<ModelView>& piece : pieces) World::DestroyNow(&piece->Object());
    pieces.clear();
}

CharacterFigure::Pieces& CharacterFigure::Change(ItemType tab, int kind) {
    Garment& garment = _worn[tab];
    // Must come before the caller dresses the tab: Dress only appends, and the old look would stay
    // beneath the new one.
    Remove(garment.pieces);
    garment.kind = kind;
    return garment.pieces;
}

glm::vec3 CharacterFigure::RestingPlace(const SceneObject& joint) const {
    glm::vec3 place(0);
    // Adds up positions only, not turns or scales. The joint must be somewhere below this object,
    // since nothing else ends the climb.
    for (const SceneObject* each = &joint; each != &Object(); each = each->Parent())
        place += each->transform.LocalPosition();
    return place;
}

void CharacterFigure::Dress(const ModelAsset& model, const std::vector<Material>& materials, Pieces& pieces) {
    for (const Ref<SceneObject>& joint : joints) {
        const std::string_view name = joint->name;
        const bool isLeft = name.ends_with("Left"), isRight = name.ends_with("Right");
        std::vector<Shape> shapes;
        bool isMirrored = false;
        for (Shape shape : model.shapes) {
            if (isLeft || isRight) {
                const std::string_view side = isLeft ? "Left" : "Right";
                // For "ArmLeft" the side is cut off, and the "Arm" that is left takes a mirrored
                // shape named "Arm". An unmirrored shape must bear the joint's full name.
                const bool isForBoth =
                    shape.mirrored && name.substr(0, name.size() - side.size()) == shape.part;
                if (!isForBoth && name != shape.part) continue;
                isMirrored |= isForBoth && isLeft;
                // `shape` is a copy, so the model itself keeps its flag for the other side.
                shape.mirrored = false;
            } else if (name != shape.part) {
                continue;
            }
            shapes.push_back(shape);
        }
        if (shapes.empty()) continue;
        const glm::mat4 side = glm::scale(glm::mat4(1), {isMirrored ? -1 : 1, 1, 1});
        auto mesh = std::make_shared<Mesh>();
        // The right factor works first: mirror, then move to the joint. A point at x 0.3 goes to
        // -0.3, and with the left joint at -0.3 it ends at 0, where the joint turns.
        mesh->Add(Mesh(shapes), glm::translate(glm::mat4(1), -RestingPlace(*joint)) * side);
        auto& view = SceneObject::New(model.Name(), joint).AddComponent<ModelView>();
        view.Place().SetLocalPosition({});
        view.materials = materials;
        view.castsShadow = castsShadow;
        view.SetMesh(std::move(mesh));
        pieces.emplace_back(&view);
    }
}

void CharacterFigure::Rejoice(ItemType tab) {
    _admired = tab;
    // The former sequence must not go on writing `_joy` beside the new one, which takes 0.35 + 1.1
    // + 0.45 = 1.9 seconds.
    _rejoicing.Kill();
    _rejoicing = Sequence()
                     .Append(Tween::Value(this, &CharacterFigure::_joy, 1, 0.35f).Ease(Ease::OutBack))
                     .Interval(1.1f)
                     .Append(Tween::Value(this, &CharacterFigure::_joy, 0, 0.45f).Ease(Ease::InOutSine));
}

/// Arms and legs swing against each other.
glm::vec3 CharacterFigure::StrideOf(const std::string& joint) const {
    // One swing takes two steps. At `_steps` 0.5 and full stride, LegRight turns by 42 degrees,
    // LegLeft by -42 and ArmRight by -48.
    const float swing = _stride * Wave(_steps, 2);
    const float side = joint.ends_with("Left") ? -1.0f : 1.0f;
    if (joint.starts_with("Leg")) return {42 * side * swing, 0, 0};
    if (joint.starts_with("Arm")) return {-48 * side * swing, 0, 0};
    if (joint.starts_with("Forearm")) return {-50 * _stride, 0, 0};
    return joint == "Torso" ? glm::vec3(7 * _stride, 5 * swing, 0) : glm::vec3(0);
}

void CharacterFigure::OnFrame() {
    constexpr float stepsPerSecond = 5.4f, secondsToStand = 0.12f;
    _age += Clock::Delta();
    const double before = std::floor(_steps);
    // At Speed 0.5 that is 5.4 * 0.8 = 4.32 steps a second. The count runs on while he stands, but
    // `_stride` then fades to 0 and hides it.
    _steps += Clock::Delta() * stepsPerSecond * glm::mix(0.6f, 1.0f, Speed);
    // Sounds when the count passes a whole number, as from 3.98 to 4.07.
    if (Speed > 0 && std::floor(_steps) > before) Managers::SoundManager::PlaySound(SoundType::Step);
    // A frame of 0.03 seconds covers a quarter of the difference. The limit of 1 keeps a long
    // frame from going past Speed.
    _stride = glm::mix(_stride, Speed, std::min(Clock::Delta() / secondsToStand, 1.0f));
    // The result is used unchecked, so each tab that Rejoice gets needs its entry in `poses`.
    const Pose& pose = *std::ranges::find(poses, _admired, &Pose::shows);
    const float breath = Wave(_age, 3.4f);
    // The hop is highest at `_joy` 0.5 and gone at 1, so he jumps on the way into the pose and on
    // the way out. The maximum cuts off what would be below the ground when `_joy` overshoots 1.
    const float hop = _rejoicing.IsRunning() ? std::max(0.0f, Wave(_joy, 2)) * 0.09f
                                             : std::abs(Wave(_steps, 2)) * 0.05f * _stride;
    for (const Ref<SceneObject>& joint : joints) {
        const std::string& name = joint->name;
        glm::vec3 turn = TurnOf(atRest, name) + StrideOf(name);
        if (name == "Torso") {
            joint->transform.SetLocalScale({1 + 0.012f * breath, 1 + 0.008f * breath, 1 + 0.02f * breath});
            turn.y += 2 * Wave(_age, 7.3f);
        } else if (name == "Head") {
            turn += glm::vec3(2 * Wave(_age, 5.1f), 9 * Wave(_age, 9.7f) * Wave(_age, 4.3f),
                              1.5f * Wave(_age, 6.7f));
        } else if (name == "Eyes") {
            const double sinceBlink = std::fmod(_age, 3.7);
            // Flattens the eyes for the first 0.13 of every 3.7 seconds.
            joint->transform.SetLocalScale({1, sinceBlink < 0.13f ? 0.12f : 1, 1});
        } else if (name == "Hips") {
            joint->transform.SetLocalPosition({0, hop, 0});
        } else if (name.starts_with("Arm")) {
            turn.z += (name == "ArmLeft" ? -1.0f : 1.0f) * 1.5f * breath;
        }
        // At `_joy` 1 the pose replaces rest and stride altogether, and joints that it doesn't
        // name go to no turn at all.
        joint->transform.SetLocalRotation(RotationFrom(glm::mix(turn, TurnOf(pose.turns, name), _joy)));
    }
}

}  // namespace InventorySystem
