/*
 * Paints a frame, either on the window or into a texture. Both ways run through DrawTo, which
 * collects the draw list once, paints it for each camera that has its own target texture, and then
 * for each view of the screen. Draw presents the result; Capture hands it back as a texture.
 */
#include "engine/Screen.h"

#include "engine/graphics/Canvas.h"
#include "engine/graphics/Painter.h"
#include "engine/render/TextureDecoding.h"
#include "engine/system/System.h"

namespace engine {
namespace {

void DrawTo(const Texture* target) {
    static DrawList list;
    static Painter painter;
    static std::vector<View> views;
    Canvas::FitAll();
    list.Collect();
    // Before the screen, so that views which show these textures get this frame's picture.
    for (const Camera* camera : Camera::All()) {
        if (!camera->Target()) continue;
        const Color32 background =
            camera->Background().a > 0 ? Color32(camera->Background()) : Color32(0, 0, 0, 0);
        Renderer::SetTarget(camera->Target().get());
        Renderer::Fill(background);
        painter.Draw(list, View::Of(camera), camera->Target().get());
    }
    Renderer::SetTarget(target);
    Renderer::Fill(Color32(0, 0, 0));
    View::OfScreen(views);
    for (const View& view : views) {
        // With a fully transparent background, what earlier views painted here stays.
        if (view.camera && view.camera->Background().a > 0) {
            const Rect all{0, 0, view.pixels.x, view.pixels.y};
            Renderer::Fill(view.camera->Background(), &all);
        }
        painter.Draw(list, view, target);
    }
    Renderer::SetTarget(nullptr);
}

}  // namespace

void Screen::Draw() {
    DrawTo(nullptr);
    Renderer::Present();
}

std::shared_ptr<Texture> Screen::Capture() {
    const Vec2 size = System::ScreenSize();
    auto picture = Texture::MakeTarget(static_cast<int>(size.x), static_cast<int>(size.y));
    // Draws twice: texts are made sharp for a size only when they are shown in it for a second frame.
    for (int i = 0; i < 2; ++i) {
        TextureDecoding::FinishAll();
        DrawTo(picture.get());
    }
    return picture;
}

}  // namespace engine
