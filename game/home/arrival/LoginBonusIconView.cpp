/*
 * Shows the reward of one day and opens its details at a tap. Both forms of SetData bring their
 * source into the same reward list and end in SetDay, which chooses the state from the day. Each
 * change of state redraws the icon from the stored data, so LoginBonusBoard can later switch it to
 * the large display or to the next day without passing the reward again. A tap chooses its dialog
 * by the number and type of the rewards.
 */
#include "game/home/arrival/LoginBonusIconView.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/objects/Need.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/StringExtension.h"
#include "framework/util/ColorExtensions.h"
#include "framework/util/GameObjectUtil.h"
#include "game/chara/CharaUtility.h"
#include "game/chara/PopupCharaDetail.h"
#include "game/home/arrival/DialogLoginBonus.h"
#include "game/reward/ItemUtility.h"
#include "game/reward/RewardDialogs.h"

namespace game {

LoginBonusIconView* LoginBonusIconView::Create(engine::Object* parent, std::string_view colorText) {
    auto* icon = GameObjectUtil::CreatePrefab<LoginBonusIconView>("Common/LoginBonus/IconReward", parent);
    if (icon) icon->_colorText = colorText;
    return icon;
}

LoginBonusIconListView* LoginBonusIconListView::Create(engine::Object* parent) {
    return GameObjectUtil::CreatePrefab<LoginBonusIconListView>("Common/LoginBonus/ListIconReward", parent);
}

engine::SpriteRef LoginBonusIconView::GetPackItemSprite(std::string_view fileName) {
    return engine::LoadSprite("AtlasUI/loginbonus/" + std::string(fileName));
}

// --- What it shows ---------------------------------------------------------------------------------------

void LoginBonusIconView::SetData(int32_t no, int32_t currentNo, const LoginBonusRewardMst& reward,
                                 std::string_view colorText) {
    // Keeps a pointer and no copy, and a tap reads it later, so the master data must outlive the
    // icon.
    _rewardMst = &reward;
    _iconFile = reward.IconFile;
    _isSpecial = reward.IsSpecial;
    // An icon can be filled more than once, so the rewards of the last call must go first.
    _rewardList.clear();
    for (const auto& item : reward.ItemList)
        _rewardList.push_back({item.ItemType, item.ItemId, item.ItemValue});
    SetDay(no, currentNo, colorText);
}

void LoginBonusIconView::SetData(int32_t no, int32_t currentNo, const Msg::PackObjData& reward,
                                 std::string_view colorText) {
    // This source has no master entry. Clearing the pointer keeps a tap from showing the entry of
    // an earlier call.
    _rewardMst = nullptr;
    _iconFile.clear();
    _isSpecial = false;
    _rewardList = {{reward.type(), reward.id(), reward.num()}};
    SetDay(no, currentNo, colorText);
}

void LoginBonusIconView::SetDay(int32_t no, int32_t currentNo, std::string_view colorText) {
    _no = no;
    _isReceived = no == currentNo;
    _colorText = colorText;
    // The first reward stands for the whole list. An empty list gives a default object, so nothing
    // remains from an earlier call.
    _reward = _rewardList.empty() ? PackObj() : _rewardList.front();
    // Comes last, because it redraws from the fields set above. With currentNo 3, day 2 is End,
    // day 3 is Get and day 4 is Future.
    UpdateState(no < currentNo ? State::End : no == currentNo ? State::Get : State::Future);
}

void LoginBonusIconView::UpdateState(State state) {
    _state = state;
    Refresh();
}

void LoginBonusIconView::Refresh() {
    iconType = IconType::XLarge;
    _dayNo->SetText(Localize("LoginBonus_text_09", _no));
    _specialFrame->SetActive(_isSpecial);
    // Hidden first; ShowAttribute turns it on again if the reward has an attribute.
    _itemAttribute->SetActive(false);
    ShowReward();
    ShowState();
}

void LoginBonusIconView::ShowReward() {
    const bool isSingle = _rewardList.size() == 1;
    // Without a picture of its own, the day is drawn by the base class like an ordinary reward. A
    // picture of its own stands for the whole pack, so the name stays blank.
    if (_iconFile.empty()) {
        BaseRewardIconView::Refresh();
        _rewardName->SetTextId(ItemUtility::GetItemInfo(_reward.Type, _reward.Id, true).NameId);
        if (isSingle) ShowAttribute();
    } else {
        _rewardIcon->SetSprite(GetPackItemSprite(_iconFile));
        _rewardName->Text()->SetText("");
    }
    // Number and rarity would describe just the first reward, so they are hidden for a pack or a
    // special picture. The rarity is not switched on here, since that is left to the base class.
    const bool tellsMore = _iconFile.empty() && isSingle;
    _itemNum->GetObject().SetActive(tellsMore);
    if (_rarity && !tellsMore) _rarity->GetObject().SetActive(false);
}

void LoginBonusIconView::ShowAttribute() {
    // -1 means no attribute, while 0 counts as a real one. Other types of reward and unknown ids
    // keep the -1.
    int32_t attribute = -1;
    if (_reward.Type == Msg::PackObjType_Character) {
        if (const auto* chara = CharaMstDataManager::Instance()->GetMstById(_reward.Id))
            attribute = chara->Attribute;
    } else if (_reward.Type == Msg::PackObjType_Equipment) {
        if (const auto* equip = EquipMstDataManager::Instance()->GetEquipMst(_reward.Id))
            attribute = equip->Attribute;
    }
    if (attribute < 0) return;
    _itemAttribute->SetActive(true);
    Need<engine::Image>(*_itemAttribute, "Icon").SetSprite(CharaUtility::GetAttributeIcon(attribute, true));
}

void LoginBonusIconView::ShowState() {
    constexpr float Dim = 0.65f, Breath = 1.1f;
    // Today's gift has two states: Get for the small icon among the days and GetDisplay for the
    // large one in front.
    const bool isToday = _state == State::Get || _state == State::GetDisplay;
    if (isToday) _dayNo->SetColor(ColorExtensions::ToColorFromHtmlString(_colorText));
    _endFrame->SetActive(_state == State::End);
    _received->SetActive(_state == State::End);
    // The name belongs to the large icon. NextDay leaves it as it is, which after Future means
    // hidden.
    if (_state != State::NextDay) _rewardName->GetObject().SetActive(_state == State::GetDisplay);
    _nextDayFrame->GetObject().SetActive(_state == State::NextDay);
    // The blinking repeats without end, so it must be stopped when the state changes, and a second
    // redraw mustn't add another fade on the same frame.
    _blink.Kill();
    if (_state == State::NextDay)
        _blink =
            engine::Tweens::Fade(*_nextDayFrame, Dim, Breath).SetLoops(-1, engine::LoopType::BackAndForth);
}

// --- What a tap tells ------------------------------------------------------------------------------------

void LoginBonusIconView::OnButtonEvent(engine::Button&) {
    DialogManager& dialogs = *DialogManager::Instance();
    // The list dialog reads the master entry, so both conditions are needed. A single reward goes
    // on to the cases below.
    if (_rewardList.size() > 1 && _rewardMst) {
        dialogs.OpenDialog<DialogGetReward>(DialogType::LoginBonusGetReward,
                                            [this](auto& dialog) { dialog.Setup(*_rewardMst); });
        return;
    }
    if (_reward.Type != Msg::PackObjType_Character) {
        dialogs.OpenDialog<DialogGetRewardOne>(DialogType::LoginBonusGetRewardOne,
                                               [this](auto& dialog) { dialog.Setup(_reward); });
        return;
    }
    const auto* chara = CharaMstDataManager::Instance()->GetMstById(_reward.Id);
    // For an unknown hero the tap does nothing.
    if (!chara) return;
    // Empty if no login bonus dialog is open. The callback keeps this reference and checks it
    // again, since the dialog may have gone by the time the introduction closes.
    const engine::Ref<DialogLoginBonus> bonus =
        dynamic_cast<DialogLoginBonus*>(dialogs.GetDialog(DialogType::LoginBonus));
    CharaDisplayParam shown(_reward.Id);
    if (chara->IsTrainer()) shown.ConvertToMaxParam();
    // The board makes room for the introduction and comes back through the callback.
    if (bonus) bonus->SetIsVisible(false);
    PopupCharaDetail::OpenCharaIntroduction(shown, [bonus] {
        if (bonus) bonus->SetIsVisible(true);
    });
}

}  // namespace game
