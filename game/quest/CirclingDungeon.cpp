/*
 * Fills the rows that the dialogs about circling dungeons are made of: a strip of character icons
 * with their bonuses, and a reward with its price in points. Both get their data through Setup,
 * which can be called again to show something else in the same row. A tap on a reward is handed on
 * through OnClick, so that the owner of the row decides what happens.
 */
#include "game/quest/CirclingDungeon.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/objects/Need.h"
#include "framework/shared/StringExtension.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/CharaUtility.h"
#include "game/reward/PackObjHelper.h"

namespace game::CirclingDungeon {
namespace {

// Deleted heroes can still be in the player's list, marked as such, so they are passed over here.
bool IsOwned(int32_t charaMstId) {
    const Player* player = PlayerManager::Player();
    return player && std::ranges::any_of(player->CharaAttr->CharaDataList.AllData(), [&](const auto& chara) {
               return !chara->GetDeleted() && chara->CharaMstId == charaMstId;
           });
}

}  // namespace

// --- Characters ------------------------------------------------------------------------------------------

void CirclingDungeonCharacters::Setup(std::span<const SpecialCharacter> shown) {
    GetObject().SetActive(true);
    // Goes through the slots, not the characters: with 2 characters and 4 slots, the last two
    // slots are hidden. Characters beyond the last slot would not be shown, so the caller splits
    // them up by InRow.
    for (int i = 0; i < characters.Count(); ++i) {
        const bool isUsed = i < std::ssize(shown);
        characters[i]->SetActive(isUsed);
        if (isUsed) SetupCharacterIcon(*characters[i], shown[static_cast<size_t>(i)]);
    }
}

void CirclingDungeonCharacters::SetupCharacterIcon(engine::Object& slot, const SpecialCharacter& character) {
    const int32_t id = character.Id;
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(id);
    // The attribute is an index into the colour list below; a character without master data gets
    // entry 0.
    const int32_t attribute = mst ? mst->Attribute : 0;
    slot.Get<engine::Image>()->SetColor(CharaDefine::CharaBgAttributeColorList[attribute]);
    Need<engine::Image>(slot, "Icon")
        .SetSprite(PackObjHelper::Icon(Msg::PackObjType_Character, id, PackObjHelper::IconType::Large));
    Need<Rarity>(slot, "Rarity").SetRarity(mst ? mst->Rarity : 0);
    Need<engine::Image>(slot, "Attribute").SetSprite(CharaUtility::GetAttributeIcon(attribute, true));
    Need(slot, "logine_img_chack").SetActive(IsOwned(id));
    auto& bonus = Need<engine::Text>(slot, "Text");
    // Rate counts hundredths of a percent: 2000 is shown as "+20%".
    bonus.SetText(engine::Format("+{0}%", character.Rate / 100));
    bonus.SetColor(character.rateColor);
    BindTap(*slot.Get<engine::Button>(),
            [this, id] { ShowInfoInPlaceOfDialog(Msg::PackObjType_Character, id, GetObject()); });
}

// --- Rewards ---------------------------------------------------------------------------------------------

void CirclingDungeonReward::Awake() {
    BindTap(*button, [this] {
        // Until Setup has run there is no reward, and a tap does nothing.
        if (mst && OnClick) OnClick(*mst);
    });
}

void CirclingDungeonReward::Setup(const EventDungeonReward& shown) {
    // Only the address is kept, so the reward has to outlive this row or the next call of Setup.
    mst = &shown;
    reward->AutoHiddenDialogForCharacter = true;
    reward->SetData(shown.Reward, RewardIconView::Frame::Blue);
    title->SetText(PackObjHelper::Name(shown.Reward));
    desc->SetText(Localize("CirclingDungeon_text_02", shown.Score));
    // A reward that is neither takable nor taken shows neither the button nor the mark.
    button->GetObject().SetActive(shown.Takable());
    complete->SetActive(shown.Taken());
}

}  // namespace game::CirclingDungeon
