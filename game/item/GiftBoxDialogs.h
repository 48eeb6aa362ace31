#pragma once

#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"
#include "framework/widget/LocalizeText.h"
#include "game/item/PresentBoxContent.h"

namespace game::item {

// The contents and the text of a mail.
class RecieveItemView : public engine::Component {
public:
    void SetupPresentItemView(const PresentBoxContent& content);

private:
    engine::Field<engine::Image> _icon{this, "_icon"};
    engine::Field<engine::Text> _titleText{this, "_titleText"}, _numText{this, "_numText"},
        _message{this, "_message"};
};

// A mail in detail. If its contents don't fit into the player's stores, the dialog shows how much would be
// lost.
class DialogGiftBoxDetail : public DialogBehaviour {
public:
    // `onReceive` runs when the player takes the mail, and the dialog has closed. Without it, the mail can
    // only be read.
    void Set(const PresentBoxContent& content, Action onReceive);
    void SetAlert(std::string_view alert);  // shows why a mail couldn't be taken, instead of a mail
    void Init() override;

private:
    bool ShowOverflow(const PresentBoxContent& content);

    engine::Field<LocalizeText> _titleText{this, "_titleText"};
    engine::Field<engine::Text> _recivedDate{this, "_recivedDate"}, _alertText{this, "_alertText"};
    engine::Field<engine::Button> _cancelButton{this, "_cancelButton"},
        _receiveButton{this, "_receiveButton"}, _okButton{this, "_okButton"};
    engine::Field<engine::Object> _contentObject{this, "_contentObject"},
        _contentParent{this, "_contentParent"}, _overflowContent{this, "_overflowContent"};
    engine::Field<RecieveItemView> _contentFirst{this, "_contentFirst"};
    engine::Fields<engine::Object> _overflows{this, "_overflow"};
    Action _receiveAction;
};

// Shows what the player has got from a mail.
class DialogGiftBoxRecieve : public ClosableDialog {
public:
    DialogGiftBoxRecieve() : ClosableDialog("_closeButton", UiSound::Play_ui_cancel, BindTap) {}
    void Set(const PresentBoxContent& content) { _content->SetupPresentItemView(content); }

private:
    engine::Field<RecieveItemView> _content{this, "_content"};
};

}  // namespace game::item
