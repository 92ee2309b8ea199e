/*
 * Checks that the log can be captured and counted, that it takes lines from several threads, and
 * that a failing output does not bring the program down.
 */
#include "platform/log/Log.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <unistd.h>

#include <thread>

#include "platform/app/Frame.h"

TEST(Log, CaptureKeepsExpectedErrorsOutOfTheCount) {
    {
        LogCapture capture;
        Log::Error("No level {} in {}", 7, "LevelSettings");
        Log::Info("No level here");
        // Without a level, Count takes in errors and infos alike, and part of a message is enough
        // to match.
        EXPECT_EQ(capture.Count("No level"), 2);
        EXPECT_EQ(capture.Count("No level 7 in LevelSettings", LogLevel::Error), 1);
    }
    EXPECT_EQ(Log::ErrorCount(), 0);
    Log::Error("counted");
    EXPECT_EQ(Log::ErrorCount(), 1);
}

TEST(Log, HearsOtherThreads) {
    LogCapture capture;
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; i++)
        threads.emplace_back([] {
            for (int line = 0; line < 100; line++) Log::Error("from afar");
        });
    for (int line = 0; line < 100; line++) Log::Error("from here");
    // Clearing the vector joins the threads, so all 4 * 100 lines are logged before the frame
    // runs.
    threads.clear();
    Frame::Run(0.02);
    EXPECT_EQ(capture.Count("from afar", LogLevel::Error), 400);
    EXPECT_EQ(capture.Count("from here", LogLevel::Error), 100);
}

TEST(Log, GoesOnWhereItCannotBeWritten) {
    const auto logWithoutSpace = [] {
        // EXPECT_EXIT runs this in a child process, so the test's own stderr stays intact. Each
        // write to /dev/full fails for lack of space.
        dup2(open("/dev/full", O_WRONLY), STDERR_FILENO);
        Log::Info("lost");
        _exit(0);
    };
    EXPECT_EXIT(logWithoutSpace(), testing::ExitedWithCode(0), "");
}
