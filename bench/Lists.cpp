/*
 * Measures two kinds of layout work in a headless engine: a recycling list that scrolls by a fixed
 * step each frame, and vertical groups whose sizes follow their children. The screens come from
 * layout text and are stepped once before timing, so building them isn't counted. Source feeds the
 * list and counts the cells it fills, which shows how much recycling work an iteration causes. The
 * arguments set the number of rows in one benchmark and switch the text change on or off in the
 * other.
 */
#include <benchmark/benchmark.h>

#include "engine/Engine.h"
#include "engine/assets/Layout.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Text.h"

using namespace engine;

// Scrolling costs as much as the rows in view, however many there are.
namespace {

// Hands the list its cells: TakeCell supplies one for the template `row`, and only its text is set
// here. `row` must be set before the list asks for a cell, since it is dereferenced unchecked.
struct Source : ListSource {
    int GetNumberOfCells(RecyclingList&) override { return count; }
    float GetCellViewSize(RecyclingList&, int) override { return 80; }
    ListCell* GetCellView(RecyclingList& list, int index, int) override {
        ListCell* cell = list.TakeCell(*row);
        ++filled;
        cell->GetObject().GetBelow<Text>()->SetText(std::to_string(index));
        return cell;
    }
    int count = 0, filled = 0;
    ListCell* row = nullptr;
};

void ScrollingRows(benchmark::State& state) {
    Engine engine({.headless = true});
    Object& screen = *Layout::Parse(
                          "<Canvas><RecyclingList anchor='stretch' horizontal='false'/>"
                          "<ListCell name='Row' anchor='stretch top' size='0 80' active='false'>"
                          "<Image anchor='stretch'/><Text anchor='stretch'/></ListCell></Canvas>",
                          "bench")
                          ->Instantiate();
    RecyclingList& list = *screen.GetBelow<RecyclingList>();
    Source source;
    source.count = static_cast<int>(state.range(0));
    // Looked up before the list has a source, while the inactive template is the only ListCell on
    // the screen.
    source.row = screen.GetBelow<ListCell>();
    list.SetSource(&source);
    engine.Step(1.0 / 60);
    // Read after a frame has run with the source in place, and only once, as the number of rows
    // doesn't change.
    const float end = list.ContentSize() - list.VisibleSize();
    float at = 0, step = 30;
    for (auto _ : state) {
        at += step;
        // Turns round at both ends. With end 1000, a move from 990 to 1020 is too far: the old
        // step of 30 is taken off twice, giving 960, and the step becomes -30.
        if (at < 0 || at > end) at -= 2 * std::exchange(step, -step);
        list.SetScrollPosition(at);
        engine.Step(1.0 / 60);
    }
    state.counters["filled"] = benchmark::Counter(source.filled, benchmark::Counter::kAvgIterations);
    // The source is destroyed before the engine, being declared later, so the list must let go of
    // it first.
    list.SetSource(nullptr);
}
BENCHMARK(ScrollingRows)->Arg(30)->Arg(10000);

// A clock ticks on a screen of 40 groups with 400 children; with 0 nothing changes.
void ArrangingGroups(benchmark::State& state) {
    Engine engine({.headless = true});
    std::string xml = "<Canvas>";
    for (int i = 0; i < 40; ++i) {
        xml += "<VerticalGroup component='SizeFitter' fitHeight='true' size='100 0' childWidth='fill'>";
        for (int j = 0; j < 8; ++j) xml += "<Image size='10 10'/>";
        xml += "<Text text='Level 12'/><Image size='10 10'/></VerticalGroup>";
    }
    Object& screen = *Layout::Parse(xml + "</Canvas>", "bench")->Instantiate();
    Text& clock = *screen.GetBelow<Text>();
    engine.Step(1.0 / 60);
    int seconds = 0;
    for (auto _ : state) {
        // The two texts alternate, so each call brings a text that differs from the one shown.
        if (state.range(0)) clock.SetText(++seconds % 2 ? "10:01" : "10:02");
        engine.Step(1.0 / 60);
    }
}
BENCHMARK(ArrangingGroups)->Arg(0)->Arg(1);

}  // namespace
