#pragma once
#include <string>

#include "platform/data/Enum.h"

ENUM(DeviceKind, Unknown, Handheld, Console, Desktop)

/// What the game may know of the machine it runs on. Tests and the head-less game have a plain phone, the
/// same everywhere, and may change it.
struct Device {
    static Device& This();
    /// Reads the facts of this machine. Its unique identifier is kept in the folder, and made at the first
    /// start.
    static void Read(const std::string& folder);

    DeviceKind kind = DeviceKind::Handheld;
    std::string name = "Phone";
    std::string model = "Test Phone";
    std::string uniqueId = "00000000-0000-4000-8000-000000000000";
    std::string platform = "Linux";
    std::string system = "Linux";  // with its version
    std::string language = "en";   // two small letters, of some languages three
    std::string region = "US";     // two capital letters
    int memory = 6000;             // MB
    int cores = 8;
    bool hasNetwork = true;  // of any kind

    /// The graphics card. The window fills it.
    struct Graphics {
        std::string name = "Test Graphics";
        int memory = 2000;     // MB
        int shaderLevel = 50;  // 45 means 4.5
        bool readsAstc = true;
        bool drawsInstances = true;
    } graphics;

    /// The program itself, as the stores know it. The program fills it at its start.
    struct Application {
        std::string identifier = "game";
        std::string version = "1.0.0";
    } application;
};
