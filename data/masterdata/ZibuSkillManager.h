#pragma once

#include <cstdint>
#include <memory>

#include "data/masterdata/ZibuSkill.h"
#include "framework/util/ThreadSingleton.h"

namespace game {

// All skills and buffs. What it returns is never changed: a fighter gets a copy of a buff.
class ZibuSkillManager : public ThreadSingleton<ZibuSkillManager> {
public:
    ZibuSkillManager();
    ~ZibuSkillManager();

    bool SetupFromMstData();  // a table that is missing is an empty one

    const ZibuMainSkill* GetSkill(int32_t skillId) const { return _skillCacheList.Find(skillId); }
    const ZibuBuff* GetBuff(int32_t buffId) const { return _buffCacheList.Find(buffId); }
    // The buff that an attack attaches, by the column n_skill_id. As parts of skills, the same rows go by
    // their own ids.
    const ZibuSkillAddBuff* GetSkillBuff(int32_t skillBuffId) const {
        return _skillBuffCacheList.Find(skillBuffId);
    }
    // What a battle item does to HP or mana.
    const ZibuSkillHealth* LoadItemSkill(int32_t skillId) const { return healths_.Find(skillId); }

private:
    friend struct ZibuMainSkill;
    struct SkillBuff : ZibuSkillAddBuff {
        int32_t SkillId = Int("n_skill_id");
        int64_t Key() const { return SkillId; }
    };

    // A copy of a part, for one skill alone. None when there is no such part.
    std::shared_ptr<ZibuSkill> LoadSkill(int32_t id, ZibuMainSkill::SkillType type) const;

    const ZibuSkillSummon summon_;
    MstList<ZibuSkillHealth> healths_{"skill_damage_heal"};
    MstList<ZibuSkillBoard> boards_{"skill_board"};
    MstList<ZibuSkillAddBuff> addBuffs_{"skill_buff"};
    MstList<SkillBuff> _skillBuffCacheList{"skill_buff"};
    MstList<ZibuBuff> _buffCacheList{"buff_library"};
    MstList<ZibuMainSkill> _skillCacheList{"character_skill_main"};  // also holds the enemies'
};

}  // namespace game
