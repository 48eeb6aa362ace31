/*
 * Puts web views over the game and gives each a number by which callers reach it later. The Create
 * overloads differ in how they place the view and end in Open, which builds, places, loads and
 * registers it. The later calls look the number up through Find and do nothing when it has no
 * entry. An entry leaves the map through the view's closing signal, not through the method that
 * asked for the close.
 */
#include "framework/dialog/WebPaneController.h"

#include "engine/system/System.h"

namespace game {

using engine::Object;
using engine::WebTransition;
using engine::WebView;
using Handle = WebPaneController::Handle;

template <class SetFrame>
Handle WebPaneController::Open(const std::string& address, SetFrame setFrame, WebTransition transition,
                               OnLoaded onLoaded) {
    // The shared parent is made on first use and outlives the scenes, and the views under it do so
    // with it.
    if (!webViewParentGo) {
        webViewParentGo = Object::Make("WebViewGo");
        webViewParentGo->SurviveScenes();
    }
    auto& view = Object::Make(address, webViewParentGo.Get()).Add<WebView>();
    setFrame(view);
    view.Load(address);
    view.Show(transition);
    if (onLoaded) view.pageFinished.Add(std::move(onLoaded));
    // Numbers count up from 0, so 0 is a valid handle. The number of a closed page is not given
    // out again before the 32-bit counter wraps.
    const Handle handle = handleID++;
    webViewDict[handle] = view;
    view.closing.Add([this, handle] { webViewDict.erase(handle); });
    return handle;
}

Handle WebPaneController::Create(const std::string& address, WebTransition transition, OnLoaded onLoaded) {
    const engine::Vec2 screen = engine::System::ScreenSize();
    return Create(address, engine::Rect{0, 0, screen.x, screen.y}, transition, std::move(onLoaded));
}
Handle WebPaneController::Create(const std::string& address, engine::Rect frame, WebTransition transition,
                                 OnLoaded onLoaded) {
    return Open(
        address, [&](WebView& view) { view.SetFrame(frame); }, transition, std::move(onLoaded));
}
Handle WebPaneController::Create(const std::string& address, Object& reference, WebTransition transition,
                                 OnLoaded onLoaded) {
    return Open(
        address, [&](WebView& view) { view.SetFrame(reference); }, transition, std::move(onLoaded));
}

WebView* WebPaneController::Find(Handle handle) {
    const auto found = webViewDict.find(handle);
    return found == webViewDict.end() ? nullptr : found->second.Get();
}

void WebPaneController::SetReceiveMessageCallback(Handle handle,
                                                  std::function<void(const std::string&)> callback) {
    if (WebView* view = Find(handle)) {
        // Replaces the earlier receiver, so that a message goes to one callback.
        view->messageReceived.Clear();
        view->messageReceived.Add(std::move(callback));
    }
}
void WebPaneController::AddJavaScript(Handle handle, const std::string& script, OnResult onResult) {
    EvaluateJavaScript(handle, script, std::move(onResult));
}
void WebPaneController::EvaluateJavaScript(Handle handle, const std::string& script, OnResult onResult) {
    if (WebView* view = Find(handle)) view->Evaluate(script, std::move(onResult));
}
void WebPaneController::Restart(Handle handle) {
    if (WebView* view = Find(handle)) view->Reload();
}
void WebPaneController::Close(Handle handle) {
    // Leaves the map alone; the closing handler from Open removes the entry.
    if (WebView* view = Find(handle)) view->GetObject().Destroy();
}

}  // namespace game
