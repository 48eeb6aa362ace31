/*
 * Turns ids and names into asset paths and loads them through Load and AsyncLoad of AssetManager.
 * Small helpers build a Source, and the two LoadFrom templates carry it out, at once or with a
 * callback. Ids of characters, monsters and titans go straight into a folder name; those of items,
 * equipment, pins, borders and login events are first looked up in master data, whose managers
 * must exist by then. Backgrounds and dungeon icons follow search rules of their own.
 */
#include "game/assets/AssetManager.h"

#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/masterdata/LoginBonusMstDataManager.h"
#include "data/masterdata/ShopMstDataManager.h"
#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/base/Format.h"
#include "engine/motion/Figure.h"
#include "engine/objects/Classes.h"
#include "framework/shared/CommonFunc.h"

namespace game {

using engine::AudioClip;
using engine::Format;
using engine::Layout;
using engine::Sprite;
using engine::TextAsset;
using SpriteRef = AssetManager::SpriteRef;
using TemplateRef = AssetManager::TemplateRef;
using Started = AssetManager::Started;

namespace {

// Where an asset lies, and what is shown when it isn't there. Either may be empty.
struct Source {
    // With an empty path, the loading LoadFrom turns to the substitute at once; with an empty
    // substitute, a failed load stays null.
    std::string path, otherwise;
};

// Tries the path, then the substitute. The result is null only when neither gave an asset, so
// callers still have to check it.
template <class T>
AssetManager::Asset<T> LoadFrom(AssetManager& assets, const Source& source) {
    auto asset = source.path.empty() ? nullptr : assets.Load<T>(source.path);
    return asset || source.otherwise.empty() ? asset : assets.Load<T>(source.otherwise);
}

// Chosen over the template above by its third argument, the callback. It makes no choice itself
// but hands both paths to AsyncLoad.
template <class T>
Started LoadFrom(AssetManager& assets, Source source, AssetManager::OnLoaded<T> onComplete) {
    return assets.AsyncLoad<T>(std::move(source.path), std::move(onComplete), std::move(source.otherwise));
}

// --- Paths by id -----------------------------------------------------------------------------------------

constexpr const char* KnownTitan = "Asset/Titan/Titan_20003/OsvekMonster";

// The id is padded to five digits: id 123 with part "icon_chara" gives
// "Asset/Chara/Chara_00123/icon_chara".
std::string Chara(int32_t id, std::string_view part) {
    return Format("Asset/Chara/Chara_{0:00000}/{1}", id, part);
}
std::string Monster(int32_t id, std::string_view part) {
    return Format("Asset/Monster/Monster_{0:00000}/{1}", id, part);
}
std::string Titan(int32_t id, std::string_view part) {
    return Format("Asset/Titan/Titan_{0:00000}/{1}", id, part);
}

// An unknown character appears as character 12001, in the same kind of layout as the one asked
// for.
Source BustUp(int32_t id) { return {Chara(id, "BustUp/Chara"), Chara(12001, "BustUp/Chara")}; }
Source PvpChara(int32_t id) { return {Chara(id, "Pvp/Chara"), Chara(12001, "Pvp/Chara")}; }
Source CharaIcon(int32_t id) {
    // A negative id belongs to no character, so no folder name is built from it. The picture is
    // fixed and has no substitute.
    if (id < 0) return {"Asset/Chara/default_chara_icon_type1", {}};
    return {Chara(id, "icon_chara"), "Asset/Chara/Common/default_chara_icon_type1"};
}
Source TitanIcon(int32_t id) { return {Titan(id, "icon_titan"), "Asset/Titan/default_icon_titan"}; }

// Stands in for items of each kind, not just battle items, and for shop icons.
constexpr const char* NoItem = "Asset/ItemBattle/icon_default";

// An item's picture by its folder and name.
Source ItemIcon(std::string_view folder, std::string_view name) {
    // An empty name must not become a path that ends in the folder, so the path stays empty and
    // NoItem is shown.
    return {name.empty() ? "" : Format("Asset/{0}/{1}", folder, name), NoItem};
}
Source BattleItem(int32_t id) {
    // The lookup gives the picture's name, not its path. An id without a row gives an empty name
    // and so ends at NoItem.
    const auto* item = ItemMstDataManager::Instance()->GetBattleItemMstById(id);
    return ItemIcon("ItemBattle", item ? item->Icon : "");
}
Source Material(int32_t id) {
    const auto* item = ItemMstDataManager::Instance()->GetMaterialMstById(id);
    return ItemIcon("ItemMaterial", item ? item->Icon : "");
}
Source GeneralItem(int32_t id) {
    const auto* item = ItemMstDataManager::Instance()->GetGeneralItemMst(id);
    return ItemIcon("ItemGeneral", item ? item->IconName : "");
}

Source Equip(int32_t id) {
    const auto* equip = EquipMstDataManager::Instance()->GetEquipMst(id);
    // IconPath is appended to the folder as it stands. Without a row the path is empty and the
    // default icon is loaded.
    return {equip ? Format("Asset/Equip/{0}", equip->IconPath) : "", "Asset/Equip/icon_default"};
}

// Returns a plain path, not a Source, because pins and borders have no substitute picture. Their
// loaders call Load and AsyncLoad directly.
std::string Pin(int32_t id) {
    const auto* pin = ShopMstDataManager::Instance()->GetPinMst(id);
    return Format("Asset/Profile/Pin/{0}", pin ? pin->IconId : "");
}
std::string Border(int32_t id) {
    const auto* border = ShopMstDataManager::Instance()->GetBorderMst(id);
    return Format("Asset/Profile/Border/{0}", border ? border->IconId : "");
}

}  // namespace

// --- Characters, monsters and titans ---------------------------------------------------------------------

TemplateRef AssetManager::LoadCharaBustUp(int32_t id) { return LoadFrom<Layout>(*this, BustUp(id)); }
// Shares BustUp with the loader that returns at once, so both replace a missing character alike.
Started AssetManager::AsyncLoadCharaBustUp(int32_t id, OnTemplate onComplete) {
    return LoadFrom<Layout>(*this, BustUp(id), std::move(onComplete));
}
// The substitute here is character 10001, not 12001 as for the bust and the PvP layout.
TemplateRef AssetManager::LoadGachaChara(int32_t id) {
    return LoadFrom<Layout>(*this, {Chara(id, "Gacha"), Chara(10001, "Gacha")});
}
TemplateRef AssetManager::LoadCharaPvpOsvek(int32_t id) { return LoadFrom<Layout>(*this, PvpChara(id)); }
Started AssetManager::AsyncLoadPvpCharaOsvek(int32_t id, OnTemplate onComplete) {
    return LoadFrom<Layout>(*this, PvpChara(id), std::move(onComplete));
}
TemplateRef AssetManager::LoadMonsterOsvek(int32_t id) {
    return LoadFrom<Layout>(*this, {Monster(id, "OsvekMonster"), Monster(10003, "OsvekMonster")});
}
TemplateRef AssetManager::LoadTitanOsvek(int32_t id) {
    return LoadFrom<Layout>(*this, {Titan(id, "OsvekMonster"), KnownTitan});
}
// A missing preview is replaced by the battle layout of titan 20003, since KnownTitan names no
// preview. TitanView::MakeFigure gets its layout here.
TemplateRef AssetManager::LoadTitanPreview(int32_t id) {
    return LoadFrom<Layout>(*this, {Titan(id, "PreviewOsvekMonster"), KnownTitan});
}

// The dialog's folder comes from the event's master data, and a missing dialog has no substitute.
Started AssetManager::AsyncLoadEventLoginBonus(int32_t eventId, OnTemplate onComplete) {
    const auto* event = LoginBonusMstDataManager::Instance()->GetLoginBonusEventMst(eventId);
    if (event)
        return LoadFrom<Layout>(*this, {Format("Asset/LoginBonus/{0}/Dialog", event->AssetDir), {}},
                                std::move(onComplete));
    // For an unknown event the callback runs with nullptr before this method returns, so callers
    // must be ready for it that early.
    if (onComplete) onComplete(nullptr);
    return {};
}

// Makes a bare character from the bust layout: only direct children with a Figure stay, and two
// components of the popup are taken off. Returns nullptr if no layout could be loaded or created.
// The new object lies below parent.
engine::Object* AssetManager::LoadAndInstantiateNormal(int32_t id, engine::Object* parent) {
    const TemplateRef bustUp = LoadCharaBustUp(id);
    engine::Object* chara = bustUp ? bustUp->Instantiate(parent) : nullptr;
    if (!chara) return nullptr;
    // Puts aside the scale and offset that the layout brings, so the caller can place the
    // character from a known start.
    chara->place.SetScale(1);
    chara->place.SetLocalPosition({0, 0});
    // Runs from the last child to the first, so that a child that goes away doesn't shift the
    // index of those still to be checked.
    for (int i = chara->ChildCount() - 1; i >= 0; --i)
        if (!chara->Child(i).Get<engine::Figure>()) chara->Child(i).Destroy();
    std::vector<engine::Component*> ofPopup;
    // Only collects here and removes in a second loop, because removing a component would change
    // the list being walked.
    for (const auto& component : chara->Components()) {
        const auto* info = engine::Classes::Of(*component);
        // The classes are recognised by name as text, so renaming one of them needs the same
        // change here. A component without class information is kept.
        if (info && (info->name == "CharaView" || info->name == "CharaOperation"))
            ofPopup.push_back(component.get());
    }
    for (engine::Component* component : ofPopup) chara->Remove(*component);
    return chara;
}

SpriteRef AssetManager::LoadCharacterIcon(int32_t id) { return LoadFrom<Sprite>(*this, CharaIcon(id)); }
Started AssetManager::AsyncLoadCharacterIcon(int32_t id, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, CharaIcon(id), std::move(onComplete));
}
// Falls back to a common full picture, which the loader with a callback below doesn't do.
SpriteRef AssetManager::LoadCharacterFullImage(int32_t id) {
    return LoadFrom<Sprite>(*this, {Chara(id, "all"), "Asset/Chara/Common/default_chara_all"});
}
Started AssetManager::AsyncLoadCharaFullImage(int32_t id, OnSprite onComplete) {
    return AsyncLoad<Sprite>(Chara(id, "all"), std::move(onComplete));
}
SpriteRef AssetManager::LoadMonsterIcon(int32_t id) {
    return LoadFrom<Sprite>(*this, {Monster(id, "icon_monster"), Monster(10003, "icon_monster")});
}
Started AssetManager::AsyncLoadMonsterIcon(int32_t id, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, {Monster(id, "icon_monster"), Monster(10003, "icon_type1")},
                            std::move(onComplete));
}
SpriteRef AssetManager::LoadTitanIcon(int32_t id) { return LoadFrom<Sprite>(*this, TitanIcon(id)); }
Started AssetManager::AsyncLoadTitanIcon(int32_t id, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, TitanIcon(id), std::move(onComplete));
}

