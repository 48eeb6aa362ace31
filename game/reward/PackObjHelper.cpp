/*
 * Gives the picture, name, rarity and details of a reward from its type and id. Resources and gems
 * get their pictures and names from fixed tables and atlases here, while other things go through
 * the asset manager and ItemUtility::Describe. Questions about characters pass through CharaOf,
 * which answers null for all other rewards. ShowInfoDialog chooses between the character
 * introduction and DialogItemGetInfo, using the same category test that Name uses to decide
 * whether a type has a row.
 */
#include "game/reward/PackObjHelper.h"

#include <map>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/protocol/schema/GameData.pb.h"
#include "framework/shared/GameHooks.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"
#include "game/reward/DialogItemGetInfo.h"
#include "game/reward/ItemUtility.h"

namespace game {
namespace {

constexpr int32_t ExpItem = 10;  // the general item whose picture stands for experience

// The largest pictures of resources lie among those of the items.
const std::map<int32_t, const char*> LargestIcons{{Msg::PackObjType_Rice, "icon_0016"},
                                                  {Msg::PackObjType_Iron, "icon_0022"},
                                                  {Msg::PackObjType_Recruit, "icon_0034"},
                                                  {Msg::PackObjType_Elixir, "icon_0028"}};

// Both gem types share one name. Name looks here first, so these texts win over the ones in
// ItemUtility.
const std::map<int32_t, const char*> ResourceNames{{Msg::PackObjType_Rice, "SimpleInformation_title_05"},
                                                   {Msg::PackObjType_Iron, "SimpleInformation_title_06"},
                                                   {Msg::PackObjType_Recruit, "SimpleInformation_title_07"},
                                                   {Msg::PackObjType_Elixir, "SimpleInformation_title_08"},
                                                   {Msg::PackObjType_Gem, "SimpleInformation_title_04"},
                                                   {Msg::PackObjType_PaidGem, "SimpleInformation_title_04"}};

// Also null when the character's row is missing, so callers need a single test for both cases.
const CharaMstData* CharaOf(const Msg::PackObjData& reward) {
    return reward.type() == Msg::PackObjType_Character
               ? CharaMstDataManager::Instance()->GetMstById(reward.id())
               : nullptr;
}

}  // namespace

engine::SpriteRef PackObjHelper::Icon(int32_t type, int32_t id, IconType iconType) {
    AssetManager* assets = AssetManager::Instance();
    if (!assets) return nullptr;
    const bool isLargest = iconType == IconType::XLarge;
    switch (type) {
        case Msg::PackObjType_Rice:
        case Msg::PackObjType_Iron:
        case Msg::PackObjType_Recruit:
        case Msg::PackObjType_Elixir:
            // The lookup throws for a type without an entry, so a resource added to these cases
            // needs one in LargestIcons too. Sizes other than XLarge and Small get the large icon
            // from the atlas.
            return isLargest ? assets->LoadGeneralItemIcon(LargestIcons.at(type))
                             : ItemUtility::GetResourceIcon(type, iconType == IconType::Small);
        case Msg::PackObjType_Gem:
        case Msg::PackObjType_PaidGem:
            // Three sources by size: the shop picture for XLarge, and for the others a small or a
            // normal sprite from the common sheet.
            return isLargest ? assets->LoadShopIcon("Gem1")
                             : assets->LoadSpriteFromSheet("AtlasUI/common", iconType == IconType::Small
                                                                                 ? "icon_gem_new_s"
                                                                                 : "icon_gem_new");
        case Msg::PackObjType_Character:
            return assets->LoadCharacterIcon(id);
        case Msg::PackObjType_Equipment:
            return assets->LoadEquipIcon(id);
        case Msg::PackObjType_Material:
            return assets->LoadMaterialtemIcon(id);
        case Msg::PackObjType_GeneralItem:
            return assets->LoadGeneralItemIcon(id);
        case Msg::PackObjType_BattleItem:
            return assets->LoadBattleItemIcon(id);
        case Msg::PackObjType_Exp:
            return assets->LoadGeneralItemIcon(ExpItem);
        default:
            return nullptr;
    }
}

engine::SpriteRef PackObjHelper::PackIcon() {
    AssetManager* assets = AssetManager::Instance();
    return assets ? assets->LoadShopIcon("shop_pack_ascension_deluxe") : nullptr;
}

std::string PackObjHelper::Name(int32_t type, int32_t id) {
    if (const auto name = ResourceNames.find(type); name != ResourceNames.end())
        return Localize(name->second);
    // Only characters and the four bag categories are looked up by id. Any other type that isn't
    // in ResourceNames, such as Exp, ends with an empty name.
    const bool hasRow = type == Msg::PackObjType_Character || DialogItemGetInfo::CategoryOf(type);
    const std::string nameId = hasRow ? ItemUtility::Describe(type, id).NameId : "";
    // An empty id is returned as it is, so Localize is never asked for a text without an id.
    return nameId.empty() ? nameId : Localize(nameId);
}
std::string PackObjHelper::Name(const Msg::PackObjData& reward) { return Name(reward.type(), reward.id()); }

// Gives 0 for plain kinds and for rows that aren't found, since Describe leaves the default.
int32_t PackObjHelper::Rarity(int32_t type, int32_t id) { return ItemUtility::Describe(type, id).Rarity; }

bool PackObjHelper::IsTrainer(const Msg::PackObjData& reward) {
    const CharaMstData* chara = CharaOf(reward);
    return chara && chara->IsTrainer();
}

ZibuAttribute PackObjHelper::GetCharaAttribute(const Msg::PackObjData& reward) {
    const CharaMstData* chara = CharaOf(reward);
    // Rewards that aren't characters, and characters without a row, have the attribute None.
    return chara ? static_cast<ZibuAttribute>(chara->Attribute) : ZibuAttribute::None;
}

bool PackObjHelper::ShowInfoDialog(int32_t type, int32_t id, std::function<void()> onClose, bool charaLvMax) {
    if (type == Msg::PackObjType_Character) {
        const CharaMstData* chara = CharaMstDataManager::Instance()->GetMstById(id);
        // Trainers are always shown at their highest level. For a trainer with charaLvMax false,
        // the hook gets true for isAtMax but still false for charaLvMax.
        const bool isAtMax = charaLvMax || (chara && chara->IsTrainer());
        GameHooks::Get().OpenCharaIntroduction(id, isAtMax, charaLvMax, std::move(onClose));
        return true;
    }
    const auto category = DialogItemGetInfo::CategoryOf(type);
    // False tells the caller that nothing has opened; onClose is then not called, so anything
    // waiting for it has to go on by itself.
    if (!category) return false;
    DialogItemGetInfo::Open(*category, id, DialogItemGetInfo::Description, std::move(onClose));
    return true;
}

}  // namespace game
