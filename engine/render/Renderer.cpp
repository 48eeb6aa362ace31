/*
 * Draws quads with a single SDL renderer, held with its state in file variables. IsReady runs
 * Start when no renderer exists yet, and Start picks the game's window, a hidden one or a surface
 * in memory. Draw gets the card's copy of a texture from SdlTextureOf, which makes or refreshes
 * it, and hands the quads to SDL in batches. Close takes everything down, and a later call starts
 * anew.
 */
#include "engine/render/Renderer.h"

#include <SDL.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/render/SafeQuads.h"
#include "engine/render/TextureDecoding.h"

namespace engine {
namespace {

SDL_Window* window = nullptr;    // the game's
SDL_Window* hidden = nullptr;    // for drawing without the game's window
SDL_Surface* surface = nullptr;  // for drawing without any window
SDL_Renderer* renderer = nullptr;
uint32_t number = 0;  // of this renderer; textures of an earlier one are gone
// Keeps IsReady from running Start, and logging its error, at each call. Close resets it.
bool failed = false;
SDL_BlendMode premultiplied = SDL_BLENDMODE_BLEND, cut = SDL_BLENDMODE_NONE;
bool allBlends = false;
bool isSoftware = false;  // draws without a graphics card

void Start() {
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
    if (window) {
        renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_PRESENTVSYNC);
        if (!renderer) renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
    } else {
#ifndef GAME_SANITIZED  // the driver leaks memory
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // else SDL turns Ctrl+C into an event nobody reads
        if (SDL_InitSubSystem(SDL_INIT_VIDEO) == 0) {
            hidden = SDL_CreateWindow("", 0, 0, 16, 16, SDL_WINDOW_HIDDEN | SDL_WINDOW_OPENGL);
            if (hidden) renderer = SDL_CreateRenderer(hidden, -1, SDL_RENDERER_ACCELERATED);
        }
#endif
        if (!renderer) {
            surface = SDL_CreateRGBSurfaceWithFormat(0, 16, 16, 32, SDL_PIXELFORMAT_RGBA32);
            renderer = SDL_CreateSoftwareRenderer(surface);
        }
    }
    if (!renderer) {
        failed = true;
        return Log::Error("Nothing can be drawn: {0}", SDL_GetError());
    }
    // Counts from 1, while a new texture holds 0, so none matches before SdlTextureOf has dealt
    // with it.
    ++number;
    SDL_RendererInfo info{};
    SDL_GetRendererInfo(renderer, &info);
    isSoftware = info.flags & SDL_RENDERER_SOFTWARE;
    // The drawn colour is added in full, and what is there keeps the share that the drawn alpha
    // leaves: 100 under an alpha of 51, a fifth, keeps 80.
    premultiplied = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA,
                                               SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
                                               SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    cut = SDL_ComposeCustomBlendMode(SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD,
                                     SDL_BLENDFACTOR_ZERO, SDL_BLENDFACTOR_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
    // SDL refuses a blend mode that the renderer can't do, so this call doubles as the test.
    allBlends = SDL_SetRenderDrawBlendMode(renderer, premultiplied) == 0;
}

// Indices of two triangles for each quad. If these share the diagonal from its upper left to its lower right
// corner, SDL's software renderer recognises upright rectangles and copies them at once. Without a texture it
// would then ignore additive blending, so the triangles of such quads share the other diagonal.
constexpr int QuadsAtOnce = 4096;
// The corners go round the quad, so pictures share the diagonal from 1 to 3 and plain quads that
// from 0 to 2. Quad 1 of a picture gets 4, 5, 7, 5, 6, 7. The last index is 4095 * 4 + 3 = 16383,
// which fits 16 bits.
const std::vector<uint16_t>& Indices(bool isPlain) {
    const auto make = [](std::initializer_list<int> corners) {
        std::vector<uint16_t> made;
        made.reserve(QuadsAtOnce * 6);
        for (int quad = 0; quad < QuadsAtOnce; ++quad)
            for (const int corner : corners) made.push_back(static_cast<uint16_t>(quad * 4 + corner));
        return made;
    };
    static const std::vector<uint16_t> pictures = make({0, 1, 3, 1, 2, 3}), plain = make({0, 1, 2, 0, 2, 3});
    return isPlain ? plain : pictures;
}

}  // namespace

void Renderer::UseWindow(SDL_Window* used) {
    if (used == window) return;
    // Close forgets the window as well, so the new one is set after it. Its renderer is made at
    // the next IsReady.
    Close();
    window = used;
}

bool Renderer::IsReady() {
    if (!renderer && !failed) Start();
    return renderer;
}

bool Renderer::HasAllBlends() { return IsReady() && allBlends; }

void Renderer::SetTarget(const Texture* target) {
    if (IsReady()) SDL_SetRenderTarget(renderer, target ? SdlTextureOf(*target) : nullptr);
}

void Renderer::Fill(Color32 color, const Rect* area) {
    if (!IsReady()) return;
    // Without blending, the colour replaces what is there, alpha included.
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_NONE);
    SDL_SetRenderDrawColor(renderer, color.r, color.g, color.b, color.a);
    if (!area) {
        SDL_RenderClear(renderer);
        return;
    }
    const SDL_FRect rect{area->x, area->y, area->width, area->height};
    SDL_RenderFillRectF(renderer, &rect);
}

