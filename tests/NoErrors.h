#pragma once
#include <gtest/gtest.h>

#include <string>

#include "platform/log/Log.h"

/// Fails the test for each error that is logged. What is wrong in content is left to the one test that loads
/// it all: else a slip of the pen would turn every test red.
class NoErrors : public LogListener {
    void OnLog(LogLevel level, std::string_view text) override {
        const bool isAboutContent = text.find(".json:") != text.npos || text.find(".csv:") != text.npos;
        if (level == LogLevel::Error && !isAboutContent && !Log::AreLinesTaken())
            ADD_FAILURE() << "The log says: " << text;
    }
};
