/*
 * Plays the game through a first start, a rewarded ad and a restart, then checks in the partners'
 * log file that the events were told in that order.
 */
#include "GameTest.h"
#include "core/hub/PipwhistleAPI.h"
#include "core/interfaces/IAdManager.h"
#include "platform/injection/Container.h"
#include "platform/storage/Files.h"

TEST_F(GameTest, AnalyticsAndAdsWorkFromTheFirstStart) {
    Play(8);
    bool isRewarded = false;
    auto* ads = Container::Root().Find<Managers::IAdManager>();
    ads->ShowReward([&isRewarded](bool isWatched) { isRewarded = isWatched; });
    Play(4);
    EXPECT_TRUE(isRewarded);
    Restart();
    Play(3);
    EXPECT_FALSE(PipwhistleAPI::IsFirstSession());

    const std::string told = Files::Read(folder + "/partners.log").value();
    const auto placeOf = [&told](const char* text) {
        EXPECT_NE(told.find(text), told.npos) << text;
        return told.find(text);
    };
    // The first rwAdComp divides the log: the car's unlocking must stand before it, the second
    // session's start after it.
    const size_t ad = placeOf("analytics: rwAdComp");
    EXPECT_LT(placeOf("analytics: carUnl carId=1"), ad);
    EXPECT_LT(ad, placeOf("analytics: sessStart carId=1 abGroupName= sessCount=2"));
    EXPECT_EQ(told.find("carUnl", ad), told.npos);  // once for good
}
