
/*
 * Checks what the player sees and hears: names, colours, sprites, roads, traffic, sounds and flags
 * from the loaded assets. Several tests ask a mapping first for a key it knows and then for one it
 * lacks, where they expect a replacement and exactly one log message. The log capture has to exist
 * before the call whose message it counts. Random choices are drawn many times and judged by their
 * counts. The last test works without the fixture: it writes a faulty content folder of its own
 * and loads from that.
 */
#include <algorithm>
#include <filesystem>
#include <fstream>

#include "core/DataTest.h"
#include "core/data/looks/AddressableKeyMapperSO.h"
#include "core/data/looks/CarSpriteHolderSO.h"
#include "core/data/looks/CountryFlagSO.h"
#include "core/data/looks/EnvironmentSettingsSO.h"
#include "core/data/looks/GenericSpriteMappingSo.h"
#include "core/data/looks/TuningMappingSO.h"
#include "core/data/looks/UISpriteMappingSO.h"
#include "core/data/settings/ScreenDataSO.h"
#include "core/data/settings/SoundSettings.h"
#include "core/interfaces/INpcSpawnerProvider.h"
#include "core/interfaces/ISoundSettingsProvider.h"
#include "core/vocabulary/Customization.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/LiveEvents.h"
#include "platform/assets/Assets.h"
#include "platform/sound/SoundClip.h"

using namespace Interfaces;
using namespace Scriptables;

struct Presentation : DataTest {};

TEST_F(Presentation, LeaguesAndEventsHaveTheirNamesAndColours) {
    const auto& sprites = Get<GenericSpriteMappingSo>();
    const char* names[] = {"UNKNOWN TIER", "BRONZE",  "SILVER", "GOLD",
                           "PLATINUM",     "DIAMOND", "MASTER", "UNKNOWN TIER"};
    // The known tiers are 1 to 6, and 0 and 7 are the nearest values outside. These get the
    // unknown text, the default colour and the sprite of tier 1, which is why tier 1 also matches
    // in the last comparison.
    for (int tier = 0; tier <= 7; tier++) {
        EXPECT_EQ(sprites.GetRivalRaceLeagueTierText(tier), names[tier]);
        EXPECT_FALSE(sprites.GetGarageTierSprite(tier).IsEmpty());
        const bool isKnown = 1 <= tier && tier <= 6;
        EXPECT_EQ(sprites.GetRivalRaceLeagueTierStrokeColor(tier) == Colour(), !isKnown);
        EXPECT_EQ(sprites.GetGarageTierSprite(tier) == sprites.GetGarageTierSprite(1), !isKnown || tier == 1);
    }
    EXPECT_EQ(sprites.GetRivalRaceLeagueTierTextForWeekendEvent(EventTypes::TokyoStreets), "TOKYO");
    EXPECT_EQ(sprites.GetRivalRaceLeagueTierTextForWeekendEvent(EventTypes::Challenge), "UNKNOWN EVENT");
    // An event without a sprite gives an empty one here, unlike an unknown tier, which borrows a
    // sprite.
    EXPECT_TRUE(sprites.GetGarageTierSpriteForWeekendEvent(EventTypes::Challenge).IsEmpty());
}

