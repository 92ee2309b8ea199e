/*
 * Tests what the platform learns from the device and asks of its host: identity and locale,
 * opening links, and vibration. The hooks are replaced by lambdas without captures that note calls
 * in static variables.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <filesystem>

#include "platform/device/Device.h"
#include "platform/device/Haptics.h"
#include "platform/device/Host.h"
#include "platform/log/Log.h"

TEST(DeviceTest, KeepsItsIdentifier) {
    std::string folder = testing::TempDir() + "device-XXXXXX";
    // mkdtemp writes the final name over the X's in place, so folder then holds the real path.
    ASSERT_TRUE(mkdtemp(folder.data()));
    setenv("LC_ALL", "de_AT.UTF-8", 1);
    Device::Read(folder);
    const Device first = Device::This();
    EXPECT_EQ(first.uniqueId.size(), 36);
    EXPECT_GT(first.memory, 100);
    EXPECT_EQ(first.language + first.region, "deAT");

    setenv("LC_ALL", "C.UTF-8", 1);
    // Clearing the device first proves that the identifier comes back from the folder and not from
    // memory.
    Device::This() = {};
    Device::Read(folder);
    EXPECT_EQ(Device::This().uniqueId, first.uniqueId);
    EXPECT_EQ(Device::This().region, "US");
    // A language code may have three letters, so the region can't be taken from a fixed position.
    setenv("LC_ALL", "fil_PH", 1);
    Device::Read(folder);
    EXPECT_EQ(Device::This().region, "PH");
    std::filesystem::remove_all(folder);
}

TEST(DeviceTest, OpensOnlyWebPages) {
    LogCapture log;
    static std::string opened;
    Host::hooks.openLink = [](const std::string& address) { opened = address; };
    for (const char* refused : {"file:///etc/passwd", "javascript:alert(1)", "--help", "https://a b", ""}) {
        Host::OpenLink(refused);
    }
    EXPECT_EQ(log.Count("Only links to web pages"), 5);
    Host::OpenLink("https://example.com/a?b=c");
    EXPECT_EQ(opened, "https://example.com/a?b=c");
    // Refused links aren't recorded either.
    EXPECT_EQ(Host::OpenedLinks().size(), 1);
}

TEST(DeviceTest, VibratesOnlyWhenAllowed) {
    static int sent = 0;
    Host::hooks.vibrate = [](Haptic) { sent++; };
    Haptics::Play(Haptic::Light);
    Haptics::SetAllowed(false);
    Haptics::Play(Haptic::Light);
    // A vibration that isn't allowed is neither sent nor counted.
    EXPECT_EQ(Haptics::Count(Haptic::Light), 1);
    EXPECT_EQ(sent, 1);
}
