/*
 * Holds tables that turn an attribute into the path of an effect. The attribute's number is the
 * index: 1 to 5 stand for red, blue, green, light and dark in the coloured tables, so the order of
 * the entries must follow the enum. The hit table is first indexed by skill and critical:
 * hitEffectName[1][0] with attribute 1 gives EnermyHit/FxFireMagS01. The paths, including the
 * spelling of their folders, have to match the assets exactly.
 */
#pragma once

#include <array>
#include <string_view>

#include "framework/shared/ZibuAttribute.h"

// The names of the battle's own effects, below ZibuEffectController::EFFECT_PATH. The effects of skills,
// items, buffs and monsters are named in the tables.
namespace game {

// By attribute, from None to Empty; empty where an attribute has no such effect.
using EffectsByAttribute = std::array<std::string_view, 8>;

// Returns an empty name both for an attribute without an effect and for one outside the table, so
// callers have a single case to check. With linkEffectName, attribute 2 gives
// UI/FxPieceLinkBlue01.
inline std::string_view EffectOf(const EffectsByAttribute& names, ZibuAttribute attr) {
    // A negative value turns into a huge index here, so the one comparison below catches it as
    // well.
    const auto index = static_cast<size_t>(attr);
    return index < names.size() ? names[index] : std::string_view();
}

// clang-format off
// The members' gauges
inline constexpr EffectsByAttribute chargeEffectName{
    "", "UI/FxChargeLightningRed01", "UI/FxChargeLightningBlue01", "UI/FxChargeLightningGreen01",
    "UI/FxChargeLightningLight01", "UI/FxChargeLightningDark01", "", ""};
// Fills the same slots as chargeEffectName, so an attribute that has a charge effect also has one
// for the full gauge.
inline constexpr EffectsByAttribute maxSkillEffectName{
    "", "UI/FxChargeMAXLightningRed01", "UI/FxChargeMAXLightningBlue01", "UI/FxChargeMAXLightningGreen01",
    "UI/FxChargeMAXLightningLight01", "UI/FxChargeMAXLightningDark01", "", ""};
// This table and the next three, for hit, swirl and death, fill the same slots 1 to 5. An
// attribute added to one of them needs an entry in the others too, or part of its charging stays
// without a name.
inline constexpr EffectsByAttribute skillChargeTrailName{
    "", "UI/SkillGaugeTarget/FxChargeTrailRed01", "UI/SkillGaugeTarget/FxChargeTrailBlue01",
    "UI/SkillGaugeTarget/FxChargeTrailGreen01", "UI/SkillGaugeTarget/FxChargeTrailLight01",
    "UI/SkillGaugeTarget/FxChargeTrailDark01", "", ""};
inline constexpr EffectsByAttribute skillChargeHitName{
    "", "UI/SkillGaugeTarget/FxSkillGaugeChargeRed01", "UI/SkillGaugeTarget/FxSkillGaugeChargeBlue01",
    "UI/SkillGaugeTarget/FxSkillGaugeChargeGreen01", "UI/SkillGaugeTarget/FxSkillGaugeChargeLight01",
    "UI/SkillGaugeTarget/FxSkillGaugeChargeDark01", "", ""};
inline constexpr EffectsByAttribute skillChargeSwirlName{
    "", "UI/SkillGaugeTarget/FxPieceSwirlRed01", "UI/SkillGaugeTarget/FxPieceSwirlBlue01",
    "UI/SkillGaugeTarget/FxPieceSwirlGreen01", "UI/SkillGaugeTarget/FxPieceSwirlLight01",
    "UI/SkillGaugeTarget/FxPieceSwirlDark01", "", ""};
inline constexpr EffectsByAttribute skillChargeDeathName{
    "", "UI/SkillGaugeTarget/FxPieceDeathSwirlRed01", "UI/SkillGaugeTarget/FxPieceDeathSwirlBlue01",
    "UI/SkillGaugeTarget/FxPieceDeathSwirlGreen01", "UI/SkillGaugeTarget/FxPieceDeathSwirlLight01",
    "UI/SkillGaugeTarget/FxPieceDeathSwirlDark01", "", ""};

// Pieces
inline constexpr EffectsByAttribute matchEffectName{
    "UI/FxPieceMatchNoAttri01", "UI/FxPieceMatchRed01", "UI/FxPieceMatchBlue01", "UI/FxPieceMatchGreen01",
    "UI/FxPieceMatchLight01", "UI/FxPieceMatchDark01", "", "UI/FxPieceMatchNoAttri01"};
// Slots 0, 6 and 7 are empty here, whereas matchEffectName has the NoAttri effect in 0 and 7. Such
// pieces have an effect name for a match but none for a link.
inline constexpr EffectsByAttribute linkEffectName{
    "", "UI/FxPieceLinkRed01", "UI/FxPieceLinkBlue01", "UI/FxPieceLinkGreen01", "UI/FxPieceLinkLight01",
    "UI/FxPieceLinkDark01", "", ""};
inline constexpr EffectsByAttribute feverClearEffect{
    "", "Fever/FxPieceCollateralRed01", "Fever/FxPieceCollateralBlue01", "Fever/FxPieceCollateralGreen01",
    "Fever/FxPieceCollateralLight01", "Fever/FxPieceCollateralDark01", "", ""};
// An array with fewer than eight names still compiles and ends in empty ones, so a forgotten entry
// in the middle shifts the later colours without an error.
inline constexpr EffectsByAttribute pieceTrailEffect{
    "", "UI/PieceAttackTrail/FxPieceAttackTrailRed01", "UI/PieceAttackTrail/FxPieceAttackTrailBlue01",
    "UI/PieceAttackTrail/FxPieceAttackTrailGreen01", "UI/PieceAttackTrail/FxPieceAttackTrailLight01",
    "UI/PieceAttackTrail/FxPieceAttackTrailDark01", "", ""};

// Hits on enemies, by isSkill and isCritical
inline constexpr EffectsByAttribute hitEffectName[2][2]{{{
    "EnermyHit/FxNoAttriPhyS01", "EnermyHit/FxFirePhyS01", "EnermyHit/FxWaterPhyS01",
    "EnermyHit/FxForestPhyS01", "EnermyHit/FxLightPhyS01", "EnermyHit/FxDarkPhyS01",
    "EnermyHit/FxNoAttriPhyS01", ""}, {
    "EnermyHit/FxNoAttriPhyM01", "EnermyHit/FxFirePhyM01", "EnermyHit/FxWaterPhyM01",
    "EnermyHit/FxForestPhyM01", "EnermyHit/FxLightPhyM01", "EnermyHit/FxDarkPhyM01",
    "EnermyHit/FxNoAttriPhyM01", ""}}, {{
    "EnermyHit/FxNoAttriPhyS01", "EnermyHit/FxFireMagS01", "EnermyHit/FxWaterMagS01",
    "EnermyHit/FxForestMagS01", "EnermyHit/FxLightMagS01", "EnermyHit/FxDarkMagS01",
    "EnermyHit/FxNoAttriPhyS01", ""}, {
    "EnermyHit/FxNoAttriPhyM01", "EnermyHit/FxFireMagM01", "EnermyHit/FxWaterMagM01",
    "EnermyHit/FxForestMagM01", "EnermyHit/FxLightMagM01", "EnermyHit/FxDarkMagM01",
    "EnermyHit/FxNoAttriPhyM01", ""}}};

// Skills
inline constexpr std::string_view recoveryEffectName = "Skill/Recovery/FxSkillHealRecoverySS01";
// No slot is empty: 0, 6 and 7 fall back on the red effect, so an enemy gets a name for each
// attribute in the table.
inline constexpr EffectsByAttribute enemyChargeName{
    "Skill/Red/FxSkillChargeRedEnemy01", "Skill/Red/FxSkillChargeRedEnemy01",
    "Skill/Blue/FxSkillChargeBlueEnemy01", "Skill/Green/FxSkillChargeGreenEnemy01",
    "Skill/Light/FxSkillChargeLightEnemy01", "Skill/Dark/FxSkillChargeDarkEnemy01",
    "Skill/Red/FxSkillChargeRedEnemy01", "Skill/Red/FxSkillChargeRedEnemy01"};
// Slots 1 to 5 are told apart by Attacker, Defense, Heal, Support and SafeTouch instead of
// colours, so the order of the coloured tables is no guide here.
inline constexpr EffectsByAttribute cutinEffectName{
    "", "Skill/5StarsCutIn/FxSkillAttackerAntiStarFive01", "Skill/5StarsCutIn/FxSkillDefenseAntiStarFive01",
    "Skill/5StarsCutIn/FxSkillHealAntiStarFive01", "Skill/5StarsCutIn/FxSkillSupportAntiStarFive01",
    "Skill/5StarsCutIn/FxSkillSafeTouchAntiStarFive01", "", ""};
// clang-format on

}  // namespace game
