#pragma once
#include <glm/vec2.hpp>
#include <memory>
#include <string>

#include "platform/ui/Ui.h"

namespace filament {
class Camera;
class Engine;
class RenderTarget;
class Renderer;
class Scene;
class SwapChain;
class Texture;
class View;
}  // namespace filament
struct Picture;
struct ShaderVariant;
class FullScreen;
class AtlasTexture;
class SceneDrawer;
class UiDrawer;
class Window;

/// Draws the scene and the user interface into a window.
///
/// The scene goes to a texture of linear light, which a last full-screen pass brings to the screen's colours
/// (see materials/finish.mat); the interface is drawn over that at full resolution. Filament's own
/// post-processing stays off: it breaks on software OpenGL, and this way a test's screenshot looks like a
/// phone's screen. While a screen hides the scene, that isn't drawn, and while nothing on such a screen
/// changes, nothing is. Behind a popup the scene is drawn every other time.
class Renderer {
public:
    /// Without a card all is done but what that would do, for who measures the rest.
    enum class Card { Real, None };
    explicit Renderer(Window& window, Card card = Card::Real);
    ~Renderer();
    Renderer(const Renderer&) = delete;
    Renderer& operator=(const Renderer&) = delete;

    /// Leaves the frame out, and says so, while the graphics card is still busy with those before.
    bool Draw(Picture& picture, const Ui::DrawLists* ui);
    /// Draws a frame and writes it as a PNG file, unless that has no name; waits until all is done.
    bool Screenshot(Picture& picture, const Ui::DrawLists* ui, const std::string& file);

private:
    bool WarmUp(const ShaderVariant& variant);
    /// Answers whether the scene is drawn, too.
    bool Prepare(Picture& picture, const Ui::DrawLists* ui, bool mayKeepScene);
    void Render(bool withScene);
    void Resize(glm::ivec2 newSize, int newWidth);

    Window& window;
    filament::Engine* engine;
    filament::SwapChain* swapChain;
    filament::Renderer* renderer;
    filament::View* screenView;
    filament::Scene* screen;
    filament::Camera* screenCamera;
    filament::Texture *colour = nullptr, *depth = nullptr;
    filament::RenderTarget* target = nullptr;
    std::unique_ptr<AtlasTexture> glyphs, portraits;
    std::unique_ptr<FullScreen> finish;
    std::unique_ptr<SceneDrawer> scene;
    std::unique_ptr<UiDrawer> ui;
    glm::ivec2 size{0};
    int sceneWidth = 0;        // of its texture
    bool hasNewScene = false;  // the last picture
    bool isBusy = false;       // the card, so that it left out the last picture
    bool warmsUp = false;      // the next one brings the last pass, too, even if a screen hides it
    uint64_t sentUi = 0;       // its version
    uint64_t shownUi = 0;      // that of the picture in the window
};
