/*
 * Plays the person at the screen for tests: it turns object names into screen positions, hands
 * touches, keys and typed text to Input, and reads back what can be seen. Each report to Input is
 * followed by a Step, so the game meets a press and its release in different steps. `fingers_`
 * carries a finger's last position from Press and Move to Release. A tap by name first asks
 * EventSystem what lies at that point, so it fails where a real finger would miss.
 */
#include "engine/assets/Scenes.h"
#include "engine/controls/Button.h"
#include "engine/controls/EventSystem.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Mask.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Object.h"
#include "engine/system/Input.h"
#include "engine/system/System.h"
#include "tests/support/Driver.h"

using namespace engine;

namespace {

// Recurses up to the root, which alone adds the scene: "Town:Root/Panel/Button".
std::string PathOf(const Object& object) {
    return object.Parent() ? PathOf(*object.Parent()) + "/" + object.Name()
                           : object.SceneName() + ":" + object.Name();
}

// An object that exists but is inactive counts as not found, so callers need only one null check.
Object* Find(std::string_view path) {
    Object* found = Scenes::Find(path);
    return found && found->IsActive() ? found : nullptr;
}

// The canvas goes first, as what it holds needn't lie where the main camera would show it. With
// neither canvas nor camera the world position is returned unchanged.
Vec2 ToScreen(const Object& object, Vec2 world) {
    if (const Canvas* canvas = Canvas::Of(object)) return canvas->WorldToScreen(world);
    const Camera* camera = Camera::Main();
    return camera ? camera->WorldToScreen(world) : world;
}

// Takes the centre of the rectangle, not the object's origin, which may lie at an edge or outside.
Vec2 MiddleOn(const Object& object) {
    return ToScreen(object, object.place.ToWorld() * object.place.LocalRect().Center());
}

// The search begins with the object itself, so a button finds itself and a label inside it finds
// the button.
const Object* PressableAbove(const Object* object) {
    for (; object; object = object->Parent())
        if (object->Get<PointerHandler>()) return object;
    return nullptr;
}

// Drops only the tags tested for here; any other "<" stays as text. "<color=red>5</color> < 6"
// becomes "5 < 6".
std::string WithoutMarkup(const std::string& text) {
    std::string plain;
    for (size_t i = 0; i < text.size(); ++i) {
        const bool isTag = text.compare(i, 7, "<color=") == 0 || text.compare(i, 6, "<size=") == 0 ||
                           text.compare(i, 3, "<b>") == 0 || text.compare(i, 2, "</") == 0;
        // A tag that is never closed by ">" gives npos too, and is then copied like plain text.
        const size_t end = isTag ? text.find('>', i) : std::string::npos;
        if (end == std::string::npos) {
            plain += text[i];
        } else {
            // Stops on the ">" itself, since the loop's ++i steps past it.
            i = end;
        }
    }
    return plain;
}

// Whether some of it can be seen: on the screen, not faded away, not cut off by a mask.
bool IsVisible(const Text& text) {
    const Object& object = text.GetObject();
    // The text's own alpha and that of the groups around it multiply: 0.1 in a group of 0.1 gives
    // 0.01, which counts as faded away.
    if (!text.IsRunning() || text.Alpha() * CanvasGroup::AlphaOf(object) < 0.02f) return false;
    const Vec2 middle = MiddleOn(object), screen = System::ScreenSize();
    // Only the middle is tested, here and against the masks, so a text that is half cut off still
    // counts if its middle shows.
    if (!Rect{0, 0, screen.x, screen.y}.Contains(middle)) return false;
    const Vec2 world = object.place.ToWorld() * object.place.LocalRect().Center();
    // Each mask compares in its own local space, so scaled or moved parents need no special care.
    for (const Object* above = object.Parent(); above; above = above->Parent()) {
        if (above->Get<Mask>() && !above->place.LocalRect().Contains(above->place.WorldToLocal(world)))
            return false;
        // Masks further up don't cut a canvas that isn't masked. This comes after the mask test,
        // so a mask on the canvas object itself still counts.
        if (const auto* canvas = above->Get<Canvas>(); canvas && !canvas->IsMasked()) break;
    }
    return true;
}

}  // namespace

void Driver::Press(Vec2 screenPosition, int finger) {
    fingers_[finger] = screenPosition;
    Input::Report(finger, TouchPhase::Began, screenPosition);
    Step();
}

void Driver::Move(Vec2 screenPosition, int finger) {
    fingers_[finger] = screenPosition;
    Input::Report(finger, TouchPhase::Moved, screenPosition);
    Step();
}

void Driver::Release(int finger) {
    // Ends the touch where the finger was last reported, so Press must have come before.
    Input::Report(finger, TouchPhase::Ended, fingers_[finger]);
    Step();
}

void Driver::Tap(Vec2 screenPosition) {
    Press(screenPosition);
    Release();
}

