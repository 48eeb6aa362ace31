/*
 * Feeds selected pieces of equipment to another one and shows the outcome before it is paid for. A
 * tap on an icon reaches Marge, which changes the selection and calls UpdatePreview; that works
 * out level, rates and cost from _initial and the selected ids. The level-up button checks the
 * elixir, asks first if a rare piece is among the selected, and then sends the request. When the
 * answer arrives, the previewed state in _equipData becomes the new _initial, so the next preview
 * starts from there.
 */
#include "game/town/dialogs/DialogBuildingLevelUp.h"

#include <algorithm>
#include <cmath>

#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "framework/dialog/DialogManager.h"
#include "framework/shared/CommonFunc.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/sound/PostSound.h"
#include "game/town/dialogs/DialogBuildingInsufficient.h"
#include "game/town/dialogs/DialogBuildingWarning.h"

namespace game {

using building::EquipData;
using building::EquipDataRef;

namespace {

constexpr engine::Color RedColor = engine::Color::Bytes(0xf6, 0x10, 0x6b);

// Read anew on each call, so a changed amount is seen at once. A player must be loaded, as the
// pointer is not checked.
const PlayerResourceDataShadow& Resources() { return PlayerManager::Player()->BaseAttr->Resource; }

// Cuts a rate to two places. The small addition makes up for what a float lacks: 1.05 is shown as 1.05, not
// as 1.04.
float Cut(float rate) { return std::floor(rate * 100 + 0.01f) / 100; }

}  // namespace

void DialogBuildingLevelUp::Init() {
    EquipLevelUpDialog::Init();
    BindTap(*_levelUpButton, [this] { OnPressLevelUp(); });
    RefreshResource();
}

void DialogBuildingLevelUp::RefreshResource() {
    const int32_t elixir = Resources().Elixir, most = Resources().ElixirMax;
    _elixirText->SetText(CommonFunc::GetResourceNumFormat(elixir));
    // 300 of 1200 fills a quarter of the bar. A maximum of 0 leaves it empty instead of dividing
    // by zero.
    _elixirBar->SetFill(most > 0 ? static_cast<float>(elixir) / static_cast<float>(most) : 0);
}

void DialogBuildingLevelUp::Set(EquipDataRef equipData, EquipSortType sortType, bool isDescSort,
                                std::function<void()> onLevelUp, building::EquipIconView::LockAction onLock) {
    // A copy, so the previews have a fixed starting point to compare with.
    _initial = *equipData;
    _sortType = sortType;
    _isDescSort = isDescSort;
    _levelUpAction = std::move(onLevelUp);
    _lockAction = std::move(onLock);

    _nameText->SetTextId(_initial.Name);
    if (AssetManager* assets = AssetManager::Instance())
        _image->SetSprite(assets->LoadEquipIcon(_initial.EquipMstId));
    _elemImage->SetSprite(CharaUtility::GetAttributeIcon(_initial.Attribute, true));
    _iconRarity->SetRarity(_initial.Rarity);
    _levelText->SetText(engine::Format("Lv.{0}", _initial.Level));
    _costTitleText->SetText(Localize(" Forge_text_23", ""));
    UpdatePreview();
    // Has to follow UpdatePreview, which works out _cost and writes it to the same text as a bare
    // number.
    _costText->SetText(engine::Format("x{0}", CommonFunc::GetResourceNumFormat(_cost)));
    SetScrollView();
    ShowList(false);
}

// --- What can be fed -------------------------------------------------------------------------------------

void DialogBuildingLevelUp::SetScrollView() {
    SetEquipList([this](const EquipData& equip) {
        // Left out are the piece itself, pieces of another attribute and those that are in a deck.
        return equip.Id != _initial.Id && equip.Attribute == _initial.Attribute && !DeckOf(equip.Id);
    });
}

void DialogBuildingLevelUp::SetUpIcon(building::EquipIconView& icon) {
    icon.SetSelectButton([this](int32_t equipDataId) { return Marge(equipDataId); });
    icon.SetLockAction(Guard([this](int32_t id, bool isLock) { OnLockAction(id, isLock); }));
    icon.SetInfoButton();
}

void DialogBuildingLevelUp::Update() {
    // This check also runs while a request is out, but the base class's update then waits until
    // the answer is there.
    if (_initial.IsGone()) {
        Close();
    } else if (!_isGrowing) {
        EquipListDialog::Update();
    }
}

void DialogBuildingLevelUp::RemoveMissing() {
    // The list is rebuilt first, so that the next line can drop selected ids that are no longer in
    // it. Find can't come back empty in the loop after that, and the selection marks are put back
    // on the pieces that remain.
    SetScrollView();
    std::erase_if(_consumeList, [this](int32_t id) { return !Find(id); });
    for (const int32_t id : _consumeList) Find(id)->IsSelect = true;
    UpdatePreview();
    _scroller->ReloadInPlace();
}

bool DialogBuildingLevelUp::Marge(int32_t equipDataId) {
    const EquipDataRef equip = Find(equipDataId);
    if (!equip) return false;
    if (equip->IsSelect) {
        // Deselecting is handled before the limits, so it works with a full selection and at the
        // highest level too.
        std::erase(_consumeList, equipDataId);
    } else if (_expMax < 1 || _consumeList.size() >= MaxSelected) {
        return false;
    } else {
        _consumeList.push_back(equipDataId);
    }
    equip->IsSelect = !equip->IsSelect;
    // The preview reads _consumeList, so it has to come after the change above.
    UpdatePreview();
    return true;
}

// The server refuses locked pieces, so locking a selected piece deselects it.
void DialogBuildingLevelUp::OnLockAction(int32_t equipDataId, bool isLock) {
    const EquipDataRef equip = Find(equipDataId);
    if (isLock && equip && equip->IsSelect) {
        // The piece is selected here, so Marge takes it out and updates the preview. The visible
        // cells still have to be redrawn for the mark to go.
        Marge(equipDataId);
        _scroller->RefreshActiveCellViews();
    }
    if (_lockAction) _lockAction(equipDataId, isLock);
}

// --- Preview of the level-up -----------------------------------------------------------------------------

void DialogBuildingLevelUp::UpdatePreview() {
    const LevelUpCaluclationResult grown =
        CharaLevelUpMstDataManager::Instance()->CalculateEquipmentExpAndLevelWhenLevelUp(
            PlayerManager::Player(), _initial.Id, _consumeList);
    // Each preview starts over from the unchanged piece, so gains from earlier selections don't
    // add up. If the calculation fails, the piece is shown as it is, at a cost of 0.
    _equipData = _initial;
    _cost = 0;
    if (grown.Result == Msg::Success) {
        _equipData.Level = grown.NewLevel;
        _equipData.Exp = grown.NewExp;
        _cost = grown.RequiredObj;
    }
    const EquipMstDataManager& tables = *EquipMstDataManager::Instance();
    if (const EquipMstData* mst = tables.GetEquipMst(_initial.EquipMstId)) {
        // Rates grow by a fixed step per level: from level 3 to level 5 each gets twice its step.
        const auto levels = static_cast<float>(_equipData.Level - _initial.Level);
        _equipData.AtkRate += mst->GrowAtkRate * levels;
        _equipData.DefRate += mst->GrowDefRate * levels;
        _equipData.HpRate += mst->GrowHpRate * levels;
        _equipData.CriRate += mst->GrowCriRate * levels;
        _equipData.DgrRate += mst->GrowDgrRate * levels;
    }
    // Looked up for the level that would be reached, not the present one. Once the selection is
    // enough for the highest level, _expMax is 0 and Marge takes no more pieces.
    if (const EquipLevelUpMstData* row = tables.GetEquipLevelUpMst(_equipData.Rarity, _equipData.Level))
        _expMax = row->RequiredExp;

    // Just the shown copy is cut. _equipData keeps the exact rates, because it becomes the
    // starting point after the level-up.
    EquipData shown = _equipData;
    for (float* rate : {&shown.AtkRate, &shown.DefRate, &shown.HpRate, &shown.CriRate, &shown.DgrRate})
        *rate = Cut(*rate);
    _rates->Show(shown);
    _currentLevelText->SetText(engine::Format("Lv.{0}", _equipData.Level));
    const int32_t gain = _equipData.Exp - _initial.Exp;
    _totalGainText->SetText(gain > 0 ? engine::Format("(+{0})", gain) : "");
    _costText->SetText(std::to_string(_cost));
    _costText->SetColor(_cost > Resources().Elixir ? RedColor : engine::Color{});
    SetProgress();
    ShowSelection();
}

void DialogBuildingLevelUp::ShowSelection() {
    // The button stays usable when the elixir is short; OnPressLevelUp then explains what is
    // missing.
    _levelUpButton->SetInteractable(!_consumeList.empty());
    _selectText->SetText(Localize(" Forge_text_22", _consumeList.size(), MaxSelected));
}

void DialogBuildingLevelUp::SetProgress() {
    const int32_t inLevel = GetFractionExp();
    _expText->GetObject().SetActive(_expMax >= 1);
    _expMaxText->SetActive(_expMax < 1);
    _expText->SetText(engine::Format("{0}/{1}", inLevel, _expMax));
    // The cover shrinks as experience grows: 30 of 120 leaves it at 0.75 of its width. At the
    // highest level its scale is 0, so the gauge shows as full.
    _expGaugeTr->place.SetScale(
        _expMax >= 1 ? engine::Vec2{1 - static_cast<float>(inLevel) / static_cast<float>(_expMax), 1}
                     : engine::Vec2{});
}

int32_t DialogBuildingLevelUp::GetFractionExp() const {
    int32_t inLevel = _equipData.Exp;
    if (const auto* curve = CharaLevelUpMstDataManager::Instance()->GetEquipLevelUpList(_equipData.Rarity))
        for (const auto& level : *curve) {
            // Needs the list in rising order. With totals of 100 and 250, an Exp of 180 passes the
            // first and stops at the second, which gives 80. An Exp of exactly 100 gives 0, and
            // one below the first total is returned unchanged.
            if (level.TotalExpForReachNextLevel > _equipData.Exp) break;
            inLevel = _equipData.Exp - level.TotalExpForReachNextLevel;
        }
    return inLevel;
}

// --- Growing ---------------------------------------------------------------------------------------------

void DialogBuildingLevelUp::OnPressLevelUp() {
    DialogManager& dialogs = *DialogManager::Instance();
    if (Resources().Elixir < _cost) {
        dialogs.OpenDialog<DialogBuildingInsufficient>(
            DialogType::BuildingInsuffcient, [](auto& dialog) { dialog.Set(BuildingShortage::Resourse, -1); },
            OnCloseAction);
        return;
    }
    // The same action serves both ways: called directly below, or handed to the warning and run
    // when the player agrees.
    const std::function<void(TownAction)> levelUp =
        Guard([this](const TownAction&) { StartRoutine(SendLevelUp()); });
    const int32_t rarity = IsHighRarity();
    if (rarity < 1) {
        levelUp({});
        return;
    }
    dialogs.OpenDialog<DialogBuildingWarning>(
        DialogType::BuildingWarning,
        [&](auto& dialog) {
            dialog.Set(DialogBuildingWarning::Mode::Merging, levelUp, TownAction{},
                       Localize(" Forge_text_26", rarity), std::string{});
        },
        OnCloseAction);
}

int32_t DialogBuildingLevelUp::IsHighRarity() const {
    // Goes by the order of selection, not by the highest value: rarities 1, 2 and 3 in that order
    // give 2.
    for (const int32_t id : _consumeList)
        if (const EquipDataRef equip = Find(id); equip && equip->Rarity >= 2) return equip->Rarity;
    return -1;
}

engine::Routine DialogBuildingLevelUp::SendLevelUp() {
    if (_consumeList.empty()) co_return;  // the pieces may be gone since the player was asked
    Msg::LevelUpEquipmentReq message;
    message.set_equipment_id(_initial.Id);
    message.mutable_used_equipment_id_list()->Add(_consumeList.begin(), _consumeList.end());
    _isGrowing = true;
    const auto answer = co_await AskServer<Msg::LevelUpEquipmentAns>(message);
    // Reset before the answer is checked; otherwise a failed request would leave Update waiting
    // for good. After a failure the selection and the preview stay, so the player can try again.
    _isGrowing = false;
    if (!answer) co_return;
    // Gain, cost and rates of this level-up stay visible until the next choice.
    _consumeList.clear();
    SetScrollView();
    RecycleScrollerExtension::RefreshList(*_scroller);
    ShowSelection();
    _levelText->SetText(engine::Format("Lv.{0}", _equipData.Level));
    // The previewed values are taken over as the new state, so _equipData must not be recalculated
    // between the request and this line.
    _initial = _equipData;
    if (_levelUpAction) _levelUpAction();
    PostVoice("Play_SYS_0020");
    RefreshResource();
}

}  // namespace game
