/*
 * Translates a quest's drops and the chosen guest into the fields of a battle's parameter. The two
 * methods are independent of each other and write different fields. SetDrop adds to DropBox, so
 * calling it twice on one parameter would count the boxes twice.
 */
#include "data/masterdata/PuzzleParameterEx.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/PuzzleParameter.h"

namespace game {

void PuzzleParameterEx::SetDrop(PuzzleParameter& parameter, const Msg::QuestDrop& drop) {
    parameter.DropResource = drop.rice() + drop.iron();
    // Each of these kinds makes one box at most, whatever its amount: 30 gems are one box. In the
    // lists below every piece counts, so an item with a number of 3 adds three.
    for (int32_t num : {drop.recruit(), drop.gem(), drop.elixir()}) parameter.DropBox += num > 0;
    for (const auto* list : {&drop.chara_list(), &drop.equipment_list(), &drop.equipment_material_list(),
                             &drop.ingredient_material_list(), &drop.ascension_material_list(),
                             &drop.general_item_list(), &drop.battle_item_list()}) {
        for (const Msg::IdNumData& thing : *list)
            if (thing.id() >= 1) parameter.DropBox += thing.num();
    }
}

void PuzzleParameterEx::SetGuest(PuzzleParameter& parameter) {
    const int64_t vobId = GameHooks::Get().SelectedGuest();
    const Player* player = PlayerManager::Player();
    if (vobId < 1 || !player) return;
    // The guest must be in the player's social list; otherwise no guest field is touched.
    const auto guest = player->SocialAttr->SocialPlayerList.GetData(vobId);
    if (!guest) return;
    parameter.GuestVobId = vobId;
    parameter.GuestCharaMstId = guest->FavorCharaId;
    parameter.GuestName = guest->Name_Str;
    parameter.GuestLevel = guest->Level;
    parameter.GuestActiveSkillMstId =
        CharaMstDataManager::Instance()->GetCharaActiveSkillId(guest->FavorCharaId, guest->SkillLevel());
}

}  // namespace game
