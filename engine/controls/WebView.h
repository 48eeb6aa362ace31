#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Object.h"

namespace engine {

// How a page comes and goes.
struct WebTransition {
    enum class Edge { None, Top, Left, Bottom, Right };
    bool fade = false;
    Edge edge = Edge::None;  // of its rectangle, from which it comes in and to which it leaves
    float seconds = 0.4f;
};

// A page of the web inside the game. There is no browser in it: it shows what a simple page says
// (HtmlToText), and of every other one the address, with a button that opens it in the system's own browser.
//
// It fills its object's rectangle, unless SetFrame gives it another place; on an object outside of every
// canvas it makes a canvas of its own. It is hidden until Show.
class WebView : public Component {
public:
    // `pageFinished` follows in a later frame, unless another page replaces this one before that. If the
    // address holds a secret, `publicAddress` is what the player sees and his browser opens.
    void Load(std::string address, std::string publicAddress = {});
    void SetLanguage(std::string_view language) { language_ = language; }  // "zh-TW"; for multilingual pages
    void SetTitle(std::string_view title) { title_ = title; }  // stands over the page, which won't repeat it
    void Reload();
    const std::string& Address() const;  // of the present page; empty without one
    bool CanGoBack() const { return pages_.size() > 1; }
    void GoBack();
    void OpenInBrowser();

    void Show(WebTransition transition = {}, std::function<void()> onEnd = {});
    void Hide(WebTransition transition = {}, std::function<void()> onEnd = {});
    bool IsShown() const;

    void SetFrame(Rect pixels);        // of the screen, from the lower left
    void SetFrame(Object& reference);  // goes with another object's rectangle
    void SetBackground(Color color);

    // The result of a script in the page. Pages can't run scripts here, so `worked` is always false.
    struct ScriptResult {
        bool worked = false;
        std::string text;
    };
    void Evaluate(std::string script, std::function<void(const ScriptResult&)> onResult);

    Event<int, const std::string&> pageFinished;  // status (0 without an answer) and address
    Event<const std::string&> messageReceived;    // from the page to the game
    Event<> closing;                              // when its object is destroyed

    void Awake() override { Build(); }
    void LateUpdate() override;
    void OnDestroy() override { closing(); }

private:
    void Build();  // at first use, which may come before Awake
    Routine Read();
    void ShowPage(const std::string& text);  // empty: its address
    void Slide(bool in, WebTransition transition, std::function<void()> onEnd);

    Ref<Object> frame_, page_;  // where it is, and what slides and fades in it
    Ref<Object> reference_;
    std::optional<Rect> pixels_;
    struct Page {
        std::string address, publicAddress;
    };
    std::vector<Page> pages_;  // the present one last
    std::string language_ = "en", title_;
    RoutineRef reading_;
    Tween sliding_;
};

}  // namespace engine
