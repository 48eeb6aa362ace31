#pragma once

#include <string>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/controls/WebView.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/DialogBehaviour.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// A page of the web inside the game. Music goes on while it has the focus.
class DialogWebview : public DialogBehaviour {
public:
    // Opens a page or, before the dialog has faded in, chooses the one that will be opened then.
    // "/News/index.html" leads to the content server. For the public address, see engine::WebView::Load.
    void SetUrl(std::string address, std::string publicAddress = {});
    void SetTitle(std::string_view titleId);
    engine::WebView& Webview();

    void Init() override;
    void FadeIn(Action onComplete) override;
    bool Close() override;
    void OnApplicationPause(bool isPause) override;
    void OnDestroy() override;

private:
    void Open();
    void RefreshBackButton();  // hidden on the first page

    engine::Field<LocalizeText> _title{this, "_title", engine::Optional};
    engine::Field<engine::Button> _btnClose{this, "_btnClose", engine::Optional},
        _btnBack{this, "_btnBack", engine::Optional}, _btnRefresh{this, "_btnRefresh", engine::Optional};
    engine::Field<engine::Object> _webViewGo{this, "_webViewGo"};
    engine::Setting<bool> _isFullScreen{this, "_isFullScreen"};
    std::string _url, publicUrl_;
    bool isInit_ = false;  // the page has been opened
};

// The maker's news, or the events.
class DialogNews : public DialogWebview {
public:
    void Init() override;
    void Set(bool eventOrNews);
};

}  // namespace game
