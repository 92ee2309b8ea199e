/*
 * Saves pictures of the stage with the interface drawn over it, named by the clock. It works in
 * one of two ways: Shoot takes named single pictures while every is 0, and Film takes a series
 * once every is positive.
 */
#pragma once
#include <fmt/core.h>

#include <filesystem>
#include <glm/vec2.hpp>
#include <string>

#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/time/Clock.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"

/// A picture of each new thing on the screen, while there is a window.
class Photographer {
public:
    Photographer(std::string folder, std::string only, glm::ivec2 size)
        : folder(std::move(folder)), only(std::move(only)), window("Player", size) {
        window.Read();
        std::filesystem::create_directories(this->folder);
    }
    void Shoot(const std::string& name) {
        // An empty only lets each name through, as it is found at position 0.
        if (every > 0 || name.find(only) == name.npos) return;
        Stage::Fill(picture);
        renderer.Screenshot(picture, &Ui::Draw(),
                            fmt::format("{}/{:05.0f} {}.png", folder, Clock::RealTime(), name));
    }
    void Look() { Stage::Fill(picture); }

    // A film instead: a picture every so many seconds.
    double every = 0, from = 0, to = 0;
    void Film() {
        if (every <= 0 || Clock::RealTime() < from || Clock::RealTime() > to) return;
        Stage::Fill(picture);
        renderer.Screenshot(picture, &Ui::Draw(), fmt::format("{}/{:07.2f}.png", folder, Clock::RealTime()));
        // Counts from the planned time and not from now, so a late picture doesn't shift those
        // after it.
        from += every;
    }

private:
    std::string folder, only;
    Window window;
    Renderer renderer{window};
    Picture picture;
};
