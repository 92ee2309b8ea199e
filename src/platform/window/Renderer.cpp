/*
 * Draws a frame in two stages: the scene goes into a texture of its own resolution, then the
 * screen view lays that over the window with the user interface on top. `Prepare` hands pictures,
 * lists and parameters over and decides whether the scene must be drawn; `Render` then draws
 * within a frame. `Draw` and `Screenshot` both follow this order. `sentUi`, `shownUi`,
 * `hasNewScene` and the window's `isStale` carry over between frames and decide what may be
 * skipped.
 */
#include "platform/window/Renderer.h"

#include <fcntl.h>
#include <filament/Camera.h>
#include <filament/RenderTarget.h>
#include <filament/Renderer.h>
#include <filament/SwapChain.h>
#include <filament/Viewport.h>
#include <imgui.h>
#include <stb/stb_image_write.h>
#include <unistd.h>

#include <algorithm>
#include <bit>
#include <cstdio>
#include <glm/geometric.hpp>
#include <stdexcept>
#include <utility>
#include <vector>

#include "platform/drawing/Fonts.h"
#include "platform/drawing/Picture.h"
#include "platform/drawing/Portraits.h"
#include "platform/drawing/RenderQuality.h"
#include "platform/drawing/ShaderVariant.h"
#include "platform/log/Log.h"
#include "platform/ui/Ui.h"
#include "platform/window/AtlasTexture.h"
#include "platform/window/Filament.h"
#include "platform/window/FullScreen.h"
#include "platform/window/SceneDrawer.h"
#include "platform/window/UiDrawer.h"
#include "platform/window/Window.h"

void ForgiveX11Errors(bool on);  // in X11Handle.cpp

using filament::Engine;
using filament::RenderTarget;
using filament::Texture;
using filament::TextureSampler;

namespace {
constexpr unsigned char finishPackage[] = {
#include "materials/finish.inc"
};

/// Filament tells of its start on standard output, which is the player's.
Engine* CreateEngine(Renderer::Card card) {
    // Text already buffered belongs to the player and must go out before the switch. The second
    // flush below sends what Filament has buffered to nowhere before the output comes back.
    std::fflush(stdout);
    const int output = dup(STDOUT_FILENO), nowhere = open("/dev/null", O_WRONLY | O_CLOEXEC);
    dup2(nowhere, STDOUT_FILENO);
    ForgiveX11Errors(true);  // an older OpenGL is one
    Engine* engine =
        Engine::create(card == Renderer::Card::Real ? Engine::Backend::OPENGL : Engine::Backend::NOOP);
    ForgiveX11Errors(false);
    std::fflush(stdout);
    dup2(output, STDOUT_FILENO);
    close(output);
    close(nowhere);
    return engine;
}

/// Where a car shows: the middle of an oval, and how often its width and height fit into the picture.
filament::math::float4 OvalAround(const Camera& camera, glm::vec2 screen) {
    constexpr float above = 0.6f, halfWidth = 2.4f, halfHeight = 1.7f;  // metres, also while it drifts
    const glm::vec3 middle = camera.car.value_or(camera.position) + glm::vec3(0, above, 0);
    const auto pixel = camera.ToScreen(middle, screen);
    // Without a car, or with its middle not on the picture plane, the oval lies far outside the
    // picture.
    if (!camera.car || !pixel) return {-10, -10, 1, 1};
    // Pixels that a metre takes at the car's distance. At 50 of them, a screen 1200 wide gives
    // 1200 / (50 * 2.4) = 10 as the third value.
    const float metre = camera.PixelsPerMetre(screen.y) / glm::distance(middle, camera.position);
    return {pixel->x / screen.x, pixel->y / screen.y, screen.x / (metre * halfWidth),
            screen.y / (metre * halfHeight)};
}

AtlasTexture::Pixels ReadGlyphs() {
    unsigned char* pixels;
    int width, height;
    Fonts::Atlas().GetTexDataAsAlpha8(&pixels, &width, &height);
    // Captures nothing, since it has to become a plain function pointer, and so asks for the
    // pixels again.
    const auto row = [](int row) -> const void* {
        unsigned char* pixels;
        int width;
        Fonts::Atlas().GetTexDataAsAlpha8(&pixels, &width, nullptr);
        return pixels + row * width;
    };
    // The full height stands for the used rows, too.
    return {row, width, height, height, false, Fonts::ChangedRows()};
}

AtlasTexture::Pixels ReadPortraits() {
    constexpr unsigned least = 512;
    const int used = Portraits::RowsInUse();
    return {[](int row) -> const void* { return Portraits::AtlasRow(row); },
            Portraits::atlasWidth,
            static_cast<int>(std::bit_ceil(std::max<unsigned>(used, least))),
            used,
            true,
            Portraits::ChangedRows()};
}
}  // namespace

