#pragma once

#include <cstdint>
#include <functional>

#include "data/playerdata/Records.h"
#include "engine/controls/Button.h"
#include "engine/controls/Toggle.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"
#include "game/chara/CharaAscenssion.h"
#include "game/reward/Rarity.h"

namespace game {

// The texts and buttons of a character's detail popup: name above, values and skill below, buttons at the
// side. The values can be shown in short or in full. All but the buttons can slide away, to show the whole
// figure.
class CharaUIMenuView : public engine::Component {
public:
    using DisplayMode = CharaDisplayMode;

    DisplayMode CurrentDisplayMode = DisplayMode::Detail;
    bool IsInFadeMenuAnimation = false;
    engine::Toggle& BtnFavor() const { return *_btnFavor; }
    engine::Toggle& BtnLock() const { return *_btnLock; }
    engine::Toggle& BtnScale() const { return *_btnScale; }

    void SetupForPossessionChara(int32_t charaDataId);
    void SetupForIntroduction(int32_t charaMstId, int32_t charaLevel, int32_t skillLevel,
                              int32_t gradeUpCount);
    void ChangeParamDisplayMode(DisplayMode mode, bool isAnim);
    void SetIsVisibleUiMenu(bool isVisible);
    void FadeUIMenu(bool isOut);  // slides all but the buttons out of the screen, or back
    void SetBtnEvent(std::function<void(engine::Button&)> callback) {
        _btnEventCallback = std::move(callback);
    }
    void OnButtonEvent(engine::Button& button);

private:
    // Fills in what the player's characters and introduced ones have in common. `inLevel` is the experience
    // since the present level began.
    void Show(const CharaDataShadow& chara, const CharaMstData& mst, int32_t gradeNo, int32_t inLevel);
    void RememberPlaces();

    engine::Field<engine::Object> _header{this, "_header"}, _footer{this, "_footer"};
    engine::Field<engine::Object> _uiMenuParam{this, "_uiMenuParam"}, _uiMenuButton{this, "_uiMenuButton"},
        _uiMenuParamUp{this, "_uiMenuParamUp"};
    engine::Field<engine::Toggle> _btnFavor{this, "_btnFavor"}, _btnLock{this, "_btnLock"},
        _btnScale{this, "_btnScale"};
    engine::Field<engine::Button> _btnParamSlide{this, "_btnParamSlide"};

    engine::Field<LocalizeText> _name{this, "_name"}, _nameReading{this, "_nameReading"},
        _charaType{this, "_charaType"}, _skillName{this, "_skillName"}, _skillDesc{this, "_skillDesc"},
        _charaDesc{this, "_charaDesc"};
    engine::Field<engine::Object> _nameReadingNode{this, "_nameReadingNode"};
    engine::Field<engine::Image> _iconAttribute{this, "_iconAttribute"}, _expGauge{this, "_expGauge"};
    engine::Field<engine::Text> _power{this, "_power"}, _exp{this, "_exp"}, _level{this, "_level"},
        _levelMax{this, "_levelMax"}, _hp{this, "_hp"}, _atk{this, "_atk"}, _def{this, "_def"},
        _activeSkillLevel{this, "_activeSkillLevel"};
    engine::Field<CharaAscenssion> _iconAscension{this, "_iconAscension"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    engine::Fields<engine::Object> _paramLineList{this, "_paramLineList"};

    engine::Vec2 _headerDefPos, _footerDefPos, _uiMenuDefPos;
    std::function<void(engine::Button&)> _btnEventCallback;
};

}  // namespace game
