#pragma once

#include "engine/assets/Layout.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/battle/ClearData.h"
#include "game/reward/BaseRewardIconView.h"

namespace game {

// Rice, iron or recruits on the clear dialog: once it stands there, what was gained is counted up while the
// storage fills.
class ClearResource : public engine::Component {
public:
    // Fades in, and then counts up to `gained`.
    engine::Tween Play(engine::SpriteRef icon, int32_t owned, int32_t capacity, int32_t gained);

private:
    void Show(int32_t gained, bool isFull);

    engine::Field<engine::Image> _icon{this, "Icon"}, _bar{this, "Bar"};
    engine::Field<engine::Text> _num{this, "Num"};
};

// An item, hero or gem reward on the clear dialog. ClearGains lets one after the other pop up.
class PuzzleClearDrop : public BaseRewardIconView {
public:
    void Awake() override;
    void Refresh() override;
    void Pop(bool hasSound);
};

// Shows everything that a battle has brought: first the resources, then the heroes, then the items.
class ClearGains : public engine::Component {
public:
    engine::Routine Play(std::shared_ptr<const PuzzleClearData> data);

private:
    struct Drop {
        Msg::PackObjData thing;
        bool hasSound = true;
    };
    static std::vector<Drop> HeroDrops(const PuzzleClearData& data);  // with gems, elixir and equipment
    static std::vector<Drop> ItemDrops(const PuzzleClearData& data);
    std::vector<PuzzleClearDrop*> Fill(engine::Object& row, const std::vector<Drop>& drops);
    engine::Routine PopUp(std::vector<engine::Ref<PuzzleClearDrop>> cells, std::vector<Drop> drops);

    engine::Fields<ClearResource> _resources{this, "_resource"};
    engine::Field<engine::Object> _dropResContainer{this, "_dropResContainer"}, _sepLine{this, "_sepLine"};
    engine::Field<engine::Object> _charaMatContainer{this, "_charaMatContainer"};
    engine::Field<engine::Object> _charaMatRect{this, "_charaMatRect"};
    engine::Field<engine::Object> _charaMatUpper{this, "_charaMatUpper"},
        _charaMatLower{this, "_charaMatLower"};
};

}  // namespace game
