/*
 * Handles the choice of the favourite character and the locks on characters, both kept as bits in
 * a character's flags.
 */
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Handlers.h"
#include "localserver/Inventory.h"

// What the player decides about his characters.
namespace game::localserver {
namespace {

void SetFlag(Msg::CharaData& chara, Msg::CharaFlagsType flag, bool isSet) {
    chara.set_flags(isSet ? chara.flags() | flag : chara.flags() & ~flag);
}

// The favourite character, which helps friends in battle. A player has only one.
Msg::ResultCode SetFavoriteChara(Call& call, const Msg::SetFavoriteCharaReq& request,
                                 Msg::SetFavoriteCharaAns&) {
    // Checked before the loop, which would otherwise take the flag from all characters and give it
    // to none.
    if (!FindChara(call.player, request.chara_id())) return Msg::InvalidRequest;
    // Goes through all characters, so the former favourite loses its flag in the same pass. The
    // flag and favorite_chara_id must name the same character.
    for (Msg::CharaData& chara : *call.player.mutable_chara_data_list())
        SetFlag(chara, Msg::CharaFlags_IsGuest, chara.id() == request.chara_id());
    call.player.mutable_battle()->set_favorite_chara_id(request.chara_id());
    return Msg::Success;
}

// Locks first and unlocks second, so an id in both lists ends up unlocked.
Msg::ResultCode LockChara(Call& call, const Msg::LockCharaReq& request, Msg::LockCharaAns&) {
    for (const bool locks : {true, false})
        for (const int32_t id : locks ? request.locking_chara_id_list() : request.unlocking_chara_id_list()) {
            Msg::CharaData* chara = FindChara(call.player, id);
            if (!chara) return Msg::InvalidRequest;
            SetFlag(*chara, Msg::CharaFlags_IsLock, locks);
        }
    return Msg::Success;
}

}  // namespace

void AddCharaHandlers(Handlers& handlers) {
    handlers.Add(SetFavoriteChara);
    handlers.Add(LockChara);
}

}  // namespace game::localserver