Renderer::Renderer(Window& window, Card card) : window(window), engine(CreateEngine(card)) {
    if (!engine) throw std::runtime_error("The display offers no OpenGL 4.1");
    swapChain = engine->createSwapChain(window.NativeHandle());
    renderer = engine->createRenderer();

    glyphs = std::make_unique<AtlasTexture>(*engine, ReadGlyphs);
    portraits = std::make_unique<AtlasTexture>(*engine, ReadPortraits);
    scene = std::make_unique<SceneDrawer>(*engine, *glyphs);

    screen = engine->createScene();
    screenCamera = engine->createCamera(utils::EntityManager::get().create());
    screenView = engine->createView();
    screenView->setPostProcessingEnabled(false);
    screenView->setShadowingEnabled(false);
    screenView->setScene(screen);
    screenView->setCamera(screenCamera);
    finish = std::make_unique<FullScreen>(*engine, *screen, finishPackage, 0);
    ui = std::make_unique<UiDrawer>(*engine, *screen, *glyphs, *portraits);
    // The function holds `this`, so the destructor takes it back before anything else.
    ShaderVariant::warmUp = [this](const ShaderVariant& variant) { return WarmUp(variant); };
}

Renderer::~Renderer() {
    ShaderVariant::warmUp = nullptr;
    // The drawers go before the atlases they were given, and everything goes before the engine.
    scene.reset();
    ui.reset();
    finish.reset();
    glyphs.reset();
    portraits.reset();
    engine->destroy(screenView);  // the engine's end frees its cameras first, and a view still reads them
    engine->destroy(renderer);
    engine->destroy(swapChain);
    Engine::destroy(engine);  // and all that is left in it
}

void Renderer::Resize(glm::ivec2 newSize, int newWidth) {
    size = newSize;
    sceneWidth = newWidth;
    const auto width = static_cast<uint32_t>(sceneWidth);
    // Keeps the window's proportions: 1920 by 1080 at a scene width of 1280 gives a height of 720.
    const auto height = static_cast<uint32_t>(sceneWidth * size.y / size.x);
    if (target) engine->destroy(target), engine->destroy(colour), engine->destroy(depth);
    auto texture = [&](Texture::InternalFormat format, Texture::Usage usage) {
        return Texture::Builder().width(width).height(height).levels(1).format(format).usage(usage).build(
            *engine);
    };
    colour = texture(Texture::InternalFormat::RGBA8,
                     Texture::Usage::COLOR_ATTACHMENT | Texture::Usage::SAMPLEABLE);
    depth = texture(Texture::InternalFormat::DEPTH24, Texture::Usage::DEPTH_ATTACHMENT);
    target = RenderTarget::Builder()
                 .texture(RenderTarget::AttachmentPoint::COLOR, colour)
                 .texture(RenderTarget::AttachmentPoint::DEPTH, depth)
                 .build(*engine);
    scene->SetTarget(target, {0, 0, width, height});
    screenView->setViewport({0, 0, static_cast<uint32_t>(size.x), static_cast<uint32_t>(size.y)});
    // Bottom and top are swapped, so y runs downwards in window pixels as in ImGui's lists.
    screenCamera->setProjection(filament::Camera::Projection::ORTHO, 0, size.x, size.y, 0, 0, 1);
    // The old texture is gone, so the material needs the new one after each change of size.
    finish->values->setParameter("scene", colour, TextureSampler(TextureSampler::MagFilter::LINEAR));
    finish->values->setParameter(
        "pixel", filament::math::float2(1.0f / static_cast<float>(width), 1.0f / static_cast<float>(height)));
}

bool Renderer::WarmUp(const ShaderVariant& variant) {
    // Refuses unless a screen hides the whole scene, since this draws with the scene's renderer,
    // and also while the last frame was turned down.
    if (!target || isBusy || Ui::SceneCover() < 1) return false;
    scene->WarmUp(variant, *renderer);
    // Makes the next frame a real one, in which `Prepare` shows the finishing triangle once even
    // though the scene is hidden.
    return warmsUp = window.isStale = true;
}

