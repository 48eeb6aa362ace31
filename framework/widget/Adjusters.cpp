/*
 * Fits objects to the screen, to their content or to another image. The panel is adjusted once on
 * waking and the safe area again after each change of resolution, while the two layout limits are
 * worked out whenever they are asked for. The image components and the full-screen cover do their
 * work in the update calls.
 */
#include "framework/widget/Adjusters.h"

#include <algorithm>

#include "engine/controls/ScrollView.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Text.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Constants.h"
#include "framework/util/GameEvent.h"

namespace game {

using engine::Vec2;

void PanelStretchAdjust::Awake() {
    const engine::Canvas* canvas = engine::Canvas::RootOf(GetObject());
    if (!_isEnabled || !canvas) return;
    const Vec2 screen = canvas->PixelSize();
    const float reference = Constants::REF_SIZE.x / Constants::REF_SIZE.y, aspect = screen.x / screen.y;
    if (aspect <= reference) return;
    engine::Place& place = GetObject().place;
    // `reference / aspect * width` is the width to keep. With a reference of 2, an aspect of 2.5
    // and a width of 1000, that is 800, so each side gives up 100.
    const float width = canvas->GetObject().place.Size().x, inset = (width - reference / aspect * width) / 2;
    place.SetOffsets({inset, place.OffsetMin().y}, {-inset, place.OffsetMax().y});
}

void SafeArea::Awake() {
    engine::Place& place = GetObject().place;
    // The original anchors are captured by value, so every fit starts from them and not from the
    // result of the last one.
    const auto fit = [&place, min = place.AnchorMin(), max = place.AnchorMax()] {
        place.SetAnchors(min, max);
        CommonFunc::ApplySafeArea(place);
    };
    fit();
    GameEvent::OnEvent(*this, [fit](GameEventType type, int64_t, const GameEventObject&) {
        if (type == GameEventType::ScreenResolutionChanged) fit();
    });
}

void WholeScreen::Cover() {
    const engine::Canvas* canvas = engine::Canvas::RootOf(GetObject());
    if (!canvas) return;
    engine::Place& place = GetObject().place;
    place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    place.SetPivot({0.5f, 0.5f});
    // From pixels to canvas units: 2000 pixels at 2 per unit are 1000.
    place.SetSize(canvas->PixelSize() / canvas->PixelsPerUnit());
    place.SetWorldPosition(canvas->GetObject().place.WorldPosition());
}

float LayoutMaxWidth_TextOnly::GetPreferredWidth(std::string_view text) const {
    const auto* element = Get<engine::Text>();
    return element ? element->WidthOf(text) : 0;
}

float LayoutMaxWidth_TextOnly::PreferredSize(int axis) const {
    const auto* element = Get<engine::Text>();
    if (axis != 0 || !element) return -1;
    const float most = static_cast<float>(maxWidth.Get());
    // With a maxWidth of 300, a text 420 wide gives 300 and one 200 wide gives -1.
    return GetPreferredWidth(element->GetText()) > most ? most : -1;
}

float LayoutMaxHeight::PreferredSize(int axis) const {
    const auto* view = Get<engine::ScrollView>();
    if (axis != 1 || !view || !view->Content()) return -1;
    return std::min(view->Content()->place.Size().y, maxHeight.Get());
}

void ImageAmountFollow::LateUpdate() {
    if (auto* self = Get<engine::Image>(); self && target) self->SetFill(target->Fill());
}

void ImageScaleDowner::Update() {
    auto* image = Get<engine::Image>();
    // Sizing happens only when the sprite changes. A missing sprite is remembered too, so the same
    // one is sized again when it returns.
    if (!image || image->GetSprite() == cacheSprite_) return;
    cacheSprite_ = image->GetSprite();
    if (!cacheSprite_) return;
    image->SetNativeSize();
    const Vec2 size = GetObject().place.Size();
    // Each axis is limited by itself: within 100 by 100, a sprite of 200 by 50 becomes 100 by 50.
    GetObject().place.SetSize({std::min(size.x, cacheSize_.x), std::min(size.y, cacheSize_.y)});
}

}  // namespace game
