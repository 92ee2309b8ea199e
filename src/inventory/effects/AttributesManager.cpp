/*
 * Decides when worn attributes help, and keeps track of the help that lasts. StaticAttributes
 * holds what the driver and a helping co-pilot wear, and is rebuilt on OnAttributesUpdated. A
 * trigger, from the hub or from the driving timer in OnFrame, goes through the condition check to
 * Roll, which starts an effect or extends the running one. Lasting effects sit in _activeEffects
 * until OnFrame, a cleared freeze flag or disabling expires them. Other code learns of all this
 * through hub events and the shared bool parameters.
 */
#include "inventory/effects/AttributesManager.h"

#include <algorithm>

#include "core/hub/InventoryEventManager.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "core/interfaces/IMetaAttributesValueDataProvider.h"
#include "inventory/InventoryLogger.h"
#include "inventory/items/StaticAttributeSettings.h"
#include "platform/data/Registry.h"
#include "platform/random/Random.h"
#include "platform/time/Clock.h"

using InventoryHub = InventorySystem::InventoryEventManager;

namespace InventorySystem {

REGISTER(AttributesManager)

void AttributesManager::OnEnabled() {
    Listen(AttributesTriggerManager::TriggerAttribute, &AttributesManager::TriggerAttribute);
    Listen(InventoryHub::TriggerStaticAttribute, &AttributesManager::TriggerAttributes);
    Listen(InventoryHub::GetOverallStaticAttributes, &AttributesManager::GetOverallStaticAttributes);
    Listen(InventoryHub::GetOverallDynamicAttribute, &AttributesManager::GetOverallDynamicAttribute);
    // Rolls and durations use this stored list and do not ask the hub again, so whoever changes
    // what is worn must raise this event.
    Listen(InventoryHub::OnAttributesUpdated, [this] { StaticAttributes = GetOverallStaticAttributes(); });
    // The window for an ad decides whether the co-pilot counts, so its opening and closing must
    // rebuild the list too.
    Listen(InventoryHub::OnExtraTimeAvailableStateChanged, [] { InventoryHub::OnAttributesUpdated(); });
    Listen(InventoryHub::ForceTriggerStaticAttribute, &AttributesManager::ForceTriggerAttribute);
    Listen(InventoryHub::ExpireAllAttributes, &AttributesManager::ExpireAllAttributes);
    // ExpireAttribute clears this flag itself and so comes back here; by then the effect is out of
    // the map and the second call does nothing.
    Listen(freezeStamina->OnValueChanged, [this](bool isFrozen) {
        if (!isFrozen) ExpireAttribute(StaticAttributeType::FreezeStamina);  // he has let go
    });
    StaticAttributes = GetOverallStaticAttributes();
}

void AttributesManager::OnFrame() {
    // Collected first, because ExpireAttribute removes entries from the map this loop walks
    // through.
    std::vector<StaticAttributeType> ended;
    for (const auto& [type, effect] : _activeEffects)
        if (Clock::Time() >= effect.end) ended.push_back(type);
    for (const StaticAttributeType type : ended) ExpireAttribute(type);

    // Effects above run out whether he drives or not; only the time to the next roll needs the
    // throttle. Letting go keeps the count, so 2 seconds, a break and 3 more make 5.
    if (!carThrottleInput->Value()) return;
    _timer += Clock::Delta();
    if (_timer < metaAttributesValueData->GetAttributeTriggerInterval()) return;
    _timer = 0;
    TriggerAttributes(StaticAttributeTriggerCondition::Duration);
}

// What holds.

/// The co-pilot still stands there while an ad could bring him back, and helps no more.
static bool IsCoPilotInCar() { return !InventoryHub::GetCoPilotTimes().extraTime; }

std::vector<StaticAttribute> AttributesManager::GetOverallStaticAttributes() const {
    std::vector<StaticAttribute> all = InventoryHub::GetPlayerEquipedItemsStaticAttributes();
    if (IsCoPilotInCar())
        std::ranges::copy(InventoryHub::GetInvitedCoPilotEquipedItemsStaticAttributes(),
                          std::back_inserter(all));
    return all;
}

float AttributesManager::GetOverallDynamicAttribute() const {
    const float own = InventoryHub::GetPlayerEquipedItemsDynamicAttribute();
    // Publishes the driver's own share, without the co-pilot's, each time the total is asked for.
    drExtraProfit->SetValue(own);
    return IsCoPilotInCar() ? own + InventoryHub::GetInvitedCoPilotEquipedItemsDynamicAttribute() : own;
}

float AttributesManager::GetDuration(StaticAttributeType type) const {
    float longest = 0;
    for (const StaticAttribute& attribute : StaticAttributes)
        if (attribute.Type == type) longest = std::max(longest, attribute.Duration);
    return longest;
}

// The roll.

StaticAttributeTriggerResponse AttributesManager::TriggerAttribute(
    StaticAttributeType type, StaticAttributeTriggerCondition condition) {
    // An empty response means that nothing fired; TriggerAttributes recognizes it by the type
    // None.
    if (StaticAttributeSettings::Instance().GetCondition(type) != condition) return {};
    return Roll(type);
}

std::vector<StaticAttributeTriggerResponse> AttributesManager::TriggerAttributes(
    StaticAttributeTriggerCondition condition) {
    // Each type is taken once, since Roll adds up all attributes of the type. Two of the same kind
    // with 10 and 15 get one roll at 25, not two rolls.
    std::vector<StaticAttributeType> types;
    for (const StaticAttribute& attribute : StaticAttributes)
        if (std::ranges::find(types, attribute.Type) == types.end()) types.push_back(attribute.Type);
    std::vector<StaticAttributeTriggerResponse> fired;
    for (const StaticAttributeType type : types) {
        const StaticAttributeTriggerResponse response = TriggerAttribute(type, condition);
        if (response.AttributeType != StaticAttributeType::None) fired.push_back(response);
    }
    return fired;
}

/// Races pay by themselves, and those against rivals know no stamina.
bool AttributesManager::HelpsNow(StaticAttributeType type) const {
    if (!raceActive->Value()) return true;
    if (type == StaticAttributeType::BulkMoney) return false;
    const bool isStamina =
        type == StaticAttributeType::InstantStamina || type == StaticAttributeType::FreezeStamina;
    // Kinds other than money and stamina help in races as well.
    return !isStamina || !gameSettings->RaceMechanicsWithoutStamina();
}

StaticAttributeTriggerResponse AttributesManager::Roll(StaticAttributeType type) {
    float chance = 0;
    // Tells a type nobody wears from one with chance 0: a roll of exactly 0 would pass the
    // comparison below.
    bool isWorn = false;
    for (const StaticAttribute& attribute : StaticAttributes) {
        if (attribute.Type != type) continue;
        chance += attribute.Percentage;
        isWorn = true;
    }
    if (!isWorn || !HelpsNow(type)) return {};
    const float roll = random->Range(0.f, 100.f);
    InventoryLogger::Log("{}: rolled {}, chance {}", NameOf(type), roll, chance);
    // With a chance of 25, a roll of 25 fires and 40 does not. A sum of 100 or more fires at each
    // roll.
    if (roll > chance) return {};

    const float duration = GetDuration(type);
    // A kind already running is not started twice. The caller gets an empty response, and only a
    // longer end is announced, by Extend.
    if (_activeEffects.contains(type)) {
        Extend(type, duration);
        return {};
    }
    Start({type, chance, duration});
    return {type, duration};
}

// What it starts.

void AttributesManager::Start(const StaticAttribute& attribute) {
    const StaticAttributeType type = attribute.Type;
    // Help without a duration is not stored, so it has no expiry and can be started again by the
    // next roll.
    if (attribute.Duration > 0) _activeEffects[type] = {attribute, Clock::Time() + attribute.Duration};
    if (type == StaticAttributeType::FreezeStamina) freezeStamina->SetValue(true);
    if (type == StaticAttributeType::InstantStamina) instantStamina->SetValue(true);
    InventoryLogger::Log("Attribute Started: {}", NameOf(type));
    InventoryHub::OnStaticAttributeStarted(attribute);
    AttributesTriggerManager::OnAttributeTriggered({type, attribute.Duration});
}

/// It lasts as long as the new one would, unless it does anyway.
void AttributesManager::Extend(StaticAttributeType type, float duration) {
    // Roll has checked that the type is in the map; for a missing one, this access would create an
    // empty entry.
    ActiveEffect& effect = _activeEffects[type];
    const double end = Clock::Time() + duration;
    // If the effect ends at 20 and it is now 12, a duration of 5 gives 17 and changes nothing,
    // while 10 gives 22 and moves the end.
    if (end <= effect.end) return;
    // The chance of the first start is kept; the duration is the new one, counted from now.
    effect = {{type, effect.attribute.Percentage, duration}, end};
    InventoryLogger::Log("Updating base duration for active attribute {} to: {}", NameOf(type), duration);
    InventoryHub::OnActiveStaticAttributeUpdated({type, duration});
}

void AttributesManager::ForceTriggerAttribute(StaticAttributeType type) {
    constexpr float DefaultForceTriggerDuration = 5;
    const float duration = GetDuration(type);
    // Skips the condition, the race check and the roll, and replaces a running effect of the type
    // even if that would last longer. A type without a duration gets 5 seconds, so it is stored
    // and expires like the others.
    Start({type, 100, duration > 0 ? duration : DefaultForceTriggerDuration});
}

void AttributesManager::ExpireAttribute(StaticAttributeType type) {
    // Taken out before anyone is told, so a listener that expires the same type again finds
    // nothing. The extracted node still holds the attribute for the event.
    const auto effect = _activeEffects.extract(type);
    if (!effect) return;
    InventoryLogger::Log("Attribute Expired: {}", NameOf(type));
    InventoryHub::OnStaticAttributeExpired(effect.mapped().attribute);
    AttributesTriggerManager::OnAttributeExpired(type);
    // The car hears it and switches its boosts off, unless it has gone before.
    const std::pair<StaticAttributeType, GenericParameter<bool>*> flags[] = {
        {StaticAttributeType::AccelerationBoost, accelerationBoost.Get()},
        {StaticAttributeType::TopSpeedBoost, topSpeedBoost.Get()},
        {StaticAttributeType::FreezeStamina, freezeStamina.Get()}};
    // Asked only now, after the events, as a listener may have cleared the flag already.
    for (const auto& [flagged, flag] : flags)
        if (flagged == type && flag->Value()) flag->SetValue(false);
}

void AttributesManager::ExpireAllAttributes() {
    while (!_activeEffects.empty()) ExpireAttribute(_activeEffects.begin()->first);
}

}  // namespace InventorySystem
