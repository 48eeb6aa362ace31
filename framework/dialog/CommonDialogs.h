#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/widget/LocalizeText.h"

// The dialogs that every screen uses, besides the message box in MessageBox.h.
namespace game {

// A message with an OK button and a separate way to close it.
class DialogOkClose : public DialogBehaviour {
public:
    // An empty title hides its object; an empty label is the usual one. All are text ids.
    void Set(std::string_view titleId, std::string_view contentId, Action onOk, Action onClose,
             std::string_view okText = {});
    void OkText(std::string_view textId) { _okText->SetTextId(textId); }
    engine::Text* Content() const { return _content->Text(); }
    void UpdateContent(std::string_view contentId) { _content->SetTextId(contentId); }

    void Init() override;
    bool Close() override;  // the back key: the close action runs at once

private:
    void Finish(Action action);

    engine::Field<engine::Object> _titleGo{this, "_titleGo"};
    engine::Field<LocalizeText> _title{this, "_title"}, _content{this, "_content"}, _okText{this, "_okText"};
    engine::Field<engine::Button> _okButton{this, "_okButton"}, _noButton{this, "_noButton"};
    Action _okAction, _closeAction;
};

// A message in plain texts, not text ids.
class DialogSimple : public ClosableDialog {
public:
    DialogSimple() : ClosableDialog("_okButton", UiSound::Play_ui_select_a, BindTap) {}
    void Set(std::string_view title, std::string_view content);

private:
    engine::Field<engine::Text> _title{this, "_title"}, _content{this, "_content"};
};

// A balloon beside something in the home screen's header or footer. A tap anywhere closes it, and still
// presses a button there.
class DialogHeaderPopup : public DialogBehaviour, public engine::PointerHandler {
public:
    // With its upper left or upper right corner at the anchor, which lies on any canvas.
    static void TellAt(const engine::Object& anchor, std::string_view content, bool isLeftAnchor,
                       bool isTextCenter = false);

    void Set(engine::Vec2 position, std::string_view content, bool isLeftAnchor, bool isTextCenter);
    void Init() override;
    void OnPointerClick(const engine::PointerEvent& event) override;

private:
    engine::Field<engine::Object> _rect{this, "_rect"};
    engine::Field<engine::Text> _content{this, "_content"};
    engine::Field<engine::Object> _okButton{this, "_okButton", engine::Optional};
};

// The waiting sign. It stays until the code that opened it closes it by its id.
class DialogLoading : public DialogBehaviour {
public:
    engine::Field<engine::Text> LoadingText{this, "LoadingText"};  // such as the progress of a download

    void SetDarkBg() { _darkBg->SetActive(true); }
    void SetIsVisibleBg(bool isVisible);
    void SetLoadingIcon(bool isVisible) { _loadingIcon->SetActive(isVisible); }

    void FadeIn(Action onComplete) override { onComplete(); }
    void FadeOut(Action onComplete) override { onComplete(); }
    bool Close() override { return false; }
    void Start() override;

private:
    engine::Field<engine::Object> _loadingIcon{this, "_loadingIcon"}, _darkBg{this, "_darkBg"};
};

// A long text in a view that scrolls.
class DialogTextview : public DialogBehaviour {
public:
    void SetTitle(std::string_view titleId);
    void SetText(std::string_view text);
    void Init() override;

private:
    engine::Field<LocalizeText> _title{this, "_title", engine::Optional};
    engine::Field<engine::Button> _btnClose{this, "_btnClose", engine::Optional};
    engine::Field<engine::ScrollView> _scrollRect{this, "_scrollRect"};
    engine::Field<engine::Object> _textGo{this, "_textGo"};
};

}  // namespace game