// --- Items -----------------------------------------------------------------------------------------------

SpriteRef AssetManager::LoadItemIcon(int32_t id, Msg::ItemType type) {
    if (id >= 0 && type == Msg::Material) return LoadMaterialtemIcon(id);
    if (id >= 0 && type == Msg::GeneralItem) return LoadGeneralItemIcon(id);
    if (id >= 0 && type == Msg::BattleItem) return LoadBattleItemIcon(id);
    return Load<Sprite>(NoItem);
}
Started AssetManager::AsyncLoadItemIcon(int32_t id, Msg::ItemType type, OnSprite onComplete) {
    // Checked before the type, so a negative id loads the default icon whatever its type.
    if (id < 0) return AsyncLoad<Sprite>(NoItem, std::move(onComplete));
    if (type == Msg::Material) return AsyncLoadMaterialItemIcon(id, std::move(onComplete));
    if (type == Msg::GeneralItem) return AsyncLoadGeneralItemIcon(id, std::move(onComplete));
    if (type == Msg::BattleItem) return AsyncLoadBattleItemIcon(id, std::move(onComplete));
    return {};
}

SpriteRef AssetManager::LoadBattleItemIcon(int32_t id) { return LoadFrom<Sprite>(*this, BattleItem(id)); }
// Takes the icon's name itself, without its folder, and so needs no master data.
SpriteRef AssetManager::LoadBattleItemIcon(std::string_view name) {
    return LoadFrom<Sprite>(*this, ItemIcon("ItemBattle", name));
}
Started AssetManager::AsyncLoadBattleItemIcon(int32_t id, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, BattleItem(id), std::move(onComplete));
}
// The name is copied into the path before loading starts, so the caller's text needn't last until
// the callback.
Started AssetManager::AsyncLoadBattleItemIcon(std::string_view name, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, ItemIcon("ItemBattle", name), std::move(onComplete));
}

