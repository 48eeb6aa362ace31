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

// Which part of a hero's picture each of his close-ups shows. It is in the file "Gacha/CharaCoordinate/" plus
// his id; without that file the close-ups stay as the layout has them.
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
    void Locate(const GachaRarity5Chara::Coordinate* look);  // none: as the layout has it

    engine::Fields<engine::Image> charaColorImageList{this, "charaColorImageList"};
    AsyncImage charaImage{this, "charaImage"};
    std::optional<GachaRarity5Chara::Coordinate> ofLayout_;
};

}  // namespace game
