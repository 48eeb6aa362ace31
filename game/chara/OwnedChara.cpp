/*
 * Looks up a character's record and its master data once, on construction, and asks the master
 * data manager for its limits whenever they are needed. Both constructors end in the one that
 * takes a record, and mst_ is set only if record and master data were both found, so testing it
 * covers both.
 */
#include "game/chara/OwnedChara.h"

#include <utility>

#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"

namespace game {
namespace {

std::shared_ptr<const CharaDataShadow> Find(int32_t charaDataId) {
    const Player* player = PlayerManager::Player();
    // Without a player there is no record, and the OwnedChara converts to false.
    return player ? player->CharaAttr->GetCharaDataById(charaDataId) : nullptr;
}

}  // namespace

OwnedChara::OwnedChara(int32_t charaDataId) : OwnedChara(Find(charaDataId)) {}

OwnedChara::OwnedChara(std::shared_ptr<const CharaDataShadow> data) : data_(std::move(data)) {
    if (data_) mst_ = CharaMstDataManager::Instance()->GetMstById(data_->CharaMstId);
}

int32_t OwnedChara::LevelCap() const {
    return CharaMstDataManager::Instance()->CalcLevelMax(data_->CharaMstId, data_->GradeUpCount);
}
int32_t OwnedChara::GradeUpCountMax() const {
    return CharaMstDataManager::Instance()->GetGradeUpCountMax(data_->CharaMstId);
}

}  // namespace game
