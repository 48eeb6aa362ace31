/*
 * Puts a mail's contents into the gift box dialogs. Init binds the buttons; Set then chooses which
 * of them show, by whether a callback came with the mail, and keeps that callback for the receive
 * button. SetAlert uses the same dialog for a plain message.
 */
#include "game/item/GiftBoxDialogs.h"

#include <algorithm>

#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/item/StoreOverflows.h"
#include "game/reward/BaseRewardIconView.h"
#include "game/reward/RewardDialogs.h"

namespace game::item {

void RecieveItemView::SetupPresentItemView(const PresentBoxContent& content) {
    const engine::SpriteRef icon = content.Icon();
    _icon->SetSprite(icon);
    // Without a sprite the whole image object is hidden, not just left blank.
    _icon->GetObject().SetActive(icon != nullptr);
    _titleText->SetText(content.Name());
    _numText->SetText(content.NumText());
    _message->SetText(content.Description());
}

// --- A mail in detail ------------------------------------------------------------------------------------

void DialogGiftBoxDetail::Init() {
    DialogBehaviour::Init();
    BindTap(*_cancelButton, UiSound::Play_ui_cancel, [this] { Close(); });
    BindTap(*_okButton, [this] { Close(); });
    BindTap(*_receiveButton, [this] {
        // Only this button fills OnCloseAction, so cancel and OK close the dialog without taking
        // the mail. It has to be set before Close.
        OnCloseAction = _receiveAction;
        Close();
    });
}

void DialogGiftBoxDetail::Set(const PresentBoxContent& content, Action onReceive) {
    // Must be tested before the move below, since a moved-from callback no longer tells whether
    // there was one.
    const bool canBeTaken = onReceive != nullptr;
    _receiveAction = std::move(onReceive);
    _alertText->GetObject().SetActive(false);
    _okButton->GetObject().SetActive(!canBeTaken);
    _cancelButton->GetObject().SetActive(canBeTaken);
    _receiveButton->GetObject().SetActive(canBeTaken);

    // A mail that can only be read skips ShowOverflow, so it keeps the ordinary title and date
    // colour.
    const bool isTooMuch = canBeTaken && ShowOverflow(content);
    _overflowContent->SetActive(isTooMuch);
    _titleText->SetTextId(isTooMuch ? "PresentBox_text_32" : "PresentBox_text_34");
    _recivedDate->SetText(content.DateText());
    _recivedDate->SetColor(isTooMuch ? engine::Color::Bytes(0xF6, 0x10, 0x6B)
                                     : engine::Color::Bytes(0xFF, 0xFF, 0));
    _contentFirst->SetupPresentItemView(content);
    _contentParent->SetActive(content.IsPack());
    if (!content.IsPack()) return;
    for (const Msg::PackObjData& thing : content.PackObjDatas())
        AchievementReward::Create(thing, _contentParent.Get(), PackObjHelper::IconType::XLarge);
}

bool DialogGiftBoxDetail::ShowOverflow(const PresentBoxContent& content) {
    // The layout has a fixed number of slots: with 3 slots and 5 overflows, only the first 3 get
    // an icon.
    const std::vector<Msg::PackObjData> overflows = StoreOverflows(content.PackObjDatas());
    for (int i = 0; i < std::min(_overflows.Count(), static_cast<int>(overflows.size())); ++i)
        DialogRecieveRewards::SetupOverflowIcon(*_overflows[i], overflows[static_cast<size_t>(i)]);
    return content.AnyOverflow();
}

void DialogGiftBoxDetail::SetAlert(std::string_view alert) {
    // _okButton isn't touched here, unlike the cancel and receive buttons.
    _contentObject->SetActive(false);
    _overflowContent->SetActive(false);
    _recivedDate->GetObject().SetActive(false);
    _cancelButton->GetObject().SetActive(false);
    _receiveButton->GetObject().SetActive(false);
    _alertText->SetText(std::string(alert));
}

}  // namespace game::item
