/*
 * Loads the finished tables through the same managers as the client and checks that they agree
 * with each other, with the rules of battle and with the assets they name. The fixture copies the
 * tables to the place where the client looks for them and loads them anew for each test. Tests
 * about battles put waves into a ZibuCombatManager and play turns on it without a screen. Tests
 * about pictures and figures also keep the bundles open while they look for them.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <map>
#include <regex>
#include <set>

#include "data/masterdata/AchievementExMstDataManager.h"
#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/CharaLevelUpMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/DailyMissionDataManager.h"
#include "data/masterdata/DungeonMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/MstDataManager.h"
#include "data/masterdata/PlayerMstDataManager.h"
#include "data/masterdata/QuestMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/masterdata/TextMstDataManager.h"
#include "data/masterdata/ZibuSkillManager.h"
#include "data/protocol/ResultCode.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Layout.h"
#include "engine/base/Format.h"
#include "engine/objects/Object.h"
#include "engine/render/Sprite.h"
#include "framework/scene/TransitionManager.h"
#include "framework/shared/ParameterManager.h"
#include "framework/shared/StringExtension.h"
#include "game/battle/BossTemplate.h"
#include "game/battle/ZibuCombatManager.h"
#include "game/quest/QuestMode.h"
#include "localserver/Accounts.h"
#include "tests/support/Driver.h"

using namespace game;

// The game's own tables, made by the content tool, as the client reads them.
namespace {

// The content lies beside the running program, so the folder the tests are started in doesn't
// matter.
const std::filesystem::path Program = std::filesystem::read_symlink("/proc/self/exe").parent_path();

// The driver is a member, so it exists before the constructor's body makes any object and is still
// there while a test runs.
class GameMasterDataTest : public testing::Test {
protected:
    GameMasterDataTest() {
        std::filesystem::create_directories(ParameterManager::MasterDataPath());
        // Copying doesn't overwrite, so it throws if one of the files is there already. The folder
        // has to be free of tables at the start of a test.
        std::filesystem::copy(Program / "content-server/Production/MasterData",
                              ParameterManager::MasterDataPath(), std::filesystem::copy_options::recursive);
        // Made before the tables are loaded, since other parts reach the parameters through its
        // instance.
        engine::Object::Make("Parameters").Add<ParameterManager>();
        // From here on the log holds only what loading the tables writes, and EveryManagerIsSetUp
        // counts on that.
        driver.ForgetLog();
        engine::Object::Make("MasterData").Add<MstDataManager>().LoadMstData();
    }
    Driver driver;
};

TEST_F(GameMasterDataTest, EveryManagerIsSetUp) {
    EXPECT_TRUE(MstDataManager::IsLoaded());
    // The first entry is read only when the check fails, and then there is one.
    EXPECT_TRUE(driver.Log().empty()) << driver.Log()[0];
}

// Looks the codes up in the loaded tables, so it also notices texts that exist in the sources but
// didn't get into them.
TEST_F(GameMasterDataTest, EveryAnswerOfTheServerHasItsText) {
    const auto& codes = *Msg::ResultCode_descriptor();
    for (int i = 0; i < codes.value_count(); ++i) {
        const std::string id = ResultCodeName(static_cast<Msg::ResultCode>(codes.value(i)->number()));
        EXPECT_TRUE(StringExtension::HasLocalize(id)) << id;
    }
}

// The set refuses a value it holds already, so the second avatar that leads to the same picture is
// the one reported.
TEST_F(GameMasterDataTest, NoTwoPicturesForAProfileAreTheSame) {
    std::set<int32_t> shown;
    for (const auto& [avatar, whom] : ShopMstDataManager::Instance()->AvatarIdToAvatarMstIdList)
        EXPECT_TRUE(shown.insert(whom).second) << avatar << " shows " << whom << " again";
}

// A hero who has reached his highest level can ascend, and isn't weaker afterwards.
TEST_F(GameMasterDataTest, CharactersGrowUpToTheirLastGrade) {
    const auto& charas = *CharaMstDataManager::Instance();
    const auto& levels = *CharaLevelUpMstDataManager::Instance();
    for (const CharaMstData& chara : charas.CharaMstList) {
        // Each grade is compared with the next, so the loop stops before the last one, which has
        // nothing to ascend to.
        for (int grade = 0; grade < charas.GetGradeUpCountMax(chara.Id); ++grade) {
            // The strongest state of this grade is set against level 1 of the next: health and
            // attack may stay equal there but not fall.
            const int top = charas.CalcLevelMax(chara.Id, grade);
            EXPECT_TRUE(levels.GetGradeUpData(chara.Id, grade, top)) << chara.Id << " at grade " << grade;
            EXPECT_GE(chara.GetHp(1, grade + 1), chara.GetHp(top, grade))
                << chara.Id << " at grade " << grade;
            EXPECT_GE(chara.GetAtk(1, grade + 1), chara.GetAtk(top, grade))
                << chara.Id << " at grade " << grade;
        }
        // Trainers are exempt from the rule that the active skill has nine levels.
        if (!chara.IsTrainer()) {
            EXPECT_EQ(chara.GetActiveSkillLevelMax(), 9) << chara.Id;
        }
    }
}

// The starting heroes are set by the server's code and not by the tables, so a hero who is taken
// out of the table would still be handed out.
TEST_F(GameMasterDataTest, NewPlayersBeginWithHeroesOfTheGame) {
    const Msg::PlayerData player = localserver::NewPlayer(1, 0);
    for (const auto& owned : player.chara_data_list())
        EXPECT_TRUE(CharaMstDataManager::Instance()->GetMstById(owned.chara_mst_id()))
            << owned.chara_mst_id();
}

TEST_F(GameMasterDataTest, EveryQuestHasEnemiesAndSomethingToFind) {
    const auto& quests = *QuestMstDataManager::Instance();
    for (int area = quests.FirstAreaId; area <= quests.LastAreaId; ++area) {
        const NormalAreaMst* mst = quests.GetNormalAreaMst(area);
        ASSERT_TRUE(mst) << area;
        // Quests are numbered within their area: area 12 has 1201 to 1215.
        for (int id = area * 100 + 1; id <= area * 100 + 15; ++id) {
            const auto enemies = quests.GetAllMostersInQuest(area, id);
            EXPECT_GE(enemies.size(), id == 101 ? 2u : 7u) << id;  // the first one is a lesson
            // The equality works in both directions: quests 5, 10 and 15 of an area need a boss,
            // and the others must not have one.
            EXPECT_EQ(
                std::any_of(enemies.begin(), enemies.end(), [](const auto* enemy) { return enemy->IsBoss; }),
                id % 5 == 0)
                << id;
            EXPECT_FALSE(quests.GetQuestDropMaterialList(id).empty()) << id;
        }
    }
}

// A long press on a boss lists its buffs, so this one tells the player what the boss can do.
TEST_F(GameMasterDataTest, EveryBossHasABuffThatDescribesItsAbility) {
    const auto& quests = *QuestMstDataManager::Instance();
    const auto& skills = *ZibuSkillManager::Instance();
    for (int area = quests.FirstAreaId; area <= quests.LastAreaId; ++area)
        for (int id = area * 100 + 5; id <= area * 100 + 15; id += 5)
            for (const auto* enemy : quests.GetAllMostersInQuest(area, id)) {
                if (!enemy->IsBoss) continue;
                const ZibuMainSkill* skill = skills.GetSkill(enemy->AppearSkill);
                ASSERT_TRUE(skill) << id;
                // The cast below relies on this, since the skill is read as a buff without any
                // further check of its type.
                ASSERT_EQ(skill->SkillTypes[0], ZibuMainSkill::SkillType::AddBuff) << id;
                const int buffId = static_cast<const ZibuSkillAddBuff&>(*skill->Skills[0]).BuffId;
                // A number of turns beyond the length of any battle stands for a buff that lasts.
                EXPECT_GT(skills.GetBuff(buffId)->TotalTurn, 1000) << id << ": it ends before the battle";
            }
}

// Each case names a quest and the event that its boss waits for. The end of a turn must leave the
// boss as it is before the event and change it afterwards.
TEST_F(GameMasterDataTest, BossesChangeWhenTheTimeHasCome) {
    auto& combat = engine::Object::Make("Battle").Add<ZibuCombatManager>();
    // Slots count from 0. Setting the health is enough here, as the boss looks at the state of the
    // others when the turn ends.
    const auto falls = [&](int32_t slot) { combat.Enemies[slot].CurrHp = 0; };
    // Halves the health of all enemies, so it doesn't matter in which slot the boss stands.
    const auto isHalfDown = [&] {
        for (ZibuCombatUnit& enemy : combat.Enemies) enemy.CurrHp /= 2;
    };
    const struct {
        int32_t quest;
        std::function<void()> event;
    } cases[] = {
        {205, isHalfDown},        {315, [&] { combat.Turn = 5; }},  {605, [&] { falls(0); }},
        {610, [&] { falls(2); }}, {715, [&] { combat.Turn += 4; }}, {1215, [&] { falls(0), falls(2); }},
        {1415, isHalfDown},
    };
    for (const auto& [quest, event] : cases) {
        // Waves count from 0, so this is the third one, and it has to contain a boss.
        ASSERT_TRUE(combat.LoadEnemyNormalQuest(quest / 100, quest, 2));
        const ZibuCombatUnit& boss = *std::ranges::find_if(combat.Enemies, &ZibuCombatUnit::IsBoss);
        // Reads the boss anew at each call. A change in either power or the length of its count is
        // enough to be seen as one.
        const auto strength = [&boss] { return std::pair(boss.Power, boss.MaxAp); };
        const auto before = strength();
        float wait = 0;
        boss.Boss->OnTurnFin(wait);
        // Without this first turn a boss that changes at once would pass as well.
        EXPECT_EQ(strength(), before) << quest << ": too early";
        event();
        boss.Boss->OnTurnFin(wait);
        EXPECT_NE(strength(), before) << quest;
    }
}

// Monsters with either of these skills get a new attack during the battle. It has to be above the
// power they begin with, or the change would make them weaker.
TEST_F(GameMasterDataTest, BossesThatGrowFierceHitHarder) {
    const std::set<int32_t> signs{51301, 51303};
    for (const NormalQuestMonsterMst& monster : QuestMstDataManager::Instance()->NormalQuestMonsterList)
        if (signs.contains(monster.AppearSkill)) {
            EXPECT_GT(static_cast<float>(monster.newAttack), monster.Power) << monster.Id;
        }
}

// It doesn't matter with which count the boss begins, and the count on the screen is right in each turn.
TEST_F(GameMasterDataTest, TheDrowsyBossStrikesEveryTurnOnceItIsAwake) {
    auto& combat = engine::Object::Make("Battle").Add<ZibuCombatManager>();
    for (const int32_t quest : {1015, 2515})
        for (int32_t count = 1; count <= 5; ++count) {
            ASSERT_TRUE(combat.LoadEnemyNormalQuest(quest / 100, quest, 2));
            ZibuCombatUnit& boss = *std::ranges::find_if(combat.Enemies, &ZibuCombatUnit::IsBoss);
            boss.CurrAp = count;
            bool isAwake = false;
            for (int32_t turn = 1; turn <= 12; ++turn) {
                // Taken before the round advances, because this is the count that the player sees
                // while choosing a move. A shown 1 must mean a strike in this turn, and a strike
                // must have been announced by a 1.
                const int32_t shown = boss.CurrAp;
                combat.CombatRoundAdvance();
                EXPECT_EQ(boss.IsReady(), shown == 1) << quest << ", turn " << turn;
                if (isAwake) EXPECT_TRUE(boss.IsReady()) << quest << ", turn " << turn;
                // Set after the check above, so the rule begins with the next turn. A boss that is
                // ready in turn 3 doesn't count as awake yet, but one that is ready in turn 4 has
                // to be ready in turns 5 to 12 too.
                isAwake |= turn >= 4 && boss.IsReady();
                if (boss.IsReady()) boss.ResetAp();
                float wait = 0;
                boss.Boss->OnTurnFin(wait);
            }
            // If the boss never woke, the check inside the loop would not have tested anything.
            EXPECT_TRUE(isAwake) << quest;
        }
}

// The number of a new form is that of its row and of its picture at once.
TEST_F(GameMasterDataTest, EveryFormOfABossIsAMonsterOfItsOwn) {
    const auto& quests = *QuestMstDataManager::Instance();
    for (const NormalQuestMonsterMst& monster : quests.NormalQuestMonsterList)
        if (monster.newImage > 0) {
            EXPECT_EQ(quests.GetNormalMonster(monster.newImage)->MonsterId, monster.newImage) << monster.Id;
        }
}

// All its monsters exist, each column of the board reaches somebody, and a piece hits two at most.
TEST_F(GameMasterDataTest, EveryWaveCanBeFought) {
    auto& combat = engine::Object::Make("Battle").Add<ZibuCombatManager>();
    const auto formations = ZibuCombatFormation::Load();
    // Examines the wave that was loaded last, so each call follows a successful load. The
    // formation passed in has to be the one of that wave.
    const auto check = [&](int32_t formation) {
        std::array<bool, ZibuCombatManager::Slots> standing;
        for (int32_t i = 0; i < 5; ++i) standing[i] = combat.IsEnemyOk(i);
        // A negative slot would mean that there is nobody to hit.
        EXPECT_GE(combat.FindFeverTarget(), 0);
        for (int32_t column = 0; column < Constants::PUZZLE_WIDTH; ++column) {
            // Only the first target matters: if it is a valid slot, a piece falling in this column
            // hits somebody.
            EXPECT_GE(combat.FindPieceTargets(column, standing)[0], 0) << "column " << column;
            for (const auto& row : formations->GetHitResult(formation, column)) EXPECT_LE(row.size(), 2u);
        }
    };
    for (const NormalAreaMst& area : QuestMstDataManager::Instance()->NormalAreaMstList)
        for (const NormalQuestMst* quest : area.QuestList)
            for (int32_t wave = 0; wave < static_cast<int32_t>(quest->WaveList.size()); ++wave) {
                // The checks inside the lambda know only the column, so the trace adds the quest
                // and the wave to their messages.
                SCOPED_TRACE(engine::Format("quest {0}, wave {1}", quest->Id, wave));
                ASSERT_TRUE(combat.LoadEnemyNormalQuest(area.Id, quest->Id, wave));
                check(quest->WaveList[wave].FormationId);
            }
    const auto& dungeons = *DungeonMstDataManager::Instance();
    // Daily and event dungeons have the same structure and go through the same loops.
    for (const auto* areas : {&dungeons.DailyDungeonAreaMstList, &dungeons.EventDungeonAreaMstList})
        for (const DungeonAreaMst& area : *areas)
            for (const auto& [difficulty, quests] : area.QuestsMap)
                for (const DungeonQuestMst* quest : quests)
                    for (int32_t wave = 0; wave < static_cast<int32_t>(quest->WaveList.size()); ++wave) {
                        SCOPED_TRACE(engine::Format("dungeon {0}, wave {1}", quest->Id, wave));
                        ASSERT_TRUE(combat.LoadEnemyDungeonQuest(*quest, wave));
                        check(quest->WaveList[wave].FormationId);
                    }
    // One valid hero fills all five places, since only the formation is of interest. The health of
    // 1 keeps him standing.
    PvpChara opponent{.IsValid = true, .CharaId = 10001, .MaxHp = 1};
    ASSERT_TRUE(combat.LoadEnemyPvpData({opponent, opponent, opponent, opponent, opponent}));
    check(Constants::PVP_FORM);
    for (const TitanQuestData& titan : QuestMstDataManager::Instance()->TitanDataList) {
        // Loading a titan takes no argument. It finds the titan through the parameters, so the id
        // has to be set first.
        ParameterManager::Instance()->EnterPuzzleParameter.TitanId = titan.Id;
        ASSERT_TRUE(combat.LoadTitanData());
        check(Constants::TITAN_FORM);
    }
}

// Counts for each level of the sky port how many buildings the limits allow and how many places
// are unlocked. More buildings than places would leave the player with one that can't be put
// anywhere.
TEST_F(GameMasterDataTest, EveryBuildingThatIsAllowedHasAPlace) {
    const auto& town = *BuildingMstDataManager::Instance();
    for (int skyPort = 1; skyPort <= 20; ++skyPort) {
        int allowed = 1;  // the sky port
        for (const TypeMst& type : town.TypeMstList) allowed += town.GetBuildingLimit(type.Type, skyPort);
        // A place opens at the level of its lock and stays open: one with lock 5 counts from level
        // 5 on.
        const auto open = std::ranges::count_if(
            town.GridMstList, [skyPort](const GridMst& place) { return place.LockId <= skyPort; });
        EXPECT_LE(allowed, open) << "with a sky port of level " << skyPort;
    }
}

TEST_F(GameMasterDataTest, LinksLeadToScenesOfTheGame) {
    using T = TransitionManager;
    const std::set<std::string_view> scenes{T::BUILDING_SCENE, T::QUEST_SCENE,        T::CHARA_SCENE,
                                            T::GACHA_SCENE,    T::PVP_SCENE,          T::TITAN_SCENE,
                                            T::SOCIAL_SCENE,   T::EVENT_DUNGEON_SCENE};
    for (const char* name : {"achievement_ex", "daily_mission", "7_days_mission"})
        for (const MasterRecord& record : MstDataManager::Data().GetTable(name)->AllRecords()) {
            const std::string link = record.GetStringValue("s_link");
            // The scene is the part before the first slash. A link without a slash is compared as
            // a whole.
            EXPECT_TRUE(scenes.contains(link.substr(0, link.find('/')))) << name << " " << record.IntID();
        }
}

// A player who lacks friend points or coins pays in gems, unless the price in gems is below 0.
TEST_F(GameMasterDataTest, NoDrawIsFreeForThoseWhoCannotPay) {
    // The row for the tutorial is the one exception to both rules below.
    constexpr int Tutorial = 99993;
    for (const GachaMstData& gacha : GachaMstDataManager::Instance()->GachaMstList) {
        if (gacha.Id == Tutorial) continue;
        // Below 0 the price in gems can't be used, so such a draw needs a coin of its own to be
        // paid with. A price of exactly 0 is what must not occur, because gems would then pay for
        // it with nothing.
        const bool isForCoins = gacha.GemNum2 < 0 && gacha.GachaCoinId > 0;
        EXPECT_TRUE(gacha.GemNum2 > 0 || isForCoins) << gacha.Id;
        // The other price may be 0 for the redraw type only.
        EXPECT_TRUE(gacha.Type == GachaMstData::RedrawType || gacha.GemNum1 != 0) << gacha.Id;
    }
}

// Some texts hold numbers of the tables: levels to achieve, and how many hours a player has to wait after he
// left a guild.
TEST_F(GameMasterDataTest, TextsNameTheNumbersOfTheTables) {
    for (const LanguageData& language : TextMstDataManager::Instance()->LanguageList()) {
        // Localize follows this option, so it is set before the texts of a language are read.
        ParameterManager::Instance()->GameOptions.LanguageIndex = language.Id;
        // Tells whether a text contains the number as a whole. The digits must not touch others,
        // so 5 isn't found in 15 or 50. A number with a separator, like 1,000, isn't found as 1000
        // either, so the texts have to write it without one.
        const auto names = [](std::string_view id, int64_t number) {
            return std::regex_search(Localize(id),
                                     std::regex("(^|[^0-9])" + std::to_string(number) + "([^0-9]|$)"));
        };
        for (const auto& [type, tiers] : AchievementExMstDataManager::Instance()->AchievememtInfoListSet()) {
            // Goes by the order of the enum: types after this one aren't checked.
            if (type > Msg::AchievementType_BuildingResearchLevelUpTo) continue;
            for (const auto* tier : tiers)
                EXPECT_TRUE(names(tier->Description, tier->Value)) << Localize(tier->Description);
        }
        // These texts state the waiting time directly instead of getting it as an argument, so a
        // change of the rule has to be followed in each language.
        for (const char* id : {"Social_guild_text_20", "Social_guild_text_21", "Social_guild_text_81",
                               "YouHaveToWaitAmomentToCreateOrJoinGuildAgain"})
            EXPECT_TRUE(names(id, GameRules().GuildCreationIntervalTime)) << Localize(id);
    }
}

// At the end of the game the mission to build has gone, since there is nothing more to build.
TEST_F(GameMasterDataTest, TheLastChestOfADayDoesNotNeedAllMissions) {
    const DailyMissionDataManager& missions = *DailyMissionDataManager::Instance();
    int32_t points = 0, lastChest = 0;
    for (const DailyMissionMst& mission : missions.DailyMissionMstList)
        if (mission.type != Msg::DailyMissionType_CreateBuilding) points += mission.point;
    for (const DailyMissionBounsMst& chest : missions.DailyMissionBounsMstList)
        lastChest = std::max(lastChest, chest.point);
    // Being equal isn't enough. With 100 points to earn and a chest at 100, the player would have
    // to finish each remaining mission.
    EXPECT_GT(points, lastChest);
}

// Ties the number of an item to the kind of boost it gives. A swap of two rows would leave the
// tables valid but give the player another boost than the text promises.
TEST_F(GameMasterDataTest, BoostersRaiseWhatTheirTextsSay) {
    const auto boost = [](int item) {
        return ItemMstDataManager::Instance()->GetGeneralItemMst(item)->EffectType;
    };
    EXPECT_EQ(boost(41), Msg::BoostItemType_Xp);
    EXPECT_EQ(boost(42), Msg::BoostItemType_RiceProduction);
    EXPECT_EQ(boost(43), Msg::BoostItemType_IronProduction);
}

// Opens the downloaded bundles under their file names. A test holds on to the result until it has
// looked up its last asset.
std::vector<std::shared_ptr<engine::AssetBundle>> OpenBundles() {
    std::vector<std::shared_ptr<engine::AssetBundle>> bundles;
    for (const auto& file : std::filesystem::directory_iterator(
             Program / "content-server/Production/AssetBundles/Android/build"))
        bundles.push_back(engine::AssetBundle::Open(file.path(), file.path().filename()));
    return bundles;
}

// For those without a figure of their own the game shows another hero, monster or titan.
TEST_F(GameMasterDataTest, EveryHeroMonsterAndTitanHasAFigureOfItsOwn) {
    const auto bundles = OpenBundles();
    // Each kind has a table with the ids, the patterns of the layouts needed for an id, and the
    // list to name in the message. The patterns pad the id with zeros to five digits, so 123 would
    // become 00123.
    const struct {
        const char *table, *list;
        std::vector<const char*> figures;
    } kinds[] = {
        {"character_table",
         "characters.csv",
         {"Asset/Chara/Chara_{0:00000}/BustUp/Chara", "Asset/Chara/Chara_{0:00000}/Pvp/Chara"}},
        {"monster_table", "monsters.csv", {"Asset/Monster/Monster_{0:00000}/OsvekMonster"}},
        {"titan_quest", "titans.csv", {"Asset/Titan/Titan_{0:00000}/OsvekMonster"}},
    };
    for (const auto& [table, list, figures] : kinds)
        for (const MasterRecord& record : MstDataManager::Data().GetTable(table)->AllRecords())
            for (const char* figure : figures)
                EXPECT_TRUE(engine::Assets::Has<engine::Layout>(engine::Format(figure, record.IntID())))
                    << table << " " << record.IntID() << " needs a row in content/art/" << list;
}

// Looks for the file of the bank itself, named after the hero: Vo_10001.bnk for hero 10001. The
// sound isn't loaded.
TEST_F(GameMasterDataTest, EveryHeroHasAVoice) {
    for (const MasterRecord& record : MstDataManager::Data().GetTable("character_table")->AllRecords()) {
        const std::string bank = engine::Format("Vo_{0}.bnk", record.IntID());
        EXPECT_TRUE(std::filesystem::exists(Program / "content-server/Production/Sound/Windows" / bank))
            << "hero " << record.IntID() << " needs a row in content/sounds/voices.csv";
    }
}

// The outermost pixels of a drawn outline are half transparent. Those along a cut are solid.
TEST_F(GameMasterDataTest, NoHerosHairIsCutOff) {
    const auto bundles = OpenBundles();
    for (const MasterRecord& record : MstDataManager::Data().GetTable("character_table")->AllRecords()) {
        const auto head = engine::LoadSprite(
            engine::Format("Asset/Chara/Chara_{0:00000}/BustUp/figure/head", record.IntID()));
        const auto& pixels = head->texture->Pixels();
        // How many pixels are solid, for each row and column that isn't empty.
        std::map<int, int> solidInRow, solidInColumn;
        // The sprite is a part of a larger texture, so only its own rectangle is visited, in the
        // coordinates of the texture.
        for (int y = static_cast<int>(head->part.y); y < head->part.Top(); ++y)
            for (int x = static_cast<int>(head->part.x); x < head->part.Right(); ++x) {
                const int alpha = pixels[static_cast<size_t>(y) * head->texture->Width() + x].a;
                if (alpha == 0) continue;
                // Adding 0 for a half transparent pixel still creates the entry. Rows that have
                // only faint pixels are therefore in the map, and they are the ones that an uncut
                // outline ends with.
                solidInRow[y] += alpha == 255;
                solidInColumn[x] += alpha == 255;
            }
        // The map is sorted, so its first and last entries are the outermost rows or columns. An
        // outer row with the alphas 120, 255 and 255 counts 2 and passes, while a cut through 40
        // solid pixels counts 40 and fails. The check for an empty map comes first because both
        // ends are read.
        for (const auto& solid : {solidInRow, solidInColumn}) {
            ASSERT_FALSE(solid.empty()) << record.IntID();
            EXPECT_LT(std::max(solid.begin()->second, solid.rbegin()->second), 8)
                << "hero " << record.IntID() << " needs more room in art/drawings/chara/figure-large.svg";
        }
    }
}

TEST_F(GameMasterDataTest, EveryPictureThatTheTablesNameExists) {
    const auto bundles = OpenBundles();
    // Where the tables name pictures: the column holds a file name, or for some a longer path,
    // that takes the place of {0}. A new column with pictures needs a row here to be checked.
    const struct {
        const char *table, *column, *path;
    } pictures[] = {{"material", "s_icon_id", "Asset/ItemMaterial/{0}"},
                    {"general", "s_icon_id", "Asset/ItemGeneral/{0}"},
                    {"item_setting", "s_icon_id", "Asset/ItemBattle/{0}"},
                    {"equipment_table", "s_icon_id", "Asset/Equip/{0}"},
                    {"buff_library", "s_buff_icon", "Asset/BuffIcon/{0}"},
                    {"guild_avatar", "s_icon_name", "Asset/IconGuild/{0}"},
                    {"pin", "s_pin", "Asset/Profile/Pin/{0}"},
                    {"border", "s_border", "Asset/Profile/Border/{0}"},
                    {"gift_pack_list", "s_pack_icon", "Asset/Shop/{0}"},
                    {"resources_shop", "s_obj_icon", "Asset/Shop/{0}"},
                    {"gacha_config", "s_banner", "Asset/Gacha/{0}"},
                    {"daily_dungeon_area", "s_icon", "Asset/{0}"},
                    {"event_dungeon_area", "s_icon", "Asset/{0}"},
                    {"event_dungeon_area", "s_deco", "Asset/EventDungeon/Icon/{0}"},
                    {"event_dungeon_area", "s_score_icon", "Asset/CirclingDungeon/{0}"},
                    {"event_dungeon_area", "s_banner", "Asset/CirclingDungeon/{0}"},
                    {"achievement_ex", "s_icon_id", "AtlasUI/achievement/{0}"},
                    {"daily_mission", "s_icon_id", "AtlasUI/achievement/{0}"},
                    {"7_days_mission", "s_icon_id", "AtlasUI/achievement/{0}"},
                    {"D_LoginBonus_item", "s_icon_file", "AtlasUI/loginbonus/{0}"},
                    {"E_LoginBonus_item", "s_icon_file", "AtlasUI/loginbonus/{0}"},
                    {"building_camp_setting", "s_icon", "Building/Icon/HuntersCamp/{0}"},
                    {"building_forge_setting", "s_icon", "Building/Icon/Forge/{0}"},
                    {"building_base_setting", "s_icon", "Building/Icon/Base/{0}"}};
    for (const auto& picture : pictures) {
        const MasterTable* table = MstDataManager::Data().GetTable(picture.table);
        // A table that was renamed stops the test here, before its records are read.
        ASSERT_TRUE(table) << picture.table;
        for (const MasterRecord& record : table->AllRecords()) {
            const std::string name = record.GetStringValue(picture.column);
            const std::string path = engine::Format(picture.path, name);
            // A row may go without a picture. Only a name that leads nowhere is an error.
            if (!name.empty()) {
                EXPECT_NE(engine::LoadSprite(path), engine::DefaultSprite()) << path;
            }
        }
    }
    const auto& quests = *QuestMstDataManager::Instance();
    for (int32_t area = quests.FirstAreaId; area <= quests.LastAreaId; ++area) {
        // The numbers of the pictures begin again at 1 in the Hard mode. With 15 areas to a mode,
        // area 17 gives (17 - 1) % 15 + 1 = 2, so its path ends in Hard/area_02.
        const std::string path =
            engine::Format("Asset/Quest/Area/{0}/area_{1:00}", QuestMode::IsHard(area) ? "Hard" : "Normal",
                           (area - 1) % QuestMode::Areas + 1);
        // An area is drawn from two pictures, and each of them has to exist.
        for (const char* layer : {"", "_lighting"})
            EXPECT_NE(engine::LoadSprite(path + layer), engine::DefaultSprite()) << path << layer;
    }
}

TEST_F(GameMasterDataTest, EveryEffectThatTheTablesNameExists) {
    // The columns that name effects, for each table. Unlike pictures, the effects share one
    // folder, so the name alone completes the path.
    const std::pair<const char*, std::vector<const char*>> effects[] = {
        {"character_skill_main", {"s_VFX_start", "s_VFX_end"}},
        {"enemy_skill_main", {"s_VFX_start", "s_VFX_end"}},
        {"monster_table", {"s_VFX_start", "s_VFX_end"}},
        {"item_library", {"s_VFX_end"}},
        {"buff_library", {"s_buff_vfx"}},
    };
    for (const auto& [name, columns] : effects) {
        const MasterTable* table = MstDataManager::Data().GetTable(name);
        ASSERT_TRUE(table) << name;
        for (const MasterRecord& record : table->AllRecords())
            for (const char* column : columns) {
                const std::string effect = record.GetStringValue(column);
                // An empty cell means no effect and passes. Otherwise there has to be a layout of
                // that name.
                EXPECT_TRUE(effect.empty() ||
                            engine::Assets::Has<engine::Layout>("Asset/Vfx/Particle/" + effect))
                    << name << ": " << effect;
            }
    }
}

}  // namespace
