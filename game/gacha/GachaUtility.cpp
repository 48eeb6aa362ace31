/*
 * Answers the questions that the gacha screens share: which table row an offer has, whether its
 * result can be redrawn, what a draw costs and what was drawn. Callers usually turn an event gacha
 * id into a row with GetGachaMstData and pass that row on, then choose a currency and ask for its
 * price or name. The class keeps no state; the answers come from the master tables and the current
 * player's data, so both must be loaded before a call.
 */
#include "game/gacha/GachaUtility.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/GachaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/SocialComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "engine/base/Format.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Need.h"
#include "engine/objects/Object.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"

namespace game {

using engine::Color;

namespace {

constexpr int32_t TutorialMaster = 99993;

const ItemComponent& Items() { return *PlayerManager::Player()->ItemAttr; }

}  // namespace

const GachaMstData* GachaUtility::GetGachaMstData(int32_t eventGachaId) {
    const GachaMstDataManager& gachas = *GachaMstDataManager::Instance();
    // The tutorial's offer is not looked up among the player's event gachas; its id leads straight
    // to a fixed row. Other ids go through the event's record, which names the row.
    if (eventGachaId == TutorialGacha) return gachas.GetGachaMst(TutorialMaster);
    const auto event = Items().GetEventGacha(eventGachaId);
    return event ? gachas.GetGachaMst(event->master_id()) : nullptr;
}

// --- Draws that can be repeated --------------------------------------------------------------------------

bool GachaUtility::IsRedrawGacha(const GachaMstData* gacha) {
    // Accepts nullptr, so the result of GetGachaMstData can be passed on unchecked; an offer that
    // has ended is no redraw gacha.
    return gacha && gacha->Type == GachaMstData::RedrawType;
}

bool GachaUtility::HasPendingRedraw() { return Items().RedrawGachaData.RedrawGachaId > 0; }

std::string GachaUtility::PendingRedrawText() {
    return engine::Format("{0}\n\n<size=16>{1}</size>", Localize("RedrawGachaFlow_text_6"),
                          Localize("RedrawGachaFlow_text_7"));
}

int32_t GachaUtility::LeftRedrawNum(int32_t eventGachaId) {
    const GachaMstData* gacha = GetGachaMstData(eventGachaId);
    const int32_t all = gacha ? gacha->RedrawNum : 0;
    // With 10 redraws in the table and 3 used for the pending result, 7 are left. With nothing
    // pending the full 10 are available, whatever count is still stored. An offer without a row
    // starts from 0.
    return HasPendingRedraw() ? all - Items().RedrawGachaData.RedrawCount : all;
}

bool GachaUtility::DrawOrReDrawGacha(int32_t eventGachaId) {
    // False in one case only: the offer is a redraw gacha and a result is still pending.
    return !IsRedrawGacha(GetGachaMstData(eventGachaId)) || !HasPendingRedraw();
}

// --- What it costs ---------------------------------------------------------------------------------------

GachaCostType GachaUtility::GetGachaCostType(const GachaMstData& gacha, int32_t count) {
    const int32_t friendPoints = PlayerManager::Player()->SocialAttr->SocialProperties.FriendPoint;
    // Friend points come first, but only if they cover the whole draw: at 200 points each, 10
    // draws need 2000. Otherwise the choice goes on below.
    if (gacha.FriendPoint >= 1 && friendPoints >= count * gacha.FriendPoint)
        return GachaCostType::FRIEND_POINT;
    // This offer takes no tokens. Gems are then the answer, even if the player is short of them,
    // unless the offer has a price in friend points and none in gems.
    if (gacha.GachaCoinId <= 0 || gacha.GachaCoinNum <= 0) {
        const bool isForGems = gacha.GemNum1 > 0 || GetGachaCost(gacha, GachaCostType::GEM, count) > 0;
        return gacha.FriendPoint >= 1 && !isForGems ? GachaCostType::FRIEND_POINT : GachaCostType::GEM;
    }
    // Tokens are chosen if they suffice. A negative GemNum1 rules gems out, so tokens are returned
    // even when there are too few, and the caller can then say what is lacking.
    return HasTokens(gacha, count) || gacha.GemNum1 < 0 ? GachaCostType::TOKEN : GachaCostType::GEM;
}

bool GachaUtility::HasTokens(const GachaMstData& gacha, int32_t count) {
    const int32_t tokens = Items().GetItemNum(Msg::GeneralItem, gacha.GachaCoinId);
    // The first test matters when the price is 0: a player without a single token doesn't count as
    // having tokens.
    return tokens > 0 && tokens >= GetGachaCost(gacha, GachaCostType::TOKEN, count);
}

int32_t GachaUtility::GetGachaCost(const GachaMstData& gacha, GachaCostType type, int32_t count) {
    switch (type) {
        case GachaCostType::GEM:
            // The second number is the price of the whole larger draw, not of one hero in it, so
            // it is not multiplied by the count. Friend points have a single price and are
            // multiplied: 10 draws at 200 cost 2000.
            return count == 1 ? gacha.GemNum1 : gacha.GemNum2;
        case GachaCostType::TOKEN:
            return count == 1 ? gacha.GachaCoinNum : gacha.GachaCoinNum2;
        case GachaCostType::FRIEND_POINT:
            return count * gacha.FriendPoint;
        default:
            // A free draw has no price, which -1 tells apart from a price of 0.
            return -1;
    }
}

std::string GachaUtility::GetGachaResourceName(const GachaMstData& gacha, GachaCostType type) {
    const GeneralItemMstData* token = ItemMstDataManager::Instance()->GetGeneralItemMst(gacha.GachaCoinId);
    switch (type) {
        case GachaCostType::GEM:
            return Localize("Gacha_text_01");
        case GachaCostType::TOKEN:
            // The token's name comes from its item row, so an offer without a valid token gives an
            // empty name.
            return token ? Localize(token->NameId) : std::string{};
        case GachaCostType::FRIEND_POINT:
            return Localize("Gacha_text_07");
        default:
            return {};
    }
}

Msg::PlayGachaBy GachaUtility::TransToPlayerGacha(GachaCostType type) {
    switch (type) {
        case GachaCostType::GEM:
            return Msg::ByGem;
        case GachaCostType::TOKEN:
            return Msg::ByToken;
        case GachaCostType::FRIEND_POINT:
            return Msg::ByFriendPoint;
        default:
            // FREE_GACHA has no case of its own and arrives here.
            return Msg::ByDailyFreeGacha;
    }
}

// The inverse of TransToPlayerGacha for the four cost types. ByGem falls to the default, as do
// unknown numbers, while the default over there stands for the free draw. A new currency needs a
// case in both.
GachaCostType GachaUtility::TransToGachCostType(int32_t playGachaBy) {
    switch (playGachaBy) {
        case Msg::ByDailyFreeGacha:
            return GachaCostType::FREE_GACHA;
        case Msg::ByToken:
            return GachaCostType::TOKEN;
        case Msg::ByFriendPoint:
            return GachaCostType::FRIEND_POINT;
        default:
            return GachaCostType::GEM;
    }
}

void GachaUtility::UpdateCostAtButton(engine::Object& button, const GachaMstData& gacha, GachaCostType type,
                                      int32_t count) {
    engine::Object* cost = button.Find("Cost");
    // A button without a "Cost" is left as it is. One that has it must also hold "Gem", "Friend",
    // "Item" and "Text".
    if (!cost) return;
    Need(*cost, "Gem").SetActive(type == GachaCostType::GEM);
    Need(*cost, "Friend").SetActive(type == GachaCostType::FRIEND_POINT);
    auto& item = Need<engine::Image>(*cost, "Item");
    item.GetObject().SetActive(type == GachaCostType::TOKEN);
    // The icon depends on the offer, so it is loaded anew for tokens; for other currencies the
    // picture is hidden and needs none.
    if (AssetManager* assets = AssetManager::Instance(); assets && type == GachaCostType::TOKEN)
        item.SetSprite(assets->LoadGeneralItemIcon(gacha.GachaCoinId));
    Need<engine::Text>(*cost, "Text").SetText(std::to_string(GetGachaCost(gacha, type, count)));
}

// --- Results of a draw -----------------------------------------------------------------------------------

const CharaMstData* GachaUtility::GetCharaMstData(const GachaMstData* gacha, const GachaResult& result) {
    const CharaMstDataManager& charas = *CharaMstDataManager::Instance();
    // The row of the offer decides how the id is read, so pass the one that the result came from.
    // In an ordinary draw the id leads to the player's record and from there to the table, so the
    // record must have arrived before this is called; without it the answer is nullptr.
    if (IsRedrawGacha(gacha)) return charas.GetMstById(result.Id);
    const auto chara = PlayerManager::Player()->CharaAttr->GetCharaDataById(result.Id);
    return chara ? charas.GetMstById(chara->CharaMstId) : nullptr;
}

const EquipMstData* GachaUtility::GetEquipMstData(const GachaMstData* gacha, const GachaResult& result) {
    const EquipMstDataManager& equips = *EquipMstDataManager::Instance();
    if (IsRedrawGacha(gacha)) return equips.GetEquipMst(result.Id);
    const auto equip = PlayerManager::Player()->CharaAttr->GetEquipById(result.Id);
    return equip ? equips.GetEquipMst(equip->EquipMstId) : nullptr;
}

// A result whose row can't be found also ends at 1, so callers always get a number that they can
// choose a motion or frame by.
int32_t GachaUtility::GetRarity(const GachaMstData* gacha, const GachaResult& result) {
    if (result.Type == Msg::PackObjType_Character)
        if (const CharaMstData* chara = GetCharaMstData(gacha, result)) return chara->Rarity;
    if (result.Type == Msg::PackObjType_Equipment)
        if (const EquipMstData* equip = GetEquipMstData(gacha, result)) return equip->Rarity;
    return 1;
}

Color GachaUtility::GetColor(int32_t attribute) {
    constexpr Color Colors[] = {Color::Bytes(0xf6, 0x0d, 0x39), Color::Bytes(0x06, 0xb3, 0xe5),
                                Color::Bytes(0x0d, 0xf6, 0x80), Color::Bytes(0xf6, 0xd7, 0x44),
                                Color::Bytes(0xef, 0x1c, 0xfd)};
    // Attributes count from 1 and the array from 0, so attribute 5 takes the last colour, at index
    // 4. Values outside 1 to 5, such as 0, give grey.
    return attribute >= 1 && attribute <= 5 ? Colors[attribute - 1] : Color{0.5f, 0.5f, 0.5f, 1};
}

void GachaUtility::Pulse(engine::Text& text) {
    // One way takes 1.5 seconds, so a full fade out and in takes 3. The tween isn't returned, so a
    // caller gets no handle to stop it with.
    engine::Tweens::Run(text, 1, 0, 1.5f, [&text](float alpha) { text.SetAlpha(alpha); })
        .SetEase(engine::Ease::Linear)
        .SetLoops(-1, engine::LoopType::BackAndForth);
}

}  // namespace game