testing::AssertionResult Driver::Tap(std::string_view control) {
    const Object* object = Find(control);
    if (!object) return testing::AssertionFailure() << control << " isn't there or isn't active";
    const Vec2 middle = MiddleOn(*object);
    // Looked up before anything is pressed; a tap that fails has sent no input, and callers may
    // simply try again.
    const auto under = EventSystem::Under(middle);
    const Object* wanted = PressableAbove(object);
    if (!wanted) return testing::AssertionFailure() << PathOf(*object) << " takes no taps";
    // Compares handlers, not objects: the front object may be the button's label, whose nearest
    // handler is the button. `under` must be tested for empty before front() is used.
    if (under.empty() || PressableAbove(under.front()) != wanted)
        return testing::AssertionFailure()
               << PathOf(*object) << " can't be reached at " << middle.x << ", " << middle.y << ": there is "
               << (under.empty() ? "nothing" : PathOf(*under.front()));
    Tap(middle);
    return testing::AssertionSuccess();
}

void Driver::Drag(Vec2 from, Vec2 to, double seconds) {
    Press(from);
    // At least one move, even for zero seconds. Counting from 1 makes the last move land on `to`:
    // with 4 frames the finger is at 0.25, 0.5, 0.75 and 1 of the way.
    const int frames = std::max(1, static_cast<int>(seconds / Frame));
    for (int i = 1; i <= frames; ++i)
        Move(Lerp(from, to, static_cast<float>(i) / static_cast<float>(frames)));
    Release();
}

testing::AssertionResult Driver::Drag(std::string_view name, Vec2 way, double seconds) {
    const Object* object = Find(name);
    if (!object) return testing::AssertionFailure() << name << " isn't there or isn't active";
    // `way` is an offset on the screen. Both ends are worked out before the press, so an object
    // that follows the finger doesn't shift the goal. Unlike Tap, this doesn't check what lies on
    // top.
    Drag(MiddleOn(*object), MiddleOn(*object) + way, seconds);
    return testing::AssertionSuccess();
}

void Driver::PressBack() {
    Input::ReportBack(true);
    Step();
    Input::ReportBack(false);
    Step();
}

void Driver::Type(std::string_view text) {
    Input::ReportTyping({.text = std::string(text)});
    Step();
}

void Driver::Press(Key key, bool withShift) {
    Input::ReportTyping({.key = key, .selects = withShift});
    Step();
}

std::vector<std::string> Driver::Texts() const {
    std::vector<std::string> texts;
    for (const Text* text : Scenes::FindAll<Text>())
        if (!text->GetText().empty() && IsVisible(*text)) texts.push_back(WithoutMarkup(text->GetText()));
    return texts;
}

std::vector<std::string> Driver::CutTexts() const {
    std::vector<std::string> cut;
    for (const Text* text : Scenes::FindAll<Text>()) {
        if (text->GetText().empty() || !IsVisible(*text)) continue;
        // One unit of tolerance in width, a quarter of the font size in height: at size 40, a box
        // 50 high may hold text up to 60.
        const Vec2 needs = text->DrawnSize(), has = text->GetObject().place.Size();
        // Lines have some air above and below, which may stick out.
        if (needs.x > has.x + 1 || needs.y > has.y + text->FontSize() * 0.25f)
            cut.push_back(PathOf(text->GetObject()) + ": " + text->GetText());
    }
    return cut;
}

// Looks in one text at a time and without markup, so words spread over two Text objects aren't
// found as one.
bool Driver::Shows(std::string_view part) const {
    for (const std::string& text : Texts())
        if (text.find(part) != std::string::npos) return true;
    return false;
}

std::vector<std::string> Driver::ActiveObjects() const {
    std::vector<std::string> paths;
    // The lambda gets itself as `self` in order to recurse. An inactive object ends its branch,
    // and parents come before their children.
    const auto list = [&](auto& self, const Object& object) -> void {
        if (!object.IsActive()) return;
        paths.push_back(PathOf(object));
        for (int i = 0; i < object.ChildCount(); ++i) self(self, object.Child(i));
    };
    // Starts with the children, so the roots themselves aren't listed.
    for (const Object* root : Scenes::Roots())
        for (int i = 0; i < root->ChildCount(); ++i) list(list, root->Child(i));
    return paths;
}

std::vector<Vec2> Driver::Buttons() const {
    std::vector<Vec2> places;
    if (!EventSystem::IsEnabled()) return places;
    const Vec2 screen = System::ScreenSize();
    for (const Button* button : Scenes::FindAll<Button>()) {
        const Object& object = button->GetObject();
        if (!button->IsRunning() || !button->IsInteractable() || !CanvasGroup::IsInteractable(object))
            continue;
        const Vec2 middle = MiddleOn(object);
        // The same test as in Tap: a button that is covered by something else is left out.
        const auto under = EventSystem::Under(middle);
        if (Rect{0, 0, screen.x, screen.y}.Contains(middle) && !under.empty() &&
            PressableAbove(under.front()) == &object)
            places.push_back(middle);
    }
    return places;
}

// A missing or inactive object gives -1, -1, which lies off the screen.
Vec2 Driver::MiddleOf(std::string_view object) const {
    const Object* found = Find(object);
    return found ? MiddleOn(*found) : Vec2{-1, -1};
}

Color32 Driver::ColorAtMiddleOf(std::string_view object) const {
    const Vec2 middle = MiddleOf(object);
    const auto picture = Picture();
    // Screen y and the rows of the picture count in opposite directions.
    const int row = picture->Height() - static_cast<int>(middle.y);
    return picture->Pixels().at(static_cast<size_t>(row) * picture->Width() + static_cast<int>(middle.x));
}
