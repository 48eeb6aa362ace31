/*
 * Makes the invented players whom the real one meets, each with a profile and a deck, and
 * describes the real player in the same form. MakeBots goes through the names, lets Fighter turn a
 * number of levels into a character's values, and hands the finished list to PlaceInGuilds. Bots
 * keeps the result, and FindBot searches it. The character tables must be loaded first; until then
 * the list stays empty and is tried again at each call.
 */
#include "localserver/Bots.h"

#include <algorithm>
#include <random>

#include "data/masterdata/CharaDataExtensions.h"
#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "localserver/Guilds.h"
#include "localserver/Sales.h"

namespace game::localserver {
namespace {

// The bots' ids count up from here, one for each name, and need 64 bits.
constexpr int64_t FirstPerson = 9'000'000'001;
// A name's place decides its bot's id and strength. Inserting a name in the middle shifts all that
// follow.
constexpr const char* Names[] = {
    "Aki",  "Bram",  "Cleo",   "Dario", "Elin",  "Finn", "Greta",   "Haru",  "Ines",  "Jonas",
    "Kaya", "Leon",  "Mika",   "Nora",  "Oskar", "Pia",  "Quentin", "Rosa",  "Sora",  "Tilda",
    "Umi",  "Vito",  "Wanda",  "Xenia", "Yuto",  "Zoe",  "Alva",    "Bodo",  "Cem",   "Dunja",
    "Emre", "Freya", "Gustav", "Hana",  "Ivo",   "Juna", "Kenji",   "Lotta", "Marek", "Noemi",
};

// A character that has gained `levels` in all, those before its ascensions included. `equipment` multiplies
// its strength.
Msg::PvpCharaData Fighter(const CharaMstData& chara, int32_t levels, double equipment) {
    const CharaMstDataManager& charas = *CharaMstDataManager::Instance();
    int32_t grade = 0, most = charas.CalcLevelMax(chara.Id, 0);
    // Each ascension uses up the levels of the grade before. If the limits were 30 and then 40, 70
    // levels would end at grade 1, level 40. Reaching a limit exactly doesn't ascend yet.
    while (levels > most && grade < charas.GetGradeUpCountMax(chara.Id)) {
        levels -= most;
        most = charas.CalcLevelMax(chara.Id, ++grade);
    }
    // Levels beyond the last grade's limit are dropped.
    const int32_t level = std::min(levels, most);
    const auto equipped = [equipment](int32_t value) { return static_cast<int32_t>(value * equipment); };
    Msg::PvpCharaData fighter;
    fighter.set_master_id(chara.Id);
    fighter.set_grade_up_count(grade);
    fighter.set_level(level);
    fighter.set_hp(equipped(chara.GetHp(level, grade)));
    fighter.set_atk(equipped(chara.GetAtk(level, grade)));
    fighter.set_def(equipped(chara.GetDef(level, grade)));
    fighter.set_cri_rate(chara.Critical);
    fighter.set_dgr_rate(chara.Dodge);
    fighter.set_skill_level(1 + grade);  // each ascension brings one
    // The level starts again with each ascension, so the levels behind it are added for the power.
    const int32_t behind = CharaLevelUpMstDataManager::Instance()->GetGradeLevel(chara.Rarity, grade);
    fighter.set_power(CalcPower(behind + level, static_cast<float>(fighter.atk()),
                                static_cast<float>(fighter.def()), static_cast<float>(fighter.hp())));
    return fighter;
}

std::vector<Bot> MakeBots() {
    std::vector<const CharaMstData*> charas;
    for (const CharaMstData& chara : CharaMstDataManager::Instance()->CharaMstList)
        if (!chara.IsTrainer()) charas.push_back(&chara);
    std::vector<Bot> bots;
    // Without characters, the draw below would divide by zero.
    if (charas.empty()) return bots;

    std::mt19937 random(7);  // the same bots in every game
    // Gives 0 to count - 1. The order of the calls is part of the result: one more draw changes
    // all the bots after it.
    const auto any = [&random](int count) {
        return static_cast<int>(random() % static_cast<unsigned>(count));
    };
    for (const char* name : Names) {
        const auto number = static_cast<int32_t>(bots.size());
        // The last bot, number 39, has a level from 40 to 42. Its characters get 39 * 39 / 12 =
        // 126 levels more, and equipment that multiplies by 1.95.
        const int32_t level = 1 + number + any(3);
        Bot& bot = bots.emplace_back();
        Msg::PvpCharaData* places[] = {bot.deck.mutable_chara1(), bot.deck.mutable_chara2(),
                                       bot.deck.mutable_chara3(), bot.deck.mutable_chara4(),
                                       bot.deck.mutable_chara5()};
        int32_t power = 0;
        for (int i = 0; i < 5; ++i) {
            // The first bot has two heroes, the second three, the third four, and the others five.
            // The first place is filled in each deck, as the profile below needs it.
            if (i > 0 && number < 4 && i > 1 + number) break;  // beginners have few heroes
            const CharaMstData& chara = *charas[static_cast<size_t>(any(static_cast<int>(charas.size())))];
            // The higher the number, the more levels and the better equipment: the last ones are opponents
            // for advanced players.
            *places[i] = Fighter(chara, level + number * number / 12, 1 + 0.05 * std::max(0, number - 20));
            power += places[i]->power();
        }
        bot.deck.set_team_power(power);

        Msg::SocialPlayerData& social = bot.social;
        social.set_vobid(FirstPerson + number);
        social.set_name(name);
        social.set_level(level);
        social.set_favor_chara_id(places[0]->master_id());
        // The skill level is in the low eight bits and the ascensions are above them: level 3 with
        // 2 ascensions gives 3 + 512 = 515. Describe packs them the same way.
        social.set_favor_chara_attr(places[0]->skill_level() | places[0]->grade_up_count() << 8);
        // At most 39 are added to steps of 60, so a later bot has more trophies than an earlier
        // one.
        social.set_trophy(number * 60 + any(40));
        social.set_icon_data(places[0]->master_id());
        social.set_is_vip(number % 8 == 3);
    }
    PlaceInGuilds(bots);
    return bots;
}

}  // namespace

const std::vector<Bot>& Bots() {
    // Each thread has its own list and needs no lock. The fixed seed makes the lists alike.
    static thread_local std::vector<Bot> bots;
    if (bots.empty()) bots = MakeBots();  // there are none until the tables are loaded
    return bots;
}

// The pointer leads into the calling thread's list. It is null if no bot has this id.
const Bot* FindBot(int64_t vobId) {
    const auto found = std::ranges::find(Bots(), vobId, [](const Bot& bot) { return bot.social.vobid(); });
    return found == Bots().end() ? nullptr : &*found;
}

Msg::SocialPlayerData Describe(const Msg::PlayerData& player, int64_t vobId, int64_t now) {
    Msg::SocialPlayerData social;
    social.set_vobid(vobId);
    social.set_name(player.personal_data().name());
    social.set_icon_data(player.personal_data().icon_data());
    social.set_level(player.base_data().level());
    social.set_trophy(player.social_properties().trophy());
    social.set_last_login_time(now);
    social.set_is_online(true);
    social.set_is_vip(HasVip(player, now));
    for (const Msg::CharaData& chara : player.chara_data_list()) {
        // The favorite is stored by the id of the player's own character, but the profile shows
        // the id from the tables. If none matches, both favorite fields stay unset.
        if (chara.id() != player.battle().favorite_chara_id()) continue;
        social.set_favor_chara_id(chara.chara_mst_id());
        social.set_favor_chara_attr(chara.skill_level() | chara.grade_up_count() << 8);
    }
    return social;
}

}  // namespace game::localserver
