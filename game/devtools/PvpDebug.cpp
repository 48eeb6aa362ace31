/*
 * Keeps two teams that were typed into a form and builds fighters from them with the master data.
 * PvpDebugMenu parses its rows and passes each to AddPvpDebugData, which stores the entry and sets
 * UseDebugData. GetZibuUnitData and GetPvpCharaData later look up the same entries and share one
 * calculation, so both forms of a fighter agree in health, power and defense. SetPvpScene has to
 * come before ShowDebugButton, because the form is attached to that scene.
 */
#include "game/devtools/PvpDebug.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "engine/base/FromText.h"
#include "engine/base/Random.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/arena/PvpScene.h"
#include "game/assets/AssetManager.h"
#include "game/battle/ZibuCombatUnit.h"

namespace game {
namespace {

// A character's values without any ascension. Unlike those of real opponents, they aren't rounded.
struct Values {
    float hp, power, defense;

    Values(const CharaMstData& mst, int32_t level) {
        // Growth counts from level 1, which has the bare base value. A base of 500 with a growth
        // of 12.5 gives 500 + 12.5 * 10 = 625 at level 11.
        const auto at = [level](int32_t base, float growth) {
            return static_cast<float>(base) + growth * static_cast<float>(level - 1);
        };
        hp = at(mst.Hp[0], mst.HpRate[0]);
        power = at(mst.Atk[0], mst.AtkRate[0]);
        defense = at(mst.Def[0], mst.DefRate[0]);
    }
};

}  // namespace

// --- The teams -------------------------------------------------------------------------------------------

const PvpDebugData& PvpDebug::Entry(bool heroOrEnemy, int32_t index) const {
    // at() throws for an index outside 0 to 4. A negative index becomes a huge one in the cast and
    // is caught as well.
    return (heroOrEnemy ? Hero : Enemy).at(static_cast<size_t>(index));
}

void PvpDebug::AddPvpDebugData(bool heroOrEnemy, int32_t index, int32_t id, int32_t heroLv, int32_t skillLv) {
    (heroOrEnemy ? Hero : Enemy).at(static_cast<size_t>(index)) = {id, heroLv, skillLv};
    // One stored entry is enough to set this, even if a later row of the form can't be read.
    UseDebugData = true;
}

void PvpDebug::GetZibuUnitData(bool heroOrEnemy, int32_t index, ZibuCombatUnit& unit) const {
    const PvpDebugData& entry = Entry(heroOrEnemy, index);
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(entry.ID);
    // The unit isn't touched in this case, so the caller should pass one whose IsValid is still
    // false.
    if (!mst) return;
    const Values values(*mst, entry.HeroLv);
    unit.IsValid = true;
    unit.Index = index;
    unit.MasterId = entry.ID;
    unit.CurrHp = unit.BaseHp = values.hp;
    unit.Power = values.power;
    unit.Defense = values.defense;
    unit.Hit = 1;
    unit.Critical = mst->Critical;
    unit.Dodge = mst->Dodge;
    // The master value is a divisor: 20 gives 100 / 20 = 5. Values below 1 give 0, which also
    // avoids a division by zero.
    unit.Mana = mst->Mana >= 1 ? 100 / static_cast<float>(mst->Mana) : 0;
    unit.MaxAp = 2;
    unit.CurrAp = engine::Random::Range(1, 3);
    unit.IsBoss = false;
    // The entry's skill level selects the skill, while HeroLv affects only the values and the
    // level.
    unit.SkillId = mst->GetActiveSkillId(entry.SkillLv);
    unit.SkillGauge = 0;
    unit.Attribute = static_cast<ZibuAttribute>(mst->Attribute);
    unit.Level = entry.HeroLv;
}

void PvpDebug::GetPvpCharaData(bool heroOrEnemy, int32_t index, PvpChara& pvpChara,
                               engine::Image& image) const {
    const PvpDebugData& entry = Entry(heroOrEnemy, index);
    const CharaMstData* mst = CharaMstDataManager::Instance()->GetMstById(entry.ID);
    // Written in both cases, so a reused object loses its old validity when the character is
    // unknown. Its other fields and the image then stay as they were.
    pvpChara.IsValid = mst != nullptr;
    if (!mst) return;
    image.SetSprite(AssetManager::Instance()->LoadCharacterIcon(entry.ID));
    const Values values(*mst, entry.HeroLv);
    pvpChara.CharaId = entry.ID;
    pvpChara.MaxHp = values.hp;
    pvpChara.Power = values.power;
    pvpChara.Defense = values.defense;
    pvpChara.Critical = mst->Critical;
    pvpChara.Dodge = mst->Dodge;
    pvpChara.Grade = 0;
    pvpChara.Level = entry.HeroLv;
}

// --- The menu --------------------------------------------------------------------------------------------

void PvpDebug::SetPvpScene(PvpScene& scene) { pvpScene = scene; }

void PvpDebug::ShowDebugButton() {
    // Without a scene there is no parent for the form.
    if (!pvpScene) return;
    // The form is created once and then only shown again, so its texts survive between openings.
    if (!debugMenu) {
        engine::Object* parent = pvpScene->GetObject().Find("SafeArea");
        debugMenu = GameObjectUtil::CreatePrefab<PvpDebugMenu>("Debug/PvpDebug", parent);
    }
    // Tested again because the creation may have failed.
    if (debugMenu) debugMenu->GetObject().SetActive(true);
}

void PvpDebugMenu::Awake() {
    BindTap(*ShowDebugButtonGo, UiSound::None, [this] {
        ShowDebugButtonGo->GetObject().SetActive(false);
        DebugUIGo->SetActive(true);
    });
    BindTap(*BtnOk, UiSound::None, [this] { OnOkBtnClicked(); });
    // Cancelling only closes the form. Teams stored earlier remain in PvpDebug.
    BindTap(*BtnCancel, UiSound::None, [this] { Enable(); });
    Enable();
}

void PvpDebugMenu::Enable() {
    ShowDebugButtonGo->GetObject().SetActive(true);
    DebugUIGo->SetActive(false);
}

void PvpDebugMenu::OnOkBtnClicked() {
    // The player's own team is read first, and the enemies only if that succeeded. After a failure
    // the form stays open for a correction.
    if (addDebugData(true) && addDebugData(false)) Enable();
}

// All five rows need three numbers each, so an unused slot takes the id 0 along with numbers for
// its levels. Rows are stored one by one: an unreadable text in row 3 leaves rows 0 to 2 already
// stored.
bool PvpDebugMenu::addDebugData(bool heroOrEnemy) {
    const auto &ids = heroOrEnemy ? HeroId : EnemyId, &levels = heroOrEnemy ? HeroLv : EnemyLv,
               &skills = heroOrEnemy ? HeroSkill : EnemySkill;
    for (int i = 0; i < PvpDebug::Slots; ++i) {
        int32_t id = 0, level = 0, skill = 0;
        if (!engine::FromText(ids[i]->GetText(), id) || !engine::FromText(levels[i]->GetText(), level) ||
            !engine::FromText(skills[i]->GetText(), skill))
            return false;
        PvpDebug::Instance()->AddPvpDebugData(heroOrEnemy, i, id, level, skill);
    }
    return true;
}

}  // namespace game
