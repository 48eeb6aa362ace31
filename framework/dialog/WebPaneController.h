#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <string>

#include "engine/controls/WebView.h"
#include "framework/util/Singleton.h"

namespace game {

// Pages of the web that lie over the game, known by numbers. They outlive the scene that opened them. Calls
// for a page that is closed do nothing.
class WebPaneController : public Singleton<WebPaneController> {
public:
    using Handle = uint32_t;
    using OnLoaded = std::function<void(int status, const std::string& address)>;

    // Over the whole screen, a part of it (in pixels, from the lower left), or another object.
    Handle Create(const std::string& address, engine::WebTransition transition, OnLoaded onLoaded = {});
    Handle Create(const std::string& address, engine::Rect frame, engine::WebTransition transition,
                  OnLoaded onLoaded = {});
    Handle Create(const std::string& address, engine::Object& reference, engine::WebTransition transition,
                  OnLoaded onLoaded = {});

    void SetReceiveMessageCallback(Handle handle, std::function<void(const std::string& message)> callback);
    // Both do the same as engine::WebView::Evaluate.
    using OnResult = std::function<void(const engine::WebView::ScriptResult&)>;
    void AddJavaScript(Handle handle, const std::string& script, OnResult onResult);
    void EvaluateJavaScript(Handle handle, const std::string& script, OnResult onResult);
    void Restart(Handle handle);
    void Close(Handle handle);

private:
    friend class Singleton<WebPaneController>;

    template <class SetFrame>
    Handle Open(const std::string& address, SetFrame setFrame, engine::WebTransition transition,
                OnLoaded onLoaded);
    engine::WebView* Find(Handle handle);

    engine::Ref<engine::Object> webViewParentGo;
    std::map<Handle, engine::Ref<engine::WebView>> webViewDict;
    Handle handleID = 0;
};

}  // namespace game
