#include "platform/log/Log.h"

#include <gtest/gtest.h>

TEST(Log, CaptureKeepsExpectedErrorsOutOfTheCount) {
    {
        LogCapture capture;
        Log::Error("No level {} in {}", 7, "LevelSettings");
        Log::Info("No level here");
        EXPECT_EQ(capture.Count("No level"), 2);
        EXPECT_EQ(capture.Count("No level 7 in LevelSettings", LogLevel::Error), 1);
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
    Log::Error("counted");
    EXPECT_EQ(Log::ErrorCount(), 1);
}
