/*
 * Points the assets at a temporary folder that a test fills with its own files, and removes it
 * afterwards.
 */
#pragma once
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <string>

#include "platform/assets/Assets.h"

/// Has a content folder of its own.
struct ContentTest : testing::Test {
    const std::filesystem::path folder = std::filesystem::temp_directory_path() / "content";

    ContentTest() { Assets::SetFolder(folder); }
    ~ContentTest() override { std::filesystem::remove_all(folder); }
    void Write(const std::string& file, std::string_view text) const {
        // A file stream creates no folders and would write nothing without them.
        std::filesystem::create_directories((folder / file).parent_path());
        std::ofstream(folder / file) << text;
    }
};