void Renderer::Draw(const Texture* texture, Blend blend, const Vertex* vertices, int quads) {
    if (!IsReady() || quads <= 0 || (texture && !TextureDecoding::CanDraw(*texture))) return;
    // In the order of Blend, whose value is the index. Built after IsReady, since Start sets the
    // last two.
    const SDL_BlendMode modes[] = {SDL_BLENDMODE_BLEND, SDL_BLENDMODE_ADD, premultiplied, cut};
    const SDL_BlendMode mode = modes[static_cast<int>(blend)];
    SDL_Texture* const card = texture ? SdlTextureOf(*texture) : nullptr;
    if (card) {
        SDL_SetTextureBlendMode(card, mode);
    } else {
        SDL_SetRenderDrawBlendMode(renderer, mode);
    }
    static SafeQuads safe;
    if (isSoftware && card) {
        SDL_Rect view;
        SDL_RenderGetViewport(renderer, &view);
        safe.Begin({static_cast<float>(view.w), static_cast<float>(view.h)}, texture->Size());
        for (int i = 0; i < quads; ++i) safe.Add(vertices + i * 4);
        vertices = safe.Vertices().data();
        quads = static_cast<int>(safe.Vertices().size() / 4);
    }
    // 10000 quads go out as 4096, 4096 and 1808. Each batch counts its vertices from 0, so the
    // same indices serve them all.
    for (; quads > 0; quads -= QuadsAtOnce, vertices += QuadsAtOnce * 4) {
        const int count = std::min(quads, QuadsAtOnce);
        if (SDL_RenderGeometryRaw(renderer, card, &vertices->position.x, sizeof(Vertex),
                                  reinterpret_cast<const SDL_Color*>(&vertices->color), sizeof(Vertex),
                                  &vertices->uv.x, sizeof(Vertex), count * 4, Indices(!card).data(),
                                  count * 6, 2) != 0)
            LogOnce(Log::Level::Error, Format("Some pictures can't be drawn: {0}", SDL_GetError()));
    }
}

void Renderer::Present() {
    if (IsReady()) SDL_RenderPresent(renderer);
}

void Renderer::Close() {
    // The renderer goes before the surface or window it draws on, and SDL destroys its textures
    // along with it. The game's window is left to its owner.
    if (renderer) SDL_DestroyRenderer(renderer);
    if (surface) SDL_FreeSurface(surface);
    if (hidden) {
        SDL_DestroyWindow(hidden);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }
    renderer = nullptr;
    surface = nullptr;
    window = hidden = nullptr;
    failed = false;
}

SDL_Texture* Renderer::SdlTextureOf(const Texture& texture) {
    // A copy from an earlier renderer went with that one, so its pointer is overwritten without
    // being destroyed.
    if (!texture.sdlTexture_ || texture.renderer_ != number) {
        texture.sdlTexture_ =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32,
                              texture.target_ ? SDL_TEXTUREACCESS_TARGET : SDL_TEXTUREACCESS_STATIC,
                              texture.width_, texture.height_);
        texture.renderer_ = number;
        if (!texture.sdlTexture_) {
            LogOnce(Log::Level::Error, Format("A picture of {0} × {1} pixels can't be drawn: {2}",
                                              texture.width_, texture.height_, SDL_GetError()));
            return nullptr;
        }
        // The new copy has no content yet, so the whole picture counts as written.
        texture.written_ = {0, 0, texture.width_, texture.height_};
    }
    const Texture::Area area = texture.written_;
    // An empty area has its left at 1 << 30 and its right at 0, so nothing is uploaded. In a
    // picture 100 pixels wide, an area at left 10 and top 2 starts at pixel 210, and the pitch
    // stays that of the whole picture.
    if (!texture.target_ && area.left < area.right) {
        const SDL_Rect rect{area.left, area.top, area.right - area.left, area.bottom - area.top};
        SDL_UpdateTexture(texture.sdlTexture_, &rect, &texture.pixels_[area.top * texture.width_ + area.left],
                          texture.width_ * 4);
        texture.written_ = {};
    }
    return texture.sdlTexture_;
}

void Renderer::Forget(const Texture& texture) {
    // After Close the number still matches until the next Start, so the renderer is checked as
    // well.
    if (texture.sdlTexture_ && texture.renderer_ == number && renderer)
        SDL_DestroyTexture(texture.sdlTexture_);
}

void Renderer::Read(const Texture& target) {
    target.pixels_.assign(static_cast<size_t>(target.width_) * target.height_, Color32(0, 0, 0, 0));
    if (!target.sdlTexture_ || target.renderer_ != number || !renderer) return;  // nothing was drawn yet
    // The target in use is put back afterwards, so reading doesn't redirect the drawing that
    // follows.
    SDL_Texture* const before = SDL_GetRenderTarget(renderer);
    SDL_SetRenderTarget(renderer, target.sdlTexture_);
    SDL_RenderReadPixels(renderer, nullptr, SDL_PIXELFORMAT_RGBA32, target.pixels_.data(), target.width_ * 4);
    SDL_SetRenderTarget(renderer, before);
}

}  // namespace engine
