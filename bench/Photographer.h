/*
 * Draws the stage and the interface into a window of its own and writes them to PNG files in one
 * folder. It works in one of two ways: the bench calls Shoot at moments that it names, or, with a
 * `film` above 0, Film hangs on Frame::OnDraw and goes by the clock, while Shoot returns at once.
 */
#pragma once
#include <fmt/core.h>

#include <filesystem>
#include <memory>
#include <string>

#include "Wishes.h"
#include "platform/app/Frame.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Stage.h"
#include "platform/text/Parse.h"
#include "platform/time/Clock.h"
#include "platform/ui/Ui.h"
#include "platform/window/Renderer.h"
#include "platform/window/Window.h"

/// Takes pictures of the game that a bench plays, when it is told `pictures=/tmp/folder size=540x960`. With
/// `film=0.2 from=484 to=492` it takes one every so many seconds of that time, and no others.
class Photographer {
public:
    /// None when nobody wants pictures.
    static std::unique_ptr<Photographer> Of(Wishes& wishes) {
        return wishes["pictures"].empty() ? nullptr : std::make_unique<Photographer>(wishes);
    }
    explicit Photographer(Wishes& wishes)
        : folder(wishes["pictures"]),
          only(wishes["only"]),
          every(Parse<double>(wishes["film"]).value_or(0)),
          from(Parse<double>(wishes["from"]).value_or(0)),
          to(Parse<double>(wishes["to"]).value_or(1e6)),
          window("Bench", wishes.Size("size", {540, 960})) {
        window.notch = wishes.Number("notch", 0);
        window.Read();
        std::filesystem::create_directories(folder);
        if (every > 0) Frame::OnDraw.Add(this, &Photographer::Film);
    }
    // Frame::OnDraw is handed the address of this object, so the handler must be gone before the
    // object is.
    ~Photographer() { Frame::OnDraw.Remove(this, &Photographer::Film); }
    Photographer(const Photographer&) = delete;
    Photographer& operator=(const Photographer&) = delete;
    void Shoot(const std::string& name) {
        // Without `only` the search text is empty and is found in every name.
        if (every > 0 || name.find(only) == name.npos) return;
        Stage::Fill(picture);
        // At 75.3 seconds the name "garage" gives `00075 garage.png`, so the files sort by time.
        renderer.Screenshot(picture, &Ui::Draw(),
                            fmt::format("{}/{:05.0f} {}.png", folder, Clock::RealTime(), name));
    }
    void Look() { Stage::Fill(picture); }

private:
    void Film() {
        if (Clock::RealTime() < from || Clock::RealTime() > to) return;
        Stage::Fill(picture);
        renderer.Screenshot(picture, &Ui::Draw(), fmt::format("{}/{:07.2f}.png", folder, Clock::RealTime()));
        // From here on `from` is when the next picture is due. With film=0.2, a picture at 484.01
        // puts it at 484.21. It counts from the picture just taken, so a long gap is not made up
        // for.
        from = Clock::RealTime() + every;
    }

    std::string folder, only;
    double every, from, to;
    Window window;
    Renderer renderer{window};
    Picture picture;
};
