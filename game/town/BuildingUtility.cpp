/*
 * Answers questions about the player's town from the player's records and turns building types and
 * levels into asset paths. Functions that need the player fetch it from PlayerManager on each call
 * and return a fixed answer when it is null, such as level 1 for the sky port or 0 for research.
 * Time functions convert between millisecond timestamps and whole seconds. Picture functions that
 * take a building type look it up through BuildingKind and give an empty result where it names no
 * picture. No state is kept between calls.
 */
#include "game/town/BuildingUtility.h"

#include <algorithm>

#include "data/playerdata/BaseAttrComponent.h"
#include "data/playerdata/BuildingComponent.h"
#include "data/playerdata/CharaComponent.h"
#include "data/playerdata/ItemComponent.h"
#include "data/playerdata/RecordExtensions.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/base/Random.h"
#include "engine/render/Sprite.h"
#include "framework/shared/DateTimeUtil.h"
#include "game/reward/ItemUtility.h"
#include "game/town/BuildingKind.h"

using engine::Format;

namespace game {
namespace {

// The pointer leads into the player's BaseAttr, so use it at once and don't store it. Null means
// that there is no player, which the four research getters turn into level 0.
const PlayerAcademyDataShadow* Academy() {
    const Player* player = PlayerManager::Player();
    return player ? &player->BaseAttr->Academy : nullptr;
}

}  // namespace

// --- How far the town has come ---------------------------------------------------------------------------

int32_t BuildingUtility::SkyPortLevel() {
    const Player* player = PlayerManager::Player();
    return player ? player->BuildingAttr->GetSkyPortLevel() : 1;
}

int32_t BuildingUtility::CampResearchLevel() { return Academy() ? Academy()->CampResearchLevel : 0; }
int32_t BuildingUtility::FactoryResearchLevel() { return Academy() ? Academy()->FactoryResearchLevel : 0; }
int32_t BuildingUtility::ForgeResearchLevel() { return Academy() ? Academy()->ForgeResearchLevel : 0; }
int32_t BuildingUtility::BuildingResearchLevel() { return Academy() ? Academy()->BuildingResearchLevel : 0; }

std::shared_ptr<BuildingDataShadow> BuildingUtility::GetBuildingData(int32_t placeId) {
    const Player* player = PlayerManager::Player();
    return player ? player->BuildingAttr->GetBuildingDataById(placeId) : nullptr;
}

Msg::BuildingType BuildingUtility::GetOnlyType(int32_t placeId) {
    return placeId == BuildingComponent::AcademyPlace ? Msg::Academy
           : placeId == BuildingComponent::ArenaPlace ? Msg::Arena
                                                      : Msg::UnknownBuildingType;
}

int32_t BuildingUtility::GetRemainingCharaList() {
    const Player* player = PlayerManager::Player();
    if (!player) return -1;
    const auto& charas = player->CharaAttr->CharaDataList.AllData();
    // Deleted characters can still be in the list, so they are left out of the count. With room
    // for 50 and 45 entries, 5 of them deleted, 40 count and 10 is returned.
    const auto owned = std::ranges::count_if(charas, [](const auto& chara) { return !chara->GetDeleted(); });
    return player->BaseAttr->MaxCharaNum() - static_cast<int32_t>(owned);
}

// --- What the player has ---------------------------------------------------------------------------------

bool BuildingUtility::IsHaveMaterial(int32_t itemId, int32_t num, int32_t& inventory) {
    // `inventory` is set before the first return, so the caller can show it whatever the outcome.
    // An id below 1 passes even without a player, and the inventory then stays 0.
    inventory = 0;
    if (itemId < 1) return true;
    const Player* player = PlayerManager::Player();
    if (!player) return false;
    inventory = player->ItemAttr->GetItemNum(itemId);
    return inventory >= num;
}

bool BuildingUtility::IsHaveResource(int32_t resourceType, int32_t num, int32_t& inventory) {
    inventory = 0;
    if (resourceType < 1) return true;
    const Player* player = PlayerManager::Player();
    if (!player) return false;
    inventory = PlayerResourceDataShadowEx::Current(player->BaseAttr->Resource, resourceType);
    return inventory >= num;
}

bool BuildingUtility::IsHaveSpace(int32_t resourceType, int32_t num) {
    if (resourceType < 1) return true;
    const Player* player = PlayerManager::Player();
    if (!player) return false;
    // Types above Elixir count as having no limit. For the others the room is maximum minus
    // current: with 1000 and 900, another 100 fit but 101 don't.
    if (resourceType > Msg::Elixir) return true;
    const auto& resource = player->BaseAttr->Resource;
    return PlayerResourceDataShadowEx::Max(resource, resourceType) -
               PlayerResourceDataShadowEx::Current(resource, resourceType) >=
           num;
}

// --- Times -----------------------------------------------------------------------------------------------

int32_t BuildingUtility::GetElapsedTime(int64_t startTime) {
    // The division comes before the cast, because a difference in milliseconds outgrows 32 bits
    // after about 24 days. Parts of a second are cut off, so 1999 ms give 1.
    return static_cast<int32_t>((DateTimeUtil::GetNowTimestamp() - startTime) / 1000);
}
int32_t BuildingUtility::GetRemainingTime(int64_t endTime) {
    // Division rounds towards zero, so the result is 0 from 999 ms before the end until 999 ms
    // after it, and turns negative one full second past the end.
    return static_cast<int32_t>((endTime - DateTimeUtil::GetNowTimestamp()) / 1000);
}
int64_t BuildingUtility::GetEndTime(int32_t seconds) {
    // The seconds are widened before they are multiplied; in 32 bits the product would overflow at
    // about 25 days.
    return DateTimeUtil::GetNowTimestamp() + int64_t{seconds} * 1000;
}

std::string BuildingUtility::SecondToString(int32_t seconds) {
    // The largest unit that fits is tried first and the remainder gives the second one. 97200
    // seconds are 1 day with 10800 left, which is 3 hours, so "1d3h". Anything smaller is dropped.
    if (seconds >= 86400) return Format("{0}d{1}h", seconds / 86400, seconds % 86400 / 3600);
    if (seconds >= 3600) return Format("{0}h{1}m", seconds / 3600, seconds % 3600 / 60);
    if (seconds >= 60) return Format("{0}m{1}s", seconds / 60, seconds % 60);
    return Format("{0}s", seconds);
}

// --- Pictures --------------------------------------------------------------------------------------------

std::string BuildingUtility::GetBuildingPath(std::string_view name) {
    return "Building/" + std::string(name);
}

std::string BuildingUtility::GetBuildingPath(Msg::BuildingType type, int32_t level) {
    const char* art = BuildingKind::Of(type).art;
    // The stages change at levels 10 and 20, as the landmarks' states do. An `art` of "X" at level
    // 12 gives "Building/Building/X/X002".
    const int32_t stage = level < 10 ? 1 : level < 20 ? 2 : 3;
    return art ? Format("Building/Building/{0}/{0}{1:D3}", art, stage) : "";
}

engine::SpriteRef BuildingUtility::GetSelectBuildingSprite(Msg::BuildingType type) {
    // A type without a `choice` loads nothing and yields null, which the caller has to handle.
    const char* choice = BuildingKind::Of(type).choice;
    return choice ? engine::LoadSprite("AtlasUI/City/city_select/" + std::string(choice)) : nullptr;
}

engine::SpriteRef BuildingUtility::GetResourceIcon(int32_t type, bool small) {
    return ItemUtility::GetResourceIcon(type, small);
}

std::string BuildingUtility::GetResourceIconPath(Msg::BuildingType type) {
    const char* product = BuildingKind::Of(type).product;
    return product ? GetBuildingPath(product) : "";
}

std::string BuildingUtility::GetIslandsResourcePath(int32_t level) {
    return GetBuildingPath(level < 2 ? "VELLARO_islands_gate_close" : "VELLARO_islands_gate_open");
}

std::string BuildingUtility::GetTempleResourcePath(int32_t level) {
    // The level is clamped because the states run from 01 to 03: level 0 uses 01 and level 7 uses
    // 03.
    return GetBuildingPath(Format("VELLARO_temple_state{0:D2}", std::clamp(level, 1, 3)));
}

int32_t BuildingUtility::ExcludedRandom(int32_t min, int32_t count, const std::vector<int32_t>& exclude) {
    std::vector<int32_t> left;
    // Collecting the allowed values first means that one draw is enough, however many are
    // excluded. With min 3, count 4 and 4 and 5 excluded, the choice is between 3 and 6.
    for (int32_t value = min; value < min + count; ++value)
        if (std::ranges::find(exclude, value) == exclude.end()) left.push_back(value);
    // The index relies on Range leaving out its upper bound, since left[size] would lie past the
    // end. Keep `min` at 0 or above, or -1 can't be told from a drawn value.
    return left.empty() ? -1
                        : left[static_cast<size_t>(engine::Random::Range(0, static_cast<int>(left.size())))];
}

}  // namespace game