TEST_F(Presentation, MissingSpritesAreReplacedAndReported) {
    const auto& cars = Get<CarSpriteHolderSO>();
    EXPECT_EQ(cars.GetRivalClanTypeByTier(CarTier::B), RivalClanType::CrimsonRev);
    EXPECT_EQ(cars.GetRivalClanTypeByTier(static_cast<CarTier>(9)), RivalClanType::None);
    EXPECT_EQ(cars.GetCarTierColor(static_cast<CarTier>(9)), Colour());

    // A holder with a single entry makes the replacement predictable: whichever car is missing
    // must get this one sprite.
    CarSpriteHolderSO few;
    few.carSprites[CarType::L001] = "fa-car";
    LogCapture log;
    EXPECT_EQ(few.GetCarSprite(CarType::H012), Sprite("fa-car"));
    EXPECT_EQ(log.Count("CarSpriteHolderSO: No sprite found for car type H012"), 1);
    // A badge has no replacement, so the caller gets nothing and has to check for it.
    EXPECT_FALSE(few.GetTierUIMapping(CarTier::A));
    EXPECT_EQ(log.Count("CarSpriteHolderSO: No badge sprite found for car tier A"), 1);
    TuningMappingSO icons;
    // For tuning icons the entry under None is the replacement for a type without an icon.
    icons.tuningSprites[CustomizationType::None] = "fa-wrench";
    EXPECT_EQ(icons.GetTuningSprite(CustomizationType::Neon), Sprite("fa-wrench"));
    EXPECT_EQ(log.Count("CarSpriteHolderSO: No sprite found for car type Neon"), 1);
}

TEST_F(Presentation, TheRoadLeadsThroughAnotherEnvironmentFromLevelToLevel) {
    auto& environments = Get<EnvironmentSettingsSO>();
    // The levels go through three environments in turn, and -1 still lands on one of them. The
    // last row stays in force after the loop, and the checks below build on it.
    for (const auto& [level, environment] : {std::pair(1, EnvironmentType::Idle_1),
                                             {2, EnvironmentType::Idle_2},
                                             {3, EnvironmentType::Idle_3},
                                             {-1, EnvironmentType::Idle_3}}) {
        Set("CurrentLevelID", level);
        EXPECT_EQ(environments.GetCurrentEnvironmentType(), environment) << level;
    }
    // Asking for a key also makes that environment the current one, so the lighting that follows
    // is Dubai's with its sand. Asking for Default goes back to the environment of the level,
    // which is Idle_3 since the loop.
    EXPECT_EQ(environments.GetEnvironmentAssetReferenceKey(EnvironmentType::Dubai), "Dubai");
    EXPECT_EQ(environments.GetLightningSettings()->environmentProps, std::vector{EnvironmentPropType::Sand});
    environments.GetEnvironmentAssetReferenceKey(EnvironmentType::Default);
    EXPECT_EQ(environments.CurrentEnvironmentType(), EnvironmentType::Idle_3);

    Set("LevelMode", LevelMode::CustomerGarage);
    // In the customer garage this number decides and the main level of -1 does not: 5 - 3 = 2
    // gives Idle_2.
    Set("CustomerGarageLevelID", 5);
    EXPECT_EQ(environments.GetIdleEnvironmentType(), EnvironmentType::Idle_2);
}

TEST_F(Presentation, SedansAreAllButTheLastTwo) {
    auto& traffic = Get<INpcSpawnerProvider>();
    const std::vector<std::string> keys = traffic.GetNpcKeys();
    std::vector<int> all(keys.size()), sedans(keys.size());
    const auto place = [&](const std::string& key) {
        // A key that is not in the list yields its size as index, and at() then throws, so an
        // unknown vehicle fails the test.
        return std::find(keys.begin(), keys.end(), key) - keys.begin();
    };
    for (int i = 0; i < 1000; i++) {
        all.at(place(traffic.GetRandomNpc()))++;
        sedans.at(place(traffic.GetRandomSedanNpc()))++;
    }
    for (size_t i = 0; i < keys.size(); i++) {
        EXPECT_GT(all[i], 0);
        // Written as i + 2 because the size is unsigned: size() - 2 would wrap round to a huge
        // number for a list shorter than two.
        EXPECT_EQ(sedans[i] > 0, i + 2 < keys.size());
    }
}

