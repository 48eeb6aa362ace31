/*
 * Fetches web pages, shows them as text and slides or fades them in and out. Load and GoBack
 * change the stack pages_ and hand over to Reload, whose routine Read fetches the last entry, lets
 * ShowPage fill the layout and then calls pageFinished. The objects they fill come from Build,
 * which does its work once. Slide moves page_ within frame_, while LateUpdate places frame_
 * itself, so the two don't disturb each other.
 */
#include "engine/controls/WebView.h"

#include "engine/assets/Layout.h"
#include "engine/controls/Button.h"
#include "engine/controls/HtmlToText.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/system/Http.h"
#include "engine/system/System.h"

namespace engine {

void WebView::Build() {
    if (frame_) return;
    if (!Canvas::Of(GetObject())) GetObject().Add<Canvas>().SetSorting({SortingLayer::PopupDialog, 1000});
    Object* frame = Instantiate("common/WebView", &GetObject());
    // Without its layout it shows nothing, and everything else goes on.
    if (!frame) frame = &Object::Make("WebView", &GetObject());
    frame_ = frame;
    Object* page = frame->FindChild("Page");
    page_ = page ? page : &Object::Make("Page", frame);
    // Slide uses the group without a check, so it has to be here whatever the layout brings.
    page_->GetOrAdd<CanvasGroup>();
    if (Object* browser = page_->Find("Browser"))
        if (auto* button = browser->Get<Button>()) button->onClick.Add(*this, [this] { OpenInBrowser(); });
    frame_->SetActive(false);
}

// --- Pages -----------------------------------------------------------------------------------------------

const std::string& WebView::Address() const {
    static const std::string None;
    return pages_.empty() ? None : pages_.back().address;
}

void WebView::Load(std::string address, std::string publicAddress) {
    if (publicAddress.empty()) publicAddress = address;
    // The same address again adds no entry and only reloads, so a step back leads to a different
    // address.
    if (address != Address()) pages_.push_back({std::move(address), std::move(publicAddress)});
    Reload();
}

void WebView::Reload() {
    Build();
    // Ends an unfinished fetch first, so that its late answer can't replace this page.
    reading_.Stop();
    if (!pages_.empty()) reading_ = StartRoutine(Read());
}

Routine WebView::Read() {
    constexpr int StallTime = 10;  // until then nothing is shown
    // Address() refers to a string inside pages_, which Load and GoBack change; this copy stays as
    // it is.
    const std::string address = Address();
    HttpRequest request = Http::Get(address, StallTime);
    co_await request;
    // A failed request gives an empty text, for which ShowPage shows the address instead.
    ShowPage(request.IsFailed() ? "" : HtmlToText(request.Body(), language_, title_));
    pageFinished(request.Status(), address);
}

void WebView::GoBack() {
    if (!CanGoBack()) return;
    // The page that is left is forgotten, and the one before it is fetched again.
    pages_.pop_back();
    Reload();
}

void WebView::OpenInBrowser() {
    if (!pages_.empty()) System::OpenBrowser(pages_.back().publicAddress);
}

void WebView::ShowPage(const std::string& text) {
    const auto show = [&](const char* part, const char* label, std::string content) {
        if (Object* object = frame_->Find(part)) object->SetActive(!content.empty());
        if (Object* object = frame_->Find(label)) object->Get<Text>()->SetText(std::move(content));
    };
    show("Reader", "Words", text);
    show("Elsewhere", "Address",
         text.empty() ? std::string(System::WithoutQuery(pages_.back().publicAddress)) : "");
    // 1 is the top. SetPosition rebuilds a stale layout first, so that the new text's height
    // counts.
    if (auto* scroll = frame_->GetBelow<ScrollView>()) scroll->SetPositionY(1);
}

void WebView::Evaluate(std::string, std::function<void(const ScriptResult&)> onResult) {
    if (onResult)
        After(0, [onResult = std::move(onResult)] { onResult({false, "The page can't run scripts"}); });
}

// --- Place -----------------------------------------------------------------------------------------------

bool WebView::IsShown() const { return frame_ && frame_->IsActiveSelf(); }

void WebView::Show(WebTransition transition, std::function<void()> onEnd) {
    Build();
    frame_->SetActive(true);
    Slide(true, transition, std::move(onEnd));
}

void WebView::Hide(WebTransition transition, std::function<void()> onEnd) {
    if (!IsShown()) {
        if (onEnd) onEnd();
        return;
    }
    Slide(false, transition, [this, onEnd = std::move(onEnd)] {
        // Hidden before onEnd, so that IsShown is already false in it.
        frame_->SetActive(false);
        if (onEnd) onEnd();
    });
}

void WebView::Slide(bool in, WebTransition transition, std::function<void()> onEnd) {
    using Edge = WebTransition::Edge;
    const Vec2 size = frame_->place.Size();
    const Vec2 outside = transition.edge == Edge::Top      ? Vec2{0, size.y}
                         : transition.edge == Edge::Bottom ? Vec2{0, -size.y}
                         : transition.edge == Edge::Left   ? Vec2{-size.x, 0}
                         : transition.edge == Edge::Right  ? Vec2{size.x, 0}
                                                           : Vec2{};
    auto& group = *page_->Get<CanvasGroup>();
    sliding_.Kill();
    // Starts from full alpha unless it fades in, which also undoes the 0 that an earlier fade out
    // left.
    group.SetAlpha(in && transition.fade ? 0 : 1);
    // In a frame 600 wide, Edge::Right starts the page at {600, 0} and moves it to {0, 0}; on the
    // way out it goes from {0, 0} to {600, 0}.
    page_->place.SetPosition(in ? outside : Vec2{});
    // There is nothing to animate, so onEnd is called before this method returns.
    if (!transition.fade && transition.edge == Edge::None) {
        if (onEnd) onEnd();
        return;
    }
    Sequence sequence(*this);
    sequence.Insert(0, Tweens::Move(*page_, in ? Vec2{} : outside, transition.seconds));
    if (transition.fade) {
        sequence.Insert(
            0, Tweens::To(
                   group, [&group] { return group.Alpha(); },
                   [&group](float alpha) { group.SetAlpha(alpha); }, in ? 1 : 0, transition.seconds));
    }
    if (onEnd) sequence.OnComplete(std::move(onEnd));
    sliding_ = sequence;
}

void WebView::SetFrame(Rect pixels) {
    pixels_ = pixels;
    reference_ = nullptr;
}

void WebView::SetFrame(Object& reference) {
    pixels_.reset();
    reference_ = &reference;
}

void WebView::LateUpdate() {
    if (!IsShown()) return;
    Vec2 low, high;
    if (pixels_) {
        const Canvas* canvas = Canvas::RootOf(GetObject());
        low = canvas->ScreenToWorld(pixels_->Min());
        high = canvas->ScreenToWorld(pixels_->Max());
    } else if (reference_) {
        Vec2 corners[4];
        reference_->place.WorldCorners(corners);
        low = corners[0];
        high = corners[2];
    } else {
        return;
    }
    const Place& around = GetObject().place;
    // Measured in the units of this object, because frame_ is its child.
    const Vec2 size = around.WorldToLocal(high) - around.WorldToLocal(low);
    Place& place = frame_->place;
    const Vec2 center = (low + high) / 2;
    if (place.Size() == size && place.WorldPosition() == center) return;
    // With both anchors in one point the size doesn't depend on the parent, and with the pivot in
    // the middle the position is that of the center.
    place.SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    place.SetPivot({0.5f, 0.5f});
    place.SetSize(size);
    place.SetWorldPosition(center);
}

void WebView::SetBackground(Color color) {
    Build();
    if (auto* image = page_->Get<Image>()) image->SetColor(color);
}

}  // namespace engine
