/*
 * Reads the skill and buff tables and builds each main skill from copies of its parts.
 * SetupFromMstData has to read the lists of parts before the main tables: the ZibuMainSkill
 * constructor runs once for each main row and asks the singleton's LoadSkill for the parts. A part
 * that isn't found by then is left out without an error. The buffs need no other list, and their
 * constructor only adjusts the turns.
 */
#include "data/masterdata/ZibuSkillManager.h"

#include <iterator>

namespace game {

ZibuMainSkill::ZibuMainSkill() {
    const ZibuSkillManager& manager = *ZibuSkillManager::Instance();
    for (size_t slot = 0; slot < PartNum; ++slot) {
        const int number = static_cast<int>(slot) + 1;
        const auto type = static_cast<SkillType>(IntNo("n_skill_type{0}", number));
        const int32_t id = IntNo("n_skill_id{0}", number);
        const int32_t condition = IntNo("n_skill_condition{0}", number);
        const int32_t reload = IntNo("n_reload_target{0}", number);
        // An unused slot or an unknown part keeps None and null, and later parts stay in their own
        // slots, so there can be gaps between parts.
        const auto part = id < 1 ? nullptr : manager.LoadSkill(id, type);
        if (!part) continue;
        // Both values come from the main skill's row. Skills that share a part can differ in them,
        // so each needs its own copy.
        part->Condition = condition;
        part->ReloadTarget = reload;
        SkillTypes[slot] = type;
        Skills[slot] = part;
        IsSelfTargetAll |= part->Target == ZibuSkill::SkillTargetType::FriendAll;
        IsOpposeTargetAll |= part->Target == ZibuSkill::SkillTargetType::OpposeAll;
    }
}

ZibuBuff::ZibuBuff() {
    if (TotalTurn < 0) TotalTurn = ForEver;
    // What keeps a fighter from acting lasts until the end of the last turn.
    const bool preventsActing = Type == BuffType::Sleep || Type == BuffType::Stun || Type == BuffType::Silent;
    // A stun with n_turn 2 gets 3 turns. ForEver is the largest int32_t, so adding one to it would
    // overflow.
    if (preventsActing && TotalTurn != ForEver) ++TotalTurn;
    CurrTurn = TotalTurn;
}

ZibuSkillManager::ZibuSkillManager() = default;
ZibuSkillManager::~ZibuSkillManager() = default;

std::shared_ptr<ZibuSkill> ZibuSkillManager::LoadSkill(int32_t id, ZibuMainSkill::SkillType type) const {
    const auto copy = [id](const auto& parts) -> std::shared_ptr<ZibuSkill> {
        const auto* part = parts.Find(id);
        // Copied as its concrete type; a copy as plain ZibuSkill would lose the fields of its
        // kind.
        return part ? std::make_shared<std::remove_cvref_t<decltype(*part)>>(*part) : nullptr;
    };
    switch (type) {
        case ZibuMainSkill::SkillType::ChangeHealth:
            return copy(healths_);
        case ZibuMainSkill::SkillType::Board:
            return copy(boards_);
        case ZibuMainSkill::SkillType::AddBuff:
            return copy(addBuffs_);
        case ZibuMainSkill::SkillType::Summon: {
            // No table is searched, so this succeeds for whatever id is asked.
            auto summon = std::make_shared<ZibuSkillSummon>(summon_);
            summon->Id = id;
            return summon;
        }
        default:
            return nullptr;
    }
}

bool ZibuSkillManager::SetupFromMstData() {
    healths_.Read();
    boards_.Read([](ZibuSkillBoard& part) {
        part.Target = ZibuSkill::SkillTargetType::Self;  // changes of the board need no other target
        return true;
    });
    addBuffs_.Read();
    std::vector<ZibuMainSkill> skills;
    for (const char* name : {"enemy_skill_main", "character_skill_main"})
        if (const MasterTable* table = FindMstTable(name)) {
            auto more = MstRow::ReadAll<ZibuMainSkill>(*table);
            skills.insert(skills.end(), std::make_move_iterator(more.begin()),
                          std::make_move_iterator(more.end()));
        }
    _skillCacheList.Set(std::move(skills));
    _buffCacheList.Read();
    _skillBuffCacheList.Read();
    return true;
}

}  // namespace game
