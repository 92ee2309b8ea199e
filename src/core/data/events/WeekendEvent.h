#pragma once
#include <string>
#include <vector>

#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/rewards/IAPReward.h"
#include "core/data/tables/rows/LiveEvents.h"
#include "core/vocabulary/Buttons.h"
#include "core/vocabulary/Presentation.h"
#include "core/vocabulary/Races.h"
#include "platform/assets/AssetKey.h"

/// All that is special about a weekend event, a file of `content/live/weekends/` each. Its cars, their
/// numbers and what their tuning costs are rows of tables, by `EventTypes`.
class WeekendEvent final : public Asset {
public:
    EventTypes event{};
    int turn = 0;               // weekends go through the events in this order
    std::string place;          // what analytics call where the player is
    std::string analyticsName;  // and the event, which is not always the same

    // The road, the hall of its cars, and the league of its races.

    EnvironmentType environment{};
    bool hasSandSmoke = false;  // behind the tyres
    AssetKey hallDecor;         // a model
    AssetKey hallPicture;       // a texture, for the billboard
    CollectionBook::CollectionEntryPoint collectionEntry = CollectionBook::CollectionEntryPoint::None;
    std::string collectionPlace;                        // what analytics call its part of the collection book
    CollectionBook::RewardAreaType collectionReward{};  // for all of that part
    std::string region;                                 // as players read it: "TOKYO"
    Scriptables::LeagueSpriteMapping league;

    // The chest for the driver that only this event has.

    InventorySystem::ChestType chest{};
    RewardType chestReward = RewardType::None;
    Sprite chestSprite;
    InventorySystem::ChestDropType chestSource{};        // of all chests that the event gives the driver
    ChestDropType carChestSource = ChestDropType::none;  // the same in the list that chests for the car have
    AssetRef<IAP::IAPReward> shopChest, shopChestX10;
    Scriptables::UIEventShopChestMapping shopLook;

    // The pass, with which challenges pay twice.

    MerePurchaseType passProduct{};
    AssetRef<IAP::IAPPurchasable> pass;
    RewardType passReward = RewardType::None;
    Sprite passSprite;
    ButtonTypeForAnalytics passButton{};       // that sells it in the shop
    ButtonTypeForAnalytics popupPassButton{};  // that leads to it from the event's popup

    std::vector<WeekendEventData> challenges;
    Scriptables::UIEventBgMapping look;  // of its screens

    FIELDS(event, turn, place, analyticsName, environment, hasSandSmoke, hallDecor, hallPicture,
           collectionEntry, collectionPlace, collectionReward, region, league, chest, chestReward,
           chestSprite, chestSource, carChestSource, shopChest, shopChestX10, shopLook, passProduct, pass,
           passReward, passSprite, passButton, popupPassButton, challenges, look)

    /// In the order of their `turn`.
    static const std::vector<AssetRef<WeekendEvent>>& All();
    /// The one with this value, or none: `Find(&WeekendEvent::chest, InventorySystem::ChestType::JAPAN)`.
    template <class T>
    static const WeekendEvent* Find(T WeekendEvent::*field, const std::type_identity_t<T>& value) {
        for (const WeekendEvent* each : All())
            if (each->*field == value) return each;
        return nullptr;
    }
    static const WeekendEvent* Find(EventTypes event) { return Find(&WeekendEvent::event, event); }
    /// Where the event takes place; the usual place while none is loaded.
    static EnvironmentType GetWeekendEventEnvironmentType(EventTypes eventType);

private:
    void Read(const Json& content, DataReader& reader) override;
};
