#pragma once

#include <cstdint>
#include <memory>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/playerdata/Records.h"

namespace game {

// One of the player's characters, together with the master data of its kind:
//
//     if (const OwnedChara chara{charaDataId}) _name->SetTextId(chara.Mst().NameId);
//
// Converts to false when the player no longer has the character, or the master data lack its kind. All other
// functions may be called only when it is true.
class OwnedChara {
public:
    explicit OwnedChara(int32_t charaDataId);
    explicit OwnedChara(std::shared_ptr<const CharaDataShadow> data);

    explicit operator bool() const { return mst_; }
    const CharaDataShadow& operator*() const { return *data_; }
    const CharaDataShadow* operator->() const { return data_.get(); }
    const CharaMstData& Mst() const { return *mst_; }

    int32_t LevelCap() const;  // until its next ascension
    int32_t GradeUpCountMax() const;
    bool IsAtLevelCap() const { return data_->Level >= LevelCap(); }
    bool IsFullyAscended() const { return data_->GradeUpCount >= GradeUpCountMax(); }
    bool IsSkillFull() const { return data_->SkillLevel >= mst_->GetActiveSkillLevelMax(); }

private:
    std::shared_ptr<const CharaDataShadow> data_;
    const CharaMstData* mst_ = nullptr;
};

}  // namespace game
