/*
 * Tints a strip and places one picture in it, for a hero or for a piece of equipment. Both Set
 * methods work in the same order: colour, place, and then the loading of the picture. The place
 * that the layout gave is remembered at the first placement, so a strip can be set repeatedly
 * without one picture shifting the next.
 */
#include "game/gacha/GachaCharaCutin.h"

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "framework/util/JsonList.h"
#include "game/assets/AssetManager.h"
#include "game/gacha/GachaUtility.h"

namespace game {

NLOHMANN_DEFINE_TYPE_NON_INTRUSIVE_WITH_DEFAULT(GachaRarity5Chara::Coordinate, Position, Rotation, Scale)

GachaRarity5Chara GachaRarity5Chara::Load(int32_t charaMstId) {
    const std::string path = "Gacha/CharaCoordinate/" + std::to_string(charaMstId);
    // A hero without a file gets an empty list, for which Set falls back to the layout's place.
    if (!engine::Assets::Has<engine::TextAsset>(path)) return {};
    return {ReadJsonList<Coordinate>(path, "CoordinateList")};
}

void GachaCharaCutin::Tint(int32_t attribute) {
    for (const auto& image : charaColorImageList) {
        engine::Color color = GachaUtility::GetColor(attribute);
        // Each image keeps its own transparency; only its colour changes.
        color.a = image->Alpha();
        image->SetColor(color);
    }
}

void GachaCharaCutin::Locate(const GachaRarity5Chara::Coordinate* look) {
    engine::Place& picture = charaImage->GetObject().place;
    // Must happen before the first change below. Read later, it would take the previous hero's
    // place for that of the layout.
    if (!inLayout_) {
        const engine::Vec2 position = picture.LocalPosition(), scale = picture.Scale();
        inLayout_ = {{position.x, position.y, 0}, {0, 0, picture.Rotation()}, {scale.x, scale.y, 1}};
    }
    const auto& [position, rotation, scale] = look ? *look : *inLayout_;
    picture.SetLocalPosition({position[0], position[1]});
    picture.SetRotation(rotation[2]);
    picture.SetScale({scale[0], scale[1]});
}

void GachaCharaCutin::Set(const CharaMstData& chara, size_t index) {
    Tint(chara.Attribute);
    const auto looks = GachaRarity5Chara::Load(chara.Id).CoordinateList;
    // With three entries, index 2 takes the last one and index 3 the layout's place.
    Locate(index < looks.size() ? &looks[index] : nullptr);
    charaImage.Load(&AssetManager::AsyncLoadCharaFullImage, chara.Id);
}

void GachaCharaCutin::Set(const EquipMstData& equip) {
    Tint(equip.Attribute);
    Locate(nullptr);
    // Icons are small: they show in whole, in the middle of the strip.
    constexpr float Small = 0.35f;
    engine::Place& picture = charaImage->GetObject().place;
    // Locate has just restored the layout's place, so x and the rotation come from there.
    picture.SetLocalPosition({picture.LocalPosition().x, 0});
    picture.SetScale(Small);
    charaImage.Load(&AssetManager::AsyncLoadEquipIcon, equip.Id);
}

}  // namespace game
