/*
 * Checks how a device gets its quality tier, how long that rating is kept and how the player's
 * choice changes it, and at the end which country a region stands for. The fixture sets up one
 * strong device, a fixed time and empty preferences, since the rating depends on all of them. From
 * there the tests change one thing at a time. The path runs from RateDevice() through TierOf() to
 * the base tier, and an override then decides the current tier.
 */
#include "core/DataTest.h"
#include "core/data/looks/PlayerCountryBinder.h"
#include "core/interfaces/IGameSettingsProvider.h"
#include "platform/app/Frame.h"
#include "platform/device/Device.h"
#include "platform/drawing/RenderQuality.h"
#include "platform/input/Input.h"
#include "platform/objects/World.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Culture.h"
#include "platform/time/Clock.h"
#include "startup/QualityController.h"

using enum Utilities::QualityLevel;

namespace {

struct QualityTest : DataTest {
    QualityTest() {
        Device::This() = {.memory = 8000, .graphics = {.name = "Mali-G78 MP14", .shaderLevel = 50}};
        Clock::SetUtcNow(DateTime::FromUnixMilliseconds(1'700'000'000'000));
        Input::SetScreen({1080, 2400});
        // A frame has to run before the new screen size counts for the rating.
        Frame::Run(0.01);
        Preferences::DeleteAll();
    }
    ~QualityTest() override { World::Quit(); }
};

TEST_F(QualityTest, ADeviceIsRatedByWhatIsKnownOfIt) {
    EXPECT_NEAR(QualityController::RateDevice(), 81.97f, 0.005f);
    EXPECT_EQ(QualityController::ExplainRating(),
              "Heuristic:90.0 ALU:56.8 BW:90.2 Fill:100.0 Scene:74.4 Raw:82.0");
    const struct {
        const char* gpu;
        float points;  // of the ten that the name counts for
    } cards[] = {{"Mali-G78", 3},   {"Mali-G52", 0},   {"Adreno 618", 0},
                 {"Adreno 730", 3}, {"Adreno 650", 1}, {"Adreno (TM) 740", 0}};
    for (const auto& [gpu, points] : cards) {
        Device::This().graphics.name = gpu;
        // A point is worth 3.5 in the total, and the fixture's card has 3. A card with 1 point
        // gets 81.97 - 7 = 74.97, one with none 71.47.
        EXPECT_NEAR(QualityController::RateDevice(), 81.97f + (points - 3) * 3.5f, 0.005f) << gpu;
    }
    // Each limit belongs to the tier above it: 34.9 is Low and 35.0 is LowMid. The fixture's 81.97
    // lies between 70 and 85, hence MidHigh below.
    for (const auto& [rating, tier] :
         {std::pair(34.9f, Low), {35.0f, LowMid}, {50.0f, Medium}, {70.0f, MidHigh}, {85.0f, High}})
        EXPECT_EQ(QualityController::TierOf(rating), tier) << rating;
}

TEST_F(QualityTest, TheRatingIsKeptForNinetyDaysAndThisDevice) {
    // Rates as if the given days had passed, then puts the clock back, so that all calls count
    // from the same moment.
    const auto rateWith = [](double days, int memory) {
        const DateTime now = Clock::UtcNow();
        Clock::SetUtcNow(now.AddSeconds(days * 24 * 3600));
        Device::This().memory = memory;
        QualityController::InitializeTier();
        Clock::SetUtcNow(now);
        return QualityController::BaseTier;
    };
    EXPECT_EQ(rateWith(0, 8000), MidHigh);
    // The device is made worse but for its memory, so a kept rating still says MidHigh and a new
    // one gives itself away as Medium.
    Device::This().graphics.readsAstc = Device::This().graphics.drawsInstances = false;
    Input::SetScreen({320, 480});  // a new rating would be lower
    Frame::Run(0.01);
    // The ninetieth day itself is still within the time.
    EXPECT_EQ(rateWith(90, 8000), MidHigh);
    EXPECT_EQ(rateWith(-1, 8000), Medium) << "a rating from the future";
    EXPECT_EQ(rateWith(0, 1000), LowMid) << "another device";
    // An entry with a tier that doesn't exist and nothing about the device must be passed over,
    // and the device rated again.
    Preferences::Set("QC_TIER_CACHE_V1", "{\"tier\":17}");
    EXPECT_EQ(rateWith(0, 8000), Medium);
}

TEST_F(QualityTest, ThePlayerChoosesAmongThreeTiers) {
    QualityController::InitializeTier();
    SceneObject::New("Quality").AddComponent<QualityController>();
    EXPECT_EQ(Get<Interfaces::IGameSettingsProvider>().GetQualityLevel(), MidHigh);
    EXPECT_EQ(RenderQuality::Current().shadowDistance, 75);
    EXPECT_EQ(QualityController::GetCurrentAllowedBand(), "mid");

    QualityController::SetUserTierOverride(Low, true);
    // Around the base tier MidHigh the choice is Medium, MidHigh or High. Low is outside, so it is
    // raised to the nearest of them, which counts as the "low" band.
    EXPECT_EQ(QualityController::CurrentTier, Medium);
    EXPECT_EQ(QualityController::GetCurrentAllowedBand(), "low");
    EXPECT_EQ(RenderQuality::Current().shadowDistance, 55);
    QualityController::InitializeTier();
    EXPECT_EQ(QualityController::CurrentTier, Medium);
    // Written past the setter, so nothing raises it. A stored tier that isn't among the three is
    // ignored when read, and the base tier applies.
    Preferences::Set("QC_USER_TIER_OVERRIDE_V1", static_cast<int>(Low));
    QualityController::InitializeTier();
    EXPECT_EQ(QualityController::CurrentTier, MidHigh);
    QualityController::ClearUserTierOverride();
    EXPECT_FALSE(Preferences::Has("QC_USER_TIER_OVERRIDE_V1"));
}

TEST_F(QualityTest, ToolsTryWhatOtherDevicesShow) {
    Preferences::Set("QC_USER_TIER_OVERRIDE_V1", static_cast<int>(Medium));
    QualityController::SetBaseTierManually(Low, true, false);
    // The second argument lets the player's stored choice count. Medium is among the three tiers
    // for Low, so it wins, and with false the base tier itself is used.
    EXPECT_EQ(QualityController::CurrentTier, Medium);
    QualityController::SetBaseTierManually(Low, false, false);
    EXPECT_EQ(QualityController::CurrentTier, Low);
    EXPECT_EQ(QualityController::AllowedAlternatives(), (std::vector{LowMid, Medium}));
    QualityController::SetBaseTierManually(Low, false, true);
    // With the last argument true the Low that was passed doesn't decide. The tiers are those
    // around MidHigh, which is what this device rates.
    EXPECT_EQ(QualityController::AllowedTiers(), (std::vector{Medium, MidHigh, High}));
}

TEST(Country, FollowsTheRegionOfTheDevice) {
    // The region decides and not the language: fr-CA is Canada. A culture without a region, such
    // as eo, falls back to the United States, and so does es-MX.
    const std::pair<const char*, const char*> countries[] = {{"de-DE", "Germany"},
                                                             {"fr-CA", "Canada"},
                                                             {"es-MX", "United States"},
                                                             {"eo", "United States"},
                                                             {"", "United States"}};
    for (const auto& [culture, country] : countries) {
        Culture::Current().name = culture;
        EXPECT_EQ(CountryFlagSystem::PlayerCountryBinder::GetPlayerCountryName(), country) << culture;
    }
    // Country codes are also understood in small letters.
    EXPECT_EQ(CountryFlagSystem::CountryCodeMapper::TryGetCountryName("gb"), "United Kingdom");
}

}  // namespace
