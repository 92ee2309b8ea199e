#pragma once

struct Picture;

/// What the running models, cameras and skies of all scenes show.
class Stage {
public:
    /// Fills the picture of this frame. Answers false while there is no camera.
    static bool Fill(Picture& picture);
};
