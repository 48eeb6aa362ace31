/*
 * Shows web pages inside a dialog. Addresses set before the fade-in has ended are only stored;
 * Open then loads them, and later ones load at once. From Open until closing or destruction, the
 * game is told to play on without focus, and each way out has to take that back. The news dialog
 * builds its signed links on top of this.
 */
#include "framework/dialog/WebDialogs.h"

#include "engine/base/Format.h"
#include "engine/graphics/Text.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/Deployment.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/SdkInfo.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/Md5.h"
#include "framework/widget/ButtonExtension.h"

namespace game {

// The view is added at the first call, and later calls get the same one.
engine::WebView& DialogWebview::Webview() { return _webViewGo->GetOrAdd<engine::WebView>(); }

void DialogWebview::Init() {
    DialogBehaviour::Init();
    if (_isFullScreen && _rootRect) {
        CommonFunc::ApplySafeArea(_rootRect->place);
        // Comes after the safe area, whose lower left corner is kept while the upper right one
        // goes to the full extent.
        _rootRect->place.SetAnchors(_rootRect->place.AnchorMin(), {1, 1});
    }
    if (_btnClose) BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel, [this] { Close(); });
    if (_btnBack) {
        _btnBack->GetObject().SetActive(false);
        BindDelayedTap(*_btnBack, UiSound::Play_ui_cancel, [this] {
            Webview().GoBack();
            RefreshBackButton();
        });
    }
    if (_btnRefresh) {
        BindDelayedTap(*_btnRefresh, [this] { Webview().Reload(); });
    }
}

void DialogWebview::SetUrl(std::string address, std::string publicAddress) {
    const auto whole = [](const std::string& link) {
        // A path such as "/help" gets the content server in front; complete links and empty ones
        // stay as they are.
        return (link.starts_with('/') ? Deployment::Get("servers.content") : "") + link;
    };
    _url = whole(address);
    publicUrl_ = whole(publicAddress);
    if (isInit_) Open();
}

void DialogWebview::SetTitle(std::string_view titleId) {
    if (_title) _title->SetTextId(titleId);
}

void DialogWebview::FadeIn(Action onComplete) {
    // The page opens once the fade has ended, and before the caller's own completion runs.
    DialogBehaviour::FadeIn([this, onComplete = std::move(onComplete)] {
        Open();
        onComplete();
    });
}

void DialogWebview::Open() {
    GameHooks::Get().PlayWithoutFocus(true);
    engine::WebView& view = Webview();
    view.SetFrame(*_webViewGo);
    view.SetBackground(engine::Color::Clear());
    if (StringExtension::HasLocalize("Language_locale")) view.SetLanguage(Localize("Language_locale"));
    if (_title) view.SetTitle(_title->Text()->GetText());
    if (!_url.empty()) view.Load(_url, publicUrl_);
    RefreshBackButton();
    view.Show();
    // From now on SetUrl loads directly, and OnDestroy knows that there is something to take back.
    isInit_ = true;
}

void DialogWebview::RefreshBackButton() {
    if (_btnBack) _btnBack->GetObject().SetActive(Webview().CanGoBack());
}

bool DialogWebview::Close() {
    Webview().Hide();
    GameHooks::Get().PlayWithoutFocus(false);
    return DialogBehaviour::Close();
}

// A change of scene destroys the dialog without calling Close.
void DialogWebview::OnDestroy() {
    // After a normal Close this merely repeats the same value. The test leaves the setting alone
    // if the page was never opened.
    if (isInit_) GameHooks::Get().PlayWithoutFocus(false);
}

void DialogWebview::OnApplicationPause(bool isPause) {
    GameHooks::Get().PlayWithoutFocus(!isPause);
    GameHooks::Get().PauseSound(isPause);
}

void DialogNews::Init() {
    DialogWebview::Init();
    SetTitle("home_text_14");
    // While the view isn't open this only stores the news addresses, so a Set(true) before that
    // replaces them without loading anything.
    Set(false);
}

void DialogNews::Set(bool eventOrNews) {
    const SdkInfo& sdk = SdkInfo::Get();
    const std::string link = sdk.PageLink(eventOrNews ? "event" : "news");
    // Without a link the former address stays.
    if (link.empty()) return;
    // For game 7 and account 42 the hash is made from "game_id_7_vobid_42".
    const std::string sign = Md5(engine::Format("game_id_{0}_vobid_{1}", sdk.GameId(), sdk.AccountId()));
    const auto linkWith = [&](const std::string& key) {
        return engine::Format(link, 0, sdk.GameId(), key, sign);
    };
    // The public address has the same signature but an empty access key.
    SetUrl(linkWith(sdk.AccessKey()), linkWith({}));
}

}  // namespace game