TEST_F(Presentation, EverySoundOfTheInterfaceCanBeHeard) {
    auto& sounds = Get<ISoundSettingsProvider>();
    for (const auto& [type, settings] : sounds.GetAllSoundSettings()) {
        const auto clip = Assets::Load<SoundClip>("assets/Sounds/UISounds/" + settings.soundKey);
        ASSERT_TRUE(clip);
        const std::vector<int16_t> samples = clip->Render();
        // Samples reach 32767, so the peak must be about three percent of full scale. A quiet
        // sound passes and a silent one does not.
        EXPECT_GT(*std::max_element(samples.begin(), samples.end()), 1000) << NameOf(type);
    }
    EXPECT_EQ(sounds.GetCustomizationSound(CustomizationType::BodyPaint), SoundType::Spray);
    EXPECT_EQ(sounds.GetCustomizationSound(CustomizationType::None), SoundType::None);
    EXPECT_FALSE(sounds.GetSoundSettings(SoundType::None));
}

TEST_F(Presentation, ScreensAndRewardsHaveTheirAssets) {
    const auto idle = [](const std::string& mode) {
        return Assets::Load<ScreenDataSO>("GameSettings/Screens/" + mode)->KeyOf(ScreenType::Idle);
    };
    // A weekend event shares the plain idle screen, while the dungeon brings its own.
    EXPECT_EQ(idle("WeekendEvent"), "Idle");
    EXPECT_EQ(idle("Dungeon"), "DungeonIdle");
    EXPECT_FALSE(UISpriteMappingSO::Instance().GetSpriteByRewardType(RewardType::Gold).IsEmpty());
    EXPECT_FALSE(AddressableKeyMapperSO::Instance().GetAddressableKey(AddressableAssetType::Highway).empty());
}

TEST_F(Presentation, PlayersOnLeaderboardsHaveFlags) {
    const CountryFlagSO& flags = CountryFlagSO::Instance();
    const int japan = flags.GetCountryIndex("Japan");
    // Index 0 is what unknown countries fall back to, so a result of 0 would not show that Japan
    // was found.
    EXPECT_GT(japan, 0);
    EXPECT_EQ(flags.GetCountryVisual(japan), flags.GetCountryVisual("Japan"));

    const CountryFlagSystem::CountryProbabilityGroup& first = flags.countryProbabilityGroups[0];
    // The draws below count one country, which equals the share of the group only if it is alone
    // in it.
    ASSERT_EQ(first.countryNames.size(), 1u);
    int fromThere = 0;
    for (int i = 0; i < 10000; i++) {
        fromThere += flags.GetRandomCountryIndex(random) == flags.GetCountryIndex(first.countryNames[0]);
    }
    // The limits are percentages: a group from 0 to 30 would be expected 100 * 30 = 3000 times in
    // 10000 draws. The standard deviation is at most 50, so 200 leaves room for four of them.
    EXPECT_NEAR(fromThere, 100 * (first.max - first.min), 200);

    LogCapture log;
    EXPECT_EQ(flags.GetCountryVisual("Atlantis"), flags.GetCountryVisual(0));
    EXPECT_EQ(log.Count("Country 'Atlantis' NOT FOUND in CountryFlagSO."), 1);
    EXPECT_EQ(flags.GetCountryVisual(-1), flags.GetCountryVisual(0));
    EXPECT_EQ(log.Count("Country index '-1' is out of bounds."), 1);
}

TEST(Content, SaysWhatIsMissingWhenItLoads) {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "content";
    std::filesystem::create_directory(folder);
    std::ofstream(folder / "Traffic.json") << R"({ "type": "NpcSpawnerSO",
        "npcKeys": { "0": "NpcTruck", "2": "NpcBus" } })";
    Assets::SetFolder(folder);
    LogCapture log;
    // Loading succeeds in spite of the mistakes: they are reported in the log and do not stop the
    // asset.
    EXPECT_TRUE(Assets::Load("Traffic"));
    EXPECT_EQ(log.Count("Traffic.json:2: npcKeys: the last two are long vehicles"), 1);
    EXPECT_EQ(log.Count("Traffic.json:2: npcKeys: the keys must count from 0"), 1);
    EXPECT_EQ(log.Count("Traffic.json:2: npcKeys/2: there is no asset traffic/NpcBus"), 1);
    std::filesystem::remove_all(folder);
}
