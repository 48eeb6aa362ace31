#pragma once

#include <algorithm>
#include <bitset>
#include <cstdint>
#include <utility>
#include <vector>

#include "data/masterdata/ZibuSkill.h"

namespace game {

// The buffs of a fighter, in the order in which they were attached. Each id occurs at most once. A buff whose
// turns are over stays until the next turn of its side. Pointers to buffs are valid until a buff is added or
// removed.
class AttachedBuffs {
public:
    ZibuBuff* Find(int32_t buffId) {
        const auto found = std::ranges::find(buffs_, buffId, &ZibuBuff::Id);
        return found == buffs_.end() ? nullptr : &*found;
    }
    const ZibuBuff* Find(int32_t buffId) const { return const_cast<AttachedBuffs*>(this)->Find(buffId); }
    // Replaces a buff of the same id.
    ZibuBuff& Add(ZibuBuff buff) {
        kinds_.set(Kind(buff.Type));
        if (ZibuBuff* known = Find(buff.Id)) return *known = std::move(buff);
        return buffs_.emplace_back(std::move(buff));
    }
    void Remove(int32_t buffId) {
        std::erase_if(buffs_, [buffId](const ZibuBuff& buff) { return buff.Id == buffId; });
        kinds_.reset();
        for (const ZibuBuff& buff : buffs_) kinds_.set(Kind(buff.Type));
    }

    // True also for a buff whose turns are over. Called many times for every hit, so this only reads a bit.
    bool Has(ZibuBuff::BuffType type) const { return kinds_[Kind(type)]; }
    // True when a buff of that kind has turns left.
    bool HasLive(ZibuBuff::BuffType type) const {
        return Has(type) && std::ranges::any_of(buffs_, [type](const ZibuBuff& buff) {
                   return buff.Type == type && buff.CurrTurn > 0;
               });
    }

    bool empty() const { return buffs_.empty(); }
    size_t size() const { return buffs_.size(); }
    void clear() { *this = {}; }
    auto begin() { return buffs_.begin(); }
    auto end() { return buffs_.end(); }
    auto begin() const { return buffs_.begin(); }
    auto end() const { return buffs_.end(); }

private:
    static constexpr size_t Kinds = 64;
    static size_t Kind(ZibuBuff::BuffType type) { return static_cast<size_t>(type) % Kinds; }

    std::vector<ZibuBuff> buffs_;
    std::bitset<Kinds> kinds_;  // of the attached buffs
};

}  // namespace game
