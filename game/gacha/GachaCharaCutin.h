#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "game/assets/AsyncImage.h"

namespace game {

struct CharaMstData;
struct EquipMstData;

// Which part of a hero's picture each of his close-ups shows. Read from the file "Gacha/CharaCoordinate/"
// plus the hero's id. For heroes without that file, the pictures stay where the layout places them.
struct GachaRarity5Chara {
    struct Coordinate {
        std::array<float, 3> Position{}, Rotation{}, Scale{1, 1, 1};
    };
    std::vector<Coordinate> CoordinateList;

    static GachaRarity5Chara Load(int32_t charaMstId);
};

// A strip with a close-up of a rare hero, which flashes by.
class GachaCharaCutin : public engine::Component {
public:
    void Set(const CharaMstData& chara, size_t index);  // the index-th of his close-ups
    void Set(const EquipMstData& equip);

private:
    void Tint(int32_t attribute);
    void Locate(const GachaRarity5Chara::Coordinate* look);  // nullptr: as in the layout

    engine::Fields<engine::Image> charaColorImageList{this, "charaColorImageList"};
    AsyncImage charaImage{this, "charaImage"};
    std::optional<GachaRarity5Chara::Coordinate> inLayout_;  // the picture's place in the layout
};

}  // namespace game
