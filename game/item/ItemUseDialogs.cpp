/*
 * Runs the dialogs in which the player uses an item. SetItemDataId stores the record's id, fills
 * the common fields and lets the subclass add its own through Show. A tap on the button goes to
 * the subclass's Use, which may refuse or ask first and then calls SendUse. That starts
 * UseRoutine, which sends the request, tells the caller, reports the result and closes the dialog.
 */
#include "game/item/ItemUseDialogs.h"

#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/WebApiRequest.h"
#include "data/protocol/WebApiResponseErrorHandler.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/dialog/MessageBox.h"
#include "framework/shared/DateTimeUtil.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/item/ItemStamina.h"
#include "game/reward/ItemUtility.h"

namespace game {
namespace {

constexpr int64_t Hour = 3'600'000;  // milliseconds

}  // namespace

// --- Any item --------------------------------------------------------------------------------------------

void DialogItemUse::Init() {
    ClosableDialog::Init();
    BindDelayedTap(*_btnUse, [this] {
        // The item is looked up again at the tap; without one, the tap does nothing.
        if (const GeneralItemMstData* item = Item()) Use(*item);
    });
}

const GeneralItemMstData* DialogItemUse::Item() const {
    return ItemMstDataManager::Instance()->GetGeneralItemMst(
        _itemDataId - ItemDataExtensions::GetItemBaseID(Msg::GeneralItem));
}

void DialogItemUse::SetItemDataId(int32_t itemDataId, Action onBuyFinished) {
    // The id must be stored first, since Item and ShowCount read it.
    _itemDataId = itemDataId;
    onBuyFin = std::move(onBuyFinished);
    const GeneralItemMstData* item = Item();
    // For an unknown item the fields keep what they had, and Show isn't called.
    if (!item) return;
    _name->SetTextId(item->NameId);
    _description->SetTextId(item->DescId);
    _icon->SetSprite(AssetManager::Instance()->LoadGeneralItemIcon(item->IconName));
    _rarity->SetRarity(item->Rarity);
    Show(*item);
}

void DialogItemUse::ShowCount(std::string_view format) const {
    _num->SetText(engine::Format(format, PlayerManager::Player()->ItemAttr->GetItemNum(_itemDataId)));
}

engine::Routine DialogItemUse::UseRoutine() {
    Msg::UseGeneralItemReq message;
    // The server gets the id in the tables, not the record's id in _itemDataId. Item must find
    // something here; Use runs only with an item that was found.
    message.set_item_id(Item()->Id);
    const auto request = WebApiRequest<Msg::UseGeneralItemAns>::Request(message);
    co_await *request;
    // After a logout, neither the callback nor the closing below takes place.
    if (request->IsLogout) co_return;
    if (onBuyFin) onBuyFin();
    if (request->IsError) {
        WebApiResponseErrorHandler::HandleSimpleError(request->Result);
    } else {
        // After a success, the dialog stays open until the message's callback raises this signal.
        // After an error, it is closed without waiting.
        const engine::Signal read;
        ShowMessage("Inventory_text_27", "Inventory_text_26", [read] { read.Raise(); });
        co_await read;
    }
    DialogManager::Instance()->CloseDialog(Id);
}

// --- Staminas --------------------------------------------------------------------------------------------

void DialogItemUseStamina::SetItemMstID(int32_t itemMstId) {
    SetItemDataId(ItemDataExtensions::ConvertToItemId(Msg::GeneralItem, itemMstId), {});
}

void DialogItemUseStamina::Show(const GeneralItemMstData& item) {
    ShowCount("x {0}");
    const auto stamina = ItemStamina::Of(item.EffectType);
    if (!stamina) return;
    // Shows the present value plus a full stamina, which may exceed the maximum: 30 of 100 gives
    // 130.
    _stamina->SetText(std::to_string(stamina->Current + stamina->Max));
    _staminaMax->SetText(std::to_string(stamina->Max));
    _iconStamina->SetSprite(ItemUtility::GetItemInfo(stamina->PackType, 0, true).Icon);
}

void DialogItemUseStamina::Use(const GeneralItemMstData& item) {
    const auto stamina = ItemStamina::Of(item.EffectType);
    if (!stamina) return;
    // A full stamina gets a message and no request, so the item isn't spent. Anything below full
    // is sent at once.
    if (!stamina->IsFull) return SendUse();
    ShowMessage("Inventory_text_25", "Inventory_text_24");
}

// --- Boosts ----------------------------------------------------------------------------------------------

void DialogItemUseBooster::Show(const GeneralItemMstData& item) {
    ShowCount("x{0}");
    // EffectParam1 counts hours and timestamps count milliseconds: 24 hours add 86,400,000. The
    // time is worked out when the dialog is filled and doesn't move on while it is open.
    const int64_t end = DateTimeUtil::GetNowTimestamp() + item.EffectParam1 * Hour;
    _limitTime->SetText(Localize("Dialog_date_limit") +
                        DateTimeUtil::ConvertUnixTimeToDateTime(end).Format("yyyy-MM-dd HH:mm:ss"));
}

std::optional<std::string> DialogItemUseBooster::Question(const GeneralItemMstData& item) const {
    const auto running = PlayerManager::Player()->BaseAttr->BuffList.GetData(item.EffectType);
    // Without a running booster, -1 makes the time negative, so the test below returns no
    // question. A booster with exactly 0 left still counts as active. Boosters are looked up by
    // effect type, so one with another effect doesn't matter here.
    const TimeSpan left{running ? running->EndTime - DateTimeUtil::GetNowTimestamp() : -1};
    if (!running || running->GetDeleted() || left < TimeSpan()) return {};
    const GeneralItemMstData* other = ItemMstDataManager::Instance()->GetGeneralItemMst(running->ItemId);
    // If the tables lack the running booster's item, the new item's name and description stand in
    // for it.
    if (!other) other = &item;
    return Localize("VIPSystem_text_05", Localize(other->NameId), Localize(other->DescId), left.Days(),
                    left.Hours(), left.Minutes(), left.Seconds(), Localize(item.NameId),
                    Localize(item.DescId));
}

void DialogItemUseBooster::Use(const GeneralItemMstData& item) {
    const auto question = Question(item);
    if (!question) return SendUse();
    checkIfUseDialog =
        AskYesNo("VIPSystem_text_04", *question, {.yes = "Inventory_text_19"}, Guard([this] { SendUse(); }));
    // Renews the remaining time in the open question once a second. It stops when the dialog is
    // gone or the old booster has run out; in the latter case the question stays open with its
    // last text, and a yes still sends the request. `item` is held by reference, so it must
    // outlive the timer.
    countdown_ = Every(1, [this, &item] {
        const auto now = Question(item);
        if (!checkIfUseDialog || !now) return countdown_.Stop();
        static_cast<DialogYesNoOk&>(*checkIfUseDialog).UpdateContent(*now);
    });
}

}  // namespace game
