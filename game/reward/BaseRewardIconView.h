#pragma once

#include <string_view>

#include "data/masterdata/PackObj.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "game/reward/PackObjHelper.h"
#include "game/reward/Rarity.h"

namespace game {

// A reward as a picture with its number and stars. A tap opens its details.
class BaseRewardIconView : public engine::Component {
public:
    using IconType = PackObjHelper::IconType;

    // From a layout; none when it is missing.
    static BaseRewardIconView* Create(std::string_view path, const Msg::PackObjData& reward,
                                      engine::Object* parent);
    void SetData(const Msg::PackObjData& reward, IconType iconType = IconType::Large);
    void SetIsEnableTouch(bool isEnabled);
    static engine::SpriteRef GetResourceIcon(int32_t type, IconType iconType = IconType::Large);

    virtual void Refresh();
    virtual void OnButtonEvent(engine::Button& button);

    void Awake() override;

protected:
    engine::Field<engine::Button> _btnIcon{this, "_btnIcon", engine::Optional};
    engine::Field<Rarity> _rarity{this, "_rarity", engine::Optional};
    engine::Field<engine::Image> _rewardIcon{this, "_rewardIcon"};
    engine::Field<engine::Text> _itemNum{this, "_itemNum"};
    engine::Setting<bool> _isUseSmallIcon{this, "_isUseSmallIcon", true};
    PackObj _reward;
    IconType iconType = IconType::Small;  // of resources
};

// The icon of achievements, and of the dialogs that show what was received.
class AchievementReward : public BaseRewardIconView {
public:
    static AchievementReward* Create(const Msg::PackObjData& reward, engine::Object* parent,
                                     IconType iconType);
};

}  // namespace game