SpriteRef AssetManager::LoadMaterialtemIcon(int32_t id) { return LoadFrom<Sprite>(*this, Material(id)); }
SpriteRef AssetManager::LoadMaterialtemIcon(std::string_view name) {
    return LoadFrom<Sprite>(*this, ItemIcon("ItemMaterial", name));
}
Started AssetManager::AsyncLoadMaterialItemIcon(int32_t id, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, Material(id), std::move(onComplete));
}
Started AssetManager::AsyncLoadMaterialItemIcon(std::string_view name, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, ItemIcon("ItemMaterial", name), std::move(onComplete));
}

SpriteRef AssetManager::LoadGeneralItemIcon(int32_t id) { return LoadFrom<Sprite>(*this, GeneralItem(id)); }
SpriteRef AssetManager::LoadGeneralItemIcon(std::string_view name) {
    return LoadFrom<Sprite>(*this, ItemIcon("ItemGeneral", name));
}
Started AssetManager::AsyncLoadGeneralItemIcon(int32_t id, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, GeneralItem(id), std::move(onComplete));
}
Started AssetManager::AsyncLoadGeneralItemIcon(std::string_view name, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, ItemIcon("ItemGeneral", name), std::move(onComplete));
}

SpriteRef AssetManager::LoadEquipIcon(int32_t id) { return LoadFrom<Sprite>(*this, Equip(id)); }
Started AssetManager::AsyncLoadEquipIcon(int32_t id, OnSprite onComplete) {
    return LoadFrom<Sprite>(*this, Equip(id), std::move(onComplete));
}

