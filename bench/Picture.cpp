/*
 * Builds one busy canvas and times drawing it in several ways: prepared quads sent straight to the
 * renderer, Draw alone, a whole frame, a frame in which all texts change, and a frame with masks
 * added. BusyScreen owns the engine and keeps what the benchmarks need to reach, its sprites and
 * texts. A Recorder on each picture and text copies the mesh made for it, and BareQuads later
 * reads those copies. The screen runs a few frames as it is constructed, so the meshes exist
 * before any benchmark uses them.
 */
#include <benchmark/benchmark.h>

#include "bench/Allocations.h"
#include "engine/Engine.h"
#include "engine/assets/Scenes.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Mask.h"
#include "engine/graphics/MeshEffect.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Object.h"
#include "engine/render/Renderer.h"
#include "engine/render/Sprite.h"

using namespace engine;

// A busy screen: 400 pictures, some nine-sliced, some scaled, and 60 texts. Hardly anything is rasterised,
// since there is no window: this measures the way from the tree to SDL.
namespace {

// Remembers the quads of its object, so that they can be handed to SDL without all the rest.
class Recorder : public MeshEffect {
public:
    void Modify(Mesh& mesh) override { seen = mesh; }
    Mesh seen;
};

// Each benchmark makes its own. The engine is the first member, so it is constructed before the
// objects and destroyed after the lists; `texts` holds plain pointers to components that belong to
// the objects.
class BusyScreen {
public:
    BusyScreen() : engine({.headless = true}) {
        Object& canvas = Object::Make("Canvas");
        canvas.Add<Canvas>();
        for (const int size : {32, 64}) {
            // The sprite is copied so that its borders can be set before it is shared. The larger
            // one gets borders of 16 on all sides and becomes the nine-sliced one.
            Sprite sprite = *MakeSprite(Texture::Make(size, size, {}));
            if (size == 64) sprite.left = sprite.right = sprite.top = sprite.bottom = 16;
            sprites.push_back(std::make_shared<Sprite>(sprite));
        }
        for (int row = 0; row < 20; ++row) {
            Object& group = Object::Make("Row", &canvas);
            group.place.SetPosition({0, row * 50.f - 500});
            for (int i = 0; i < 20; ++i) {
                Object& object = Object::Make("Cell", &group);
                object.place.SetPosition({i * 30.f - 300, 0});
                object.place.SetSize({28, 40});
                if (i % 4 == 0) object.place.SetScale(0.9f);
                // In each row cells 0 to 14 take the plain sprite and 15 to 19 the sliced one, 300
                // and 100 in all. Cells 0, 4, 8, 12 and 16 are the scaled ones, so both kinds
                // occur scaled.
                object.Add<Image>().SetSprite(sprites[i < 15 ? 0 : 1]);
                object.Add<Recorder>();
            }
            for (int i = 0; i < 3; ++i) {
                Object& object = Object::Make("Label", &group);
                object.place.SetPosition({i * 200.f - 200, 0});
                object.place.SetSize({180, 30});
                object.Add<Text>().SetText("Level 37 of the tower");
                object.Add<Recorder>();
                texts.push_back(object.Get<Text>());
            }
        }
        // Frames both step and draw, so the recorders have seen their meshes and first-time work
        // is over when the constructor returns.
        for (int i = 0; i < 3; ++i) Frame();
    }
    void Frame() {
        engine.Step(1.0 / 60);
        engine.Draw();
    }

    Engine engine;
    std::vector<SpriteRef> sprites;
    std::vector<Text*> texts;
};

// Gathers the recorded quads into batches once, outside the timing, and then only sends them. The
// cost of walking the tree and building meshes is therefore absent, and what is left is a floor
// for DrawBusyScreen.
void BareQuads(benchmark::State& state) {
    BusyScreen screen;
    struct Batch {
        const Texture* texture;
        std::vector<Vertex> vertices;
    };
    std::vector<Batch> batches;
    for (Object* root : Scenes::Roots()) {
        for (Recorder* recorder : root->GetAllBelow<Recorder>()) {
            const Affine& toWorld = recorder->GetObject().place.ToWorld();
            // The vertices of a mesh lie one after the other for all its parts, so this pointer
            // runs on from part to part and must not be reset between them.
            const Vertex* vertex = recorder->seen.vertices.data();
            for (const Mesh::Part& part : recorder->seen.parts) {
                // Only neighbours with the same texture are joined. Looking further back for a
                // matching batch would change the order of drawing.
                if (batches.empty() || batches.back().texture != part.texture.get())
                    batches.push_back({part.texture.get(), {}});
                for (int i = 0; i < part.quads * 4; ++i, ++vertex) {
                    const Vec2 world = toWorld * vertex->position;
                    batches.back().vertices.push_back(
                        {{world.x + 320, 568 - world.y}, vertex->color, vertex->uv});
                }
            }
        }
    }
    for (auto _ : state) {
        for (const Batch& batch : batches)
            Renderer::Draw(batch.texture, Renderer::Blend::Normal, batch.vertices.data(),
                           static_cast<int>(batch.vertices.size() / 4));
        Renderer::Present();
    }
    state.counters["calls"] = static_cast<double>(batches.size());
}
BENCHMARK(BareQuads);

void DrawBusyScreen(benchmark::State& state) {
    BusyScreen screen;
    const int64_t before = Allocations();
    // No step runs in between, so the tree is the same for every draw.
    for (auto _ : state) screen.engine.Draw();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(DrawBusyScreen);

void FrameOfBusyScreen(benchmark::State& state) {
    BusyScreen screen;
    const int64_t before = Allocations();
    for (auto _ : state) screen.Frame();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(Allocations() - before), benchmark::Counter::kAvgIterations);
}
BENCHMARK(FrameOfBusyScreen);

void FrameWithSixtyChangingTexts(benchmark::State& state) {
    BusyScreen screen;
    int count = 0;
    for (auto _ : state) {
        // The running count makes every text new, so no label is ever given the text it or another
        // one had since the loop began. Building the 60 strings is included in the time.
        for (Text* text : screen.texts) text->SetText("Level " + std::to_string(++count) + " of the tower");
        screen.Frame();
    }
}
BENCHMARK(FrameWithSixtyChangingTexts);

// Masks with a shape are drawn apart and cut, each by itself.
void BusyScreenWithThirtyRoundPortraits(benchmark::State& state) {
    BusyScreen screen;
    Object& canvas = *Scenes::Find("Canvas");
    for (int i = 0; i < 30; ++i) {
        Object& mask = Object::Make("Mask", &canvas);
        // Places the masks in six columns and five rows, 90 apart. For i = 8 that is column 2 and
        // row 1, at (-45, -90).
        mask.place.SetPosition({i % 6 * 90.f - 225, i / 6 * 90.f - 180});
        mask.place.SetSize({80, 80});
        mask.Add<Image>().SetSprite(screen.sprites[0]);
        mask.Add<Mask>();
        Object& portrait = Object::Make("Portrait", &mask);
        // Larger than its mask of 80 by 80, so there is an edge to cut off on all sides.
        portrait.place.SetSize({90, 90});
        portrait.Add<Image>().SetSprite(screen.sprites[0]);
    }
    // The new objects have their first frame here, outside the timing.
    screen.Frame();
    for (auto _ : state) screen.Frame();
}
BENCHMARK(BusyScreenWithThirtyRoundPortraits);

}  // namespace
