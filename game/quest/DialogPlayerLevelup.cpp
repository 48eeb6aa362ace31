/*
 * Fills the dialog for a new level and starts the timeline that presents it. FadeIn calls Setup,
 * which compares the master data of the current level with that of the level below, fills in the
 * upgrades and rewards, and prepares one of three sets of digits. The timeline has a track for
 * each set, and only the track that suits the length of the level is left audible to the eye, the
 * others being muted.
 */
#include "game/quest/DialogPlayerLevelup.h"

#include <array>

#include "data/masterdata/PlayerMstDataManager.h"
#include "data/playerdata/BaseAttrComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/controls/LayoutGroups.h"
#include "engine/render/Sprite.h"
#include "framework/dialog/DialogManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/reward/ItemUtility.h"

namespace game {

void PlayerLevelDigit::Set(int32_t level) {
    // Level 57 gives 0, 5 and 7, with the hundreds hidden. Level 100 shows its zeros, because
    // visibility goes by the size of the level and not by the digit.
    const std::array<int32_t, 3> digits{level / 100 % 10, level / 10 % 10, level % 10};
    const std::array<bool, 3> isShown{level >= 100, level >= 10, true};
    GetObject().SetActive(true);
    for (int i = 0; i < 3; ++i) {
        engine::Image* image = Digit[i];
        if (!image) continue;
        image->GetObject().SetActive(isShown[i]);
        image->SetSprite(
            engine::LoadSprite(engine::Format("AtlasUI/puzzle_combo/bg_img_commboNumber{0}", digits[i])));
        // The digits' pictures can differ in width, so the size is taken over before the layout is
        // computed.
        image->SetNativeSize();
    }
    // Lays the digits out once. From here on the timeline moves them.
    engine::RebuildNow(GetObject());
    for (auto* layout : GetObject().GetAll<engine::LayoutComponent>()) layout->SetEnabled(false);
    // Hidden again once it is laid out: the timeline decides when it appears.
    GetObject().SetActive(false);
}

void PlayerUpgradeItem::Set(int32_t before, int32_t now) {
    GetObject().SetActive(before != now);
    PrevNum->SetText(std::to_string(before));
    NextNum->SetText(std::to_string(now));
}

void LevelRewardItem::Set(int32_t type, int32_t id, int32_t num) {
    GetObject().SetActive(type >= 1);
    // Without a reward there is nothing to look up, and the hidden row keeps its old content.
    if (type < 1) return;
    const ItemInfo info = ItemUtility::GetItemInfo(type, id, /*isSmall=*/true);
    Icon->SetSprite(info.Icon);
    Name->SetTextId(info.NameId);
    Num->SetText(engine::Format("×{0}", num));
}

void DialogPlayerLevelup::Init() {
    DialogBehaviour::Init();
    BindDelayedTap(*_btnClose, UiSound::Play_ui_cancel,
                   [this] { DialogManager::Instance()->CloseDialog(Id); });
}

// There is no fade: the dialog counts as open at once, while the timeline goes on playing.
void DialogPlayerLevelup::FadeIn(Action onComplete) {
    Setup();
    if (onComplete) onComplete();
}

void DialogPlayerLevelup::Setup() {
    const Player* player = PlayerManager::Player();
    if (!player) return;
    const PlayerMstDataManager& levels = *PlayerMstDataManager::Instance();
    const int32_t level = player->BaseAttr->BaseData.Level;
    // The comparison is with the level directly below, even if a battle has brought several levels
    // at once.
    const PlayerLevelMstData &now = levels.GetLevelMst(level), &before = levels.GetLevelMst(level - 1);

    // The player's room can be larger than the level alone grants, so only the level's share is
    // exchanged. With room for 60, of which the level gives 50 and the one before gave 48, the row
    // shows 58 and 60.
    const int32_t room = player->BaseAttr->MaxCharaNum();
    if (auto* charas = _playerUpgradeItemList[0])
        charas->Set(room - now.CharaNumMax + before.CharaNumMax, room);
    if (auto* stamina = _playerUpgradeItemList[1]) stamina->Set(before.MaxStaminaNum, now.MaxStaminaNum);
    if (auto* titan = _staminaIconList[2]) titan->GetObject().SetActive(levels.SystemConst.IsReleaseGuild);
    _rewardGemItem->Set(Msg::PackObjType_Gem, 0, now.Gem);
    _rewardItem->Set(now.ItemType, now.ItemId, now.ItemNum);

    const std::array<PlayerLevelDigit*, 3> digits{_level1Digit.Get(), _level2Digit.Get(), _level3Digit.Get()};
    const size_t chosen = level >= 100 ? 2 : level >= 10 ? 1 : 0;
    for (size_t i = 0; i < digits.size(); ++i) {
        digits[i]->Hide();
        // Track i + 1 belongs to digit set i. At level 57, set 1 is chosen, so track 2 plays while
        // tracks 1 and 3 are muted. This has to be settled before Play.
        _playDirector->SetMuted(static_cast<int>(i) + 1, i != chosen);
    }
    digits[chosen]->Set(level);
    _playDirector->Play();
}

}  // namespace game