// --- Other pictures --------------------------------------------------------------------------------------

SpriteRef AssetManager::LoadAvatarPin(int32_t id) { return Load<Sprite>(Pin(id)); }
Started AssetManager::AsyncLoadAvatarPin(int32_t id, OnSprite onComplete) {
    return AsyncLoad<Sprite>(Pin(id), std::move(onComplete));
}
SpriteRef AssetManager::LoadAvatarBorder(int32_t id) { return Load<Sprite>(Border(id)); }
Started AssetManager::AsyncLoadAvatarBorder(int32_t id, OnSprite onComplete) {
    return AsyncLoad<Sprite>(Border(id), std::move(onComplete));
}

SpriteRef AssetManager::LoadBuffIcon(std::string_view name) {
    return LoadFrom<Sprite>(*this, {Format("Asset/BuffIcon/{0}", name), "Asset/BuffIcon/default_buff"});
}
SpriteRef AssetManager::LoadGachaBanner(std::string_view name) {
    return Load<Sprite>(Format("Asset/Gacha/{0}", name));
}
Started AssetManager::AsyncLoadGachaBanner(std::string_view name, OnSprite onComplete) {
    return AsyncLoad<Sprite>(Format("Asset/Gacha/{0}", name), std::move(onComplete));
}
// Four digits here, unlike the five of characters: id 7 gives "Asset/Gacha/Gacha_0007/gacha_top".
Started AssetManager::AsyncLoadGachaTopImage(int32_t id, OnSprite onComplete) {
    return AsyncLoad<Sprite>(Format("Asset/Gacha/Gacha_{0:D4}/gacha_top", id), std::move(onComplete));
}
SpriteRef AssetManager::LoadShopIcon(std::string_view name) {
    return LoadFrom<Sprite>(*this, {Format("Asset/Shop/{0}", name), NoItem});
}
// Differs from the method above by its callback and by naming no substitute for a missing icon.
Started AssetManager::LoadShopIcon(std::string_view name, OnSprite onComplete) {
    return AsyncLoad<Sprite>(Format("Asset/Shop/{0}", name), std::move(onComplete));
}
Started AssetManager::AsyncLoadGuildIcon(std::string_view name, OnSprite onComplete) {
    return AsyncLoad<Sprite>(Format("Asset/IconGuild/{0}", name), std::move(onComplete));
}
// A negative position means the background: decoration 3 gives "deco_3_bg" for -1 and "deco_3_2"
// for position 2.
SpriteRef AssetManager::LoadDecoSprite(int32_t decorationId, int32_t positionId) {
    const std::string position = positionId < 0 ? "bg" : std::to_string(positionId);
    return Load<Sprite>(Format("Asset/EventDeco/deco_{0}_{1}", decorationId, position));
}

namespace {

// Returns the first picture that exists, so the order of the names is their rank. It asks
// engine::Assets before loading, so names that are missing cost no failed load. Null when none
// exists.
SpriteRef FindBackground(std::initializer_list<std::string_view> names) {
    for (const std::string_view name : names)
        if (const std::string path = Format("AtlasUI/area_bg/{0}", name); engine::Assets::Has<Sprite>(path))
            return engine::Assets::Load<Sprite>(path);
    return nullptr;
}

}  // namespace

