/*
 * Lists the mails with presents and takes them, singly or all together. Setup binds the rows and
 * buttons, then ChangeList chooses between the box and the history and refreshes. OnRefresh
 * rebuilds _presentBoxContentList from the player's mails, and the rows are filled from it by
 * index. A tap on a row goes through OnSelectEvent to the details or to RecieveMail, which checks
 * for room before a routine sends the request.
 */
#include "game/item/PresentBox.h"

#include <algorithm>

#include "data/playerdata/RewardComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/scene/OpenShop.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/item/GiftBoxDialogs.h"
#include "game/town/BuildingUtility.h"

namespace game::item {
namespace {

using Mail = std::shared_ptr<MailDataShadow>;

// The mails in the box, those with the greatest key first.
template <class Key>
std::vector<Mail> MailsBy(bool areTaken, Key key) {
    std::vector<Mail> mails;
    for (const Mail& mail : PlayerManager::Player()->RewardAttr->MailList.AllData())
        if (MailDataExtensions::IsInBox(*mail) && MailDataExtensions::IsTaken(*mail) == areTaken)
            mails.push_back(mail);
    // The sort is stable, so mails with equal keys keep the order of the player's list.
    std::ranges::stable_sort(mails, std::greater(), key);
    return mails;
}

bool IsLackOfRoom(Msg::ResultCode code) {
    // These codes share one text for the player, whichever limit was hit.
    switch (code) {
        case Msg::ResourceIsFull:
        case Msg::StaminaIsFull:
        case Msg::CharaIsFull:
        case Msg::EquipmentIsFull:
        case Msg::CharaCapacityIsNotEnough:
        case Msg::EquipmentCapacityIsNotEnough:
            return true;
        default:
            return false;
    }
}
bool IsTooLate(Msg::ResultCode code) { return code == Msg::MailIsExpired || code == Msg::MailIsAlreadyTaken; }

void LeaveBox() { TransitionManager::Instance()->ChangeScene(TransitionManager::BUILDING_SCENE, 0.2f); }

}  // namespace

// --- A mail ----------------------------------------------------------------------------------------------

void PresentItemView::Awake() {
    // Bound once for the life of the row. The handler reads the members at the tap, so a reused
    // row reports the mail it was last set up with.
    _btnSelect->SetBtnEvent(
        [this](engine::Button&) {
            if (_selectAction) _selectAction(presentBoxContent);
        },
        UiSound::Play_ui_select_a);
}

void PresentItemView::SetupPresentItemView(const PresentBoxContent& content, SelectAction selectAction) {
    _present->SetActive(content.Mail != nullptr);
    // The blank row at the end of the list has no mail. It is hidden, and its other fields are
    // left as they were.
    if (!content.Mail) return;
    presentBoxContent = content;
    _selectAction = std::move(selectAction);
    const engine::SpriteRef icon = content.Icon();
    _icon->SetSprite(icon);
    // Rows are reused, so without an icon the image is switched off and the name and number are
    // emptied; otherwise those of an earlier mail would remain.
    _icon->GetObject().SetActive(icon != nullptr);
    _itemName->SetText(icon ? content.Name() : "");
    _numText->SetText(icon ? content.NumText() : "");
    _itemDescription->SetText(content.Description());
    _expiredTimeText->SetText(content.DateText());
}

void PresentIcon::Set(engine::SpriteRef sprite, int32_t count) {
    _icon->SetSprite(std::move(sprite));
    _numText->SetText(CommonFunc::GetResourceNumFormat(count));
}

// --- The lists -------------------------------------------------------------------------------------------

void PresentBoxTopView::Setup() {
    SetRows(*_baseCellView, [this](PresentItemView& row, int index) {
        row.SetupPresentItemView(_presentBoxContentList[index],
                                 [this](const PresentBoxContent& content) { OnSelectEvent(content); });
    });
    _buttonAllReceive->SetBtnEvent(
        [this](engine::Button& tapped) {
            // The event may come from the button's disabled form, which is told apart by its
            // address and ignored.
            if (&tapped != _buttonAllReceive->BtnDisable() && !_presentBoxContentList.empty())
                StartRoutine(OnReceiveAllMail());
        },
        UiSound::Play_ui_select_a);
    BindTap(*_buttonHistory, [this] { ChangeList(true); });
    BindTap(*_buttonBack, [this] { ChangeList(false); });
    // Comes last, because it refreshes the list and so needs the rows to be set up.
    ChangeList(false);
}

void PresentBoxTopView::ChangeList(bool isHistory) {
    // Must be set before Refresh, since OnRefresh reads it to choose the mails.
    _isHistoryList = isHistory;
    _title->SetTextId(isHistory ? "PresentBox_text_25" : "PresentBox_text_01");
    _buttonBack->GetObject().SetActive(isHistory);
    _buttonHome->GetObject().SetActive(!isHistory);
    _buttonHistory->GetObject().SetActive(!isHistory);
    _buttonAllReceive->GetObject().SetActive(!isHistory);
    Refresh();
}

void PresentBoxTopView::OnRefresh() {
    constexpr TimeSpan Remembered = TimeSpan::FromDays(60);
    // The history is ordered by the mail's last local update, the box by the time of sending, both
    // with the latest first.
    const std::vector<Mail> mails =
        _isHistoryList ? MailsBy(true, [](const Mail& mail) { return mail->LocalDataLastUpdateTime(); })
                       : MailsBy(false, [](const Mail& mail) { return mail->SendingTime; });
    _presentBoxContentList.clear();
    // The age limit applies to the history alone: a mail taken exactly 60 days ago is still
    // listed, one taken 61 days ago isn't. Mails in the box are kept whatever their age.
    for (const Mail& mail : mails)
        if (!_isHistoryList || DateTimeUtil::GetElapsedTimeSpan(mail->TakenTime) <= Remembered)
            _presentBoxContentList.push_back({mail, _isHistoryList});
    // Read before the blank row is added. Three mails make four entries, while an empty list stays
    // empty and disables the button.
    const bool isEmpty = _presentBoxContentList.empty();
    // Presents that were taken too long ago to be listed were taken all the same.
    _message->GetObject().SetActive(mails.empty());
    _message->SetTextId(_isHistoryList ? "PresentBox_text_26" : "PresentBox_text_09");
    if (!_isHistoryList) _buttonAllReceive->SetIsInteractable(!isEmpty);
    // A blank row, so that the buttons don't cover the last mail.
    if (!isEmpty) _presentBoxContentList.emplace_back();
    // Passes true at the first refresh and false from then on, also after a change between box and
    // history.
    RecycleScrollerExtension::RefreshList(*_scroller, !std::exchange(wasShown_, true));
}

// --- Taking ----------------------------------------------------------------------------------------------

void PresentBoxTopView::OnSelectEvent(const PresentBoxContent& content) {
    content.IsHistory ? ShowDetail(content) : RecieveMail(content, true);
}

void PresentBoxTopView::ShowDetail(const PresentBoxContent& content) {
    // Stays empty for a mail of the history, so the dialog is given nothing to call for taking it.
    std::function<void()> onReceive;
    // Passes false because the details have now been shown; with true, a mail with overflow would
    // lead straight back to this dialog.
    if (!content.IsHistory) onReceive = Guard([this, content] { RecieveMail(content, false); });
    DialogManager::Instance()->OpenDialog<DialogGiftBoxDetail>(
        DialogType::GiftBoxDetail, [&](auto& dialog) { dialog.Set(content, onReceive); });
}

void PresentBoxTopView::RecieveMail(const PresentBoxContent& content, bool checkOverflow) {
    // Overflow is tested before the room for characters, so such a mail shows its details and the
    // question below isn't asked.
    if (checkOverflow && content.AnyOverflow()) return ShowDetail(content);
    const int32_t charas = content.Count(Msg::PackObjType_Character);
    // With 3 characters in the mail and 3 places left the request is sent; with 2 left, the player
    // is asked first. A mail without characters skips the count, and so does a call from the
    // details.
    if (!checkOverflow || charas == 0 || BuildingUtility::GetRemainingCharaList() >= charas) {
        StartRoutine(OnRecieveMail(content));
        return;
    }
    // A yes leads to the shop. Either way no request is sent, so the mail stays in the box.
    AskYesNo("CharaFrameFul_text_08", "CharaFrameFul_text_09",
             {.yes = "CharaFrameFul_text_07", .no = "CharaFrameFul_text_10"},
             [] { OpenShop(ShopSceneParamer::Display::Resource); });
}

// Takes its own copy of the content, because the row or list entry it came from may change while
// the request is under way.
engine::Routine PresentBoxTopView::OnRecieveMail(PresentBoxContent content) {
    Msg::TakeMailAttachmentReq message;
    message.set_mail_id(content.Mail->MailId);
    const auto request = WebApiRequest<Msg::TakeMailAttachmentAns>::Request(message);
    co_await *request;
    if (request->IsLogout) co_return;
    if (!request->IsError) {
        // The list is refreshed through the dialog's callback, not right after the answer. The
        // error branches below don't refresh it.
        DialogManager::Instance()->OpenDialog<DialogGiftBoxRecieve>(
            DialogType::GiftBoxRecieve, [&](auto& dialog) { dialog.Set(content); },
            Guard([this] { Refresh(); }));
    } else if (IsLackOfRoom(request->Result) || IsTooLate(request->Result)) {
        // A mail that is expired or already taken gets its own text; the other one is for lack of
        // room.
        const char* text = IsTooLate(request->Result) ? "PresentBox_text_18" : "PresentBox_text_20";
        DialogManager::Instance()->OpenDialog<DialogGiftBoxDetail>(
            DialogType::GiftBoxDetail, [&](auto& dialog) { dialog.SetAlert(Localize(text)); });
    } else {
        // Any other error shows just the name of its code.
        ShowMessage(ResultCodeName(request->Result));
    }
}

engine::Routine PresentBoxTopView::OnReceiveAllMail() {
    Msg::TakeAllMailAttachmentReq message;
    message.set_max_take_num(static_cast<int32_t>(_presentBoxContentList.size()));
    const auto request = WebApiRequest<Msg::TakeAllMailAttachmentAns>::Request(message);
    co_await *request;
    if (request->IsLogout) co_return;
    if (!request->IsError) {
        ShowMessage("PresentBox_text_22", "PresentBox_text_31");
    } else if (IsLackOfRoom(request->Result) || IsTooLate(request->Result)) {
        ShowMessage("PresentBox_text_19",
                    IsTooLate(request->Result) ? "PresentBox_text_23" : "PresentBox_text_21");
    } else {
        ShowMessage(ResultCodeName(request->Result));
    }
    // Unlike after a single mail, the list is refreshed after errors too; only a logout leaves it
    // as it is.
    Refresh();
}

// --- The scene -------------------------------------------------------------------------------------------

void ScenePresentBox::OnStart() {
    _topView->Setup();
    BindDelayedTap(*_btnHome, [] { LeaveBox(); });
}

void ScenePresentBox::OnGameEvent(GameEventType type, int64_t, const GameEventObject&) {
    // The back key does the same as the home button. Other events are ignored.
    if (type == GameEventType::AndroidBackKey) LeaveBox();
}

}  // namespace game::item
