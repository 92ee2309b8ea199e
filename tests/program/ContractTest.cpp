#include "GameTest.h"
#include "platform/data/Registry.h"
#include "platform/injection/Container.h"

namespace {

// A line of the log tells what is missing.
TEST_F(GameTest, EveryClassGetsWhatItAsksFor) {
    Play(1);  // some contracts are bound by the scene
    for (const ClassInfo* info : Registry::All()) {
        const std::unique_ptr<Described> made(info->make());
        auto* asker = dynamic_cast<Injectable*>(made.get());
        EXPECT_TRUE(!asker || Container::Root().Fill(*asker)) << info->name;
    }
}

// Who builds the real thing deletes its stand-in from core/standins.
TEST_F(GameTest, NothingStandsInForWhatIsThere) {
    EXPECT_EQ(Container::Root().NeedlessStandIns(), std::vector<std::string_view>());
}

}  // namespace