// The id is first mapped to its area. Area 12 gives "top_bg_00012" by day and "top_bg_night_00012"
// at night; a missing night picture falls back to the day picture of area 1.
SpriteRef AssetManager::LoadQuestBg(int32_t bgId, bool isDay) {
    const std::string name =
        Format(isDay ? "top_bg_{0:00000}" : "top_bg_night_{0:00000}", CommonFunc::GetAreaId(bgId));
    return FindBackground({name, "top_bg_00001", "default_top_bg"});
}
SpriteRef AssetManager::LoadDungeonBg() { return FindBackground({"top_bg_event", "default_top_bg"}); }

// The text decides where the icon comes from: "Common:coin" is sought in the common atlas,
// "Prefab:coin" is a layout in the icon folder, and text without a marker is a sprite's path below
// "Asset/". An empty text loads nothing, and action isn't called.
void AssetManager::LoadDungeonIcon(std::string_view path, std::function<void(DungeonIcon)> action) {
    // Both markers are 7 characters long. The cut below uses the length of Common for either, so a
    // marker of another length would spoil the name.
    constexpr std::string_view Common = "Common:", Prefab = "Prefab:";
    const size_t common = path.find(Common), prefab = path.find(Prefab);
    // find gives npos, the largest size_t, for a missing marker, so a marker that is there always
    // compares as smaller. If both are there, the first one counts.
    const bool isCommon = common < prefab;
    // Text before the marker is dropped. The name is only a view into path and lasts no longer
    // than it.
    const std::string_view name = std::min(common, prefab) == path.npos
                                      ? std::string_view()
                                      : path.substr(std::min(common, prefab) + Common.size());
    const std::string icon = Format("Asset/EventDungeon/Icon/{0}", name);
    if (name.empty()) {
        if (!path.empty()) AsyncLoad<Sprite>(Format("Asset/{0}", path), action);
    } else if (isCommon) {
        // The atlas may arrive after path is gone, so the name goes along as a string of its own.
        // The callback also keeps this, so the manager must still exist by then.
        AsyncLoad<engine::SpriteAtlas>("AtlasUI/common",
                                       [this, name = std::string(name), icon, action](const auto& atlas) {
                                           const SpriteRef sprite = atlas ? atlas->Find(name) : nullptr;
                                           if (!sprite) {
                                               // A sprite that the atlas lacks, or an atlas that
                                               // didn't load, leads to a single picture of the same
                                               // name in the icon folder.
                                               AsyncLoad<Sprite>(icon, action);
                                           } else if (action) {
                                               action(sprite);
                                           }
                                       });
    } else {
        // Here action gets a layout instead of a sprite, so it has to handle both kinds of
        // DungeonIcon.
        AsyncLoad<Layout>(icon, action);
    }
}

// Null when the sheet can't be loaded; no other sprite is tried.
SpriteRef AssetManager::LoadSpriteFromSheet(std::string_view path, std::string_view spriteName) {
    const auto sheet = Load<engine::SpriteAtlas>(path);
    return sheet ? sheet->Find(spriteName) : nullptr;
}

// --- Sounds, texts and films -----------------------------------------------------------------------------

AssetManager::Asset<AudioClip> AssetManager::LoadAudioClip(std::string_view path) {
    // A missing sound is replaced by a silent clip, so callers can play the result as usual.
    return LoadFrom<AudioClip>(*this, {std::string(path), "Asset/Sound/silent"});
}
Started AssetManager::LoadAudioClip(std::string_view path, OnLoaded<AudioClip> onComplete) {
    return LoadFrom<AudioClip>(*this, {std::string(path), "Asset/Sound/silent"}, std::move(onComplete));
}
AssetManager::Asset<TextAsset> AssetManager::LoadOpeningJsonText() {
    return Load<TextAsset>("Asset/Video/opening_text");
}
Started AssetManager::AsyncLoadOpeningMovie(OnLoaded<engine::Film> onComplete) {
    return AsyncLoad<engine::Film>("Asset/Video/opening", std::move(onComplete));
}
AssetManager::Asset<TextAsset> AssetManager::LoadSoundData() {
    return Load<TextAsset>("Asset/Sound/SonqSoundData");
}
// Reads the same asset as LoadSoundData, so a change of the path has to be made in both.
Started AssetManager::AsyncLoadSoundData(OnLoaded<TextAsset> onComplete) {
    return AsyncLoad<TextAsset>("Asset/Sound/SonqSoundData", std::move(onComplete));
}

}  // namespace game