bool Renderer::Prepare(Picture& picture, const Ui::DrawLists* uiData, bool mayKeepScene) {
    const glm::ivec2 now = window.PixelSize();
    const RenderQuality& quality = RenderQuality::Current();
    const glm::vec2 pixels(now);
    // The width at which the shorter side has the quality's limit. For 1920 by 1080 and a limit of
    // 720 that is 1280, which wins over the full 1920 at a render scale of 1.
    const float widest = static_cast<float>(quality.shorterSide) * pixels.x / std::min(pixels.x, pixels.y);
    const int width = static_cast<int>(std::min(pixels.x * quality.renderScale, widest));
    // A window without a size keeps the old target, which avoids a division by zero in `Resize`.
    if ((now != size || width != sceneWidth) && now.x > 0 && now.y > 0) {
        Resize(now, width);
        mayKeepScene = false;
    }
    constexpr float shade = 0.3f;  // of a popup; under a darker one nobody sees how smoothly the scene moves
    const float cover = uiData ? Ui::SceneCover() : 0;
    // Behind a shade of, say, 0.5 the scene is drawn in every other frame: `hasNewScene` is true
    // only after a frame that drew it, and the next one then reuses the texture.
    const bool showsScene = cover < 1, keepsScene = mayKeepScene && hasNewScene && cover > shade;
    finish->Show(std::exchange(warmsUp, false) || showsScene);
    if (!showsScene) {
        // Only a frame hands it over.
        window.isStale |= scene->SendAhead(picture);
    } else if (!keepsScene) {
        scene->Show(picture, static_cast<float>(size.x) / static_cast<float>(size.y));
        finish->values->setParameter("rush", picture.camera.rush);
        finish->values->setParameter("car", OvalAround(picture.camera, size));
    }
    // Without a user interface the version is 0 and an empty list clears what was sent before.
    if (const uint64_t version = uiData ? Ui::Version() : 0; version != sentUi) {
        sentUi = version;
        ui->Show(uiData ? *uiData : Ui::DrawLists());
    }
    return showsScene && !keepsScene;
}

void Renderer::Render(bool withScene) {
    // The scene comes first, as the finishing triangle in the screen view reads its texture.
    if (withScene) scene->Render(*renderer);
    renderer->render(screenView);
    hasNewScene = withScene;
    shownUi = sentUi;
    window.isStale = false;
}

bool Renderer::Draw(Picture& picture, const Ui::DrawLists* uiData) {
    // First, since materials are taken over as a frame begins.
    const bool withScene = Prepare(picture, uiData, !window.isStale);
    // Nothing to do if a screen hides the scene and its lists were already shown. After a refused
    // frame `sentUi` still differs from `shownUi`, so changed lists are not lost.
    const bool isSame = uiData && Ui::SceneCover() >= 1 && sentUi == shownUi && !window.isStale;
    if (isSame) return true;
    // Filament refuses a frame when it lags behind. The caller then gets false, and nothing is
    // rendered.
    isBusy = !renderer->beginFrame(swapChain);
    if (isBusy) return false;
    Render(withScene);
    renderer->endFrame();
    return true;
}

bool Renderer::Screenshot(Picture& picture, const Ui::DrawLists* uiData, const std::string& file) {
    // The scene may not be kept here, so the picture shows its present state.
    const bool withScene = Prepare(picture, uiData, false);
    while (!renderer->beginFrame(swapChain)) engine->flushAndWait();
    Render(withScene);
    std::vector<unsigned char> pixels(static_cast<size_t>(size.x * size.y) * 4);
    // Has to come before the frame ends. The pixels arrive later, so the buffer must live until
    // `flushAndWait` has returned.
    renderer->readPixels(0, 0, static_cast<uint32_t>(size.x), static_cast<uint32_t>(size.y),
                         {pixels.data(), pixels.size(), Texture::Format::RGBA, Texture::Type::UBYTE});
    renderer->endFrame();
    engine->flushAndWait();
    if (file.empty()) return true;
    // Makes the image opaque, whatever alpha the drawing left behind.
    for (size_t i = 3; i < pixels.size(); i += 4) pixels[i] = 255;
    if (stbi_write_png(file.c_str(), size.x, size.y, 4, pixels.data(), size.x * 4)) return true;
    Log::Error("The screenshot {} could not be written", file);
    return false;
}
