#pragma once

#include <cstdint>

#include "engine/assets/Assets.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Object.h"

namespace game {

// A row of stars. Their picture depends on their number.
class Rarity : public engine::Component {
public:
    enum class SizeType { Small = 1, Middle = 2, Big = 3 };

    void SetRarity(int32_t count);
    static engine::SpriteRef GetIconRarity(int32_t rarity, SizeType size);

private:
    engine::Field<engine::Object> _rarityRoot{this, "_rarityRoot"};  // whose children are the stars
    engine::Setting<SizeType> _iconSizeType{this, "_iconSizeType", SizeType::Small};
};
bool FromText(std::string_view text, Rarity::SizeType& size);  // "small", "middle", "big"

// Which of three tiers an achievement has reached.
class TierIcon : public engine::Component {
public:
    static TierIcon* CreateTemplate(engine::Object* parent = nullptr);
    void SetStep(int32_t step);  // 1 to 3; nothing is shown for all else

private:
    engine::Field<engine::Object> _step1Icon{this, "_step1Icon"}, _step2Icon{this, "_step2Icon"},
        _step3Icon{this, "_step3Icon"};
};

}  // namespace game
