#pragma once

#include <cstdint>
#include <vector>

#include "data/masterdata/DungeonMstDataManager.h"
#include "engine/graphics/Canvas.h"
#include "engine/motion/Tween.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "game/chara/CharaIconView.h"
#include "game/chara/deck/EditMode.h"
#include "game/chara/deck/EquipIconView.h"

namespace game::chara {

// A character of a deck that is being edited, with its equipment below it. It only shows data: DeckController
// sets what taps do. It has to be refreshed after a change.
class CharaDeckLineView : public engine::Component {
public:
    using SpecialCharas = std::vector<SpecialCharacter>;

    static CharaDeckLineView* Create(int32_t deckId, int32_t deckSlotNo,
                                     const SpecialCharas& specialCharaList, engine::Object* parent);

    int32_t DeckId = 0, DeckSlotNo = 0;
    int32_t GetCharaDataId() const;  // 0 when nobody is there

    void Refresh();
    void Reset();
    // For equipment, `param` is the place to select, or 0 for a line whose equipment isn't edited.
    void SetEditMode(EditMode mode, int32_t param);
    void SetIsSelectChara(bool isSelect);  // the next character that is picked goes here
    bool IsSelect() const { return isSelect_; }
    void ChangeIsSelectedEquip(int32_t slotNo);
    EquipIconView* GetSelectedEquipIcon() const;

    // After the line's character has changed. Taps on the line don't count meanwhile.
    void PlayChangeAnimation();
    bool IsPlaying() const { return isPlaying_; }
    // Comes up from below to where it is.
    engine::Tween RiseIn(float delay, float seconds);

    CustomButton* BtnCharaIcon() const { return _btnCharaIcon.Get(); }
    engine::Button* BtnCharaRemove() const { return _btnCharaRemove.Get(); }
    const engine::Fields<EquipIconView>& EquipIconList() const { return _equipIconList; }

    void OnCharaIconLongPressEvent();

    void Awake() override;

private:
    void RefreshParams();
    void RefreshToEmpTyHud();

    engine::Field<CustomButton> _btnCharaIcon{this, "_btnCharaIcon"};
    engine::Field<engine::Button> _btnCharaRemove{this, "_btnCharaRemove"};
    engine::Fields<EquipIconView> _equipIconList{this, "_equipIconList"};
    engine::Field<engine::Object> _charaRoot{this, "_charaRoot"}, _charaEmpty{this, "_charaEmpty"},
        _equipNode{this, "_equipNode"}, _charaSelectFrame{this, "_charaSelectFrame"};
    engine::Field<engine::Image> _attributeBg{this, "_attributeBg"}, _iconAttribute{this, "_iconAttribute"},
        _iconEventBuff{this, "_iconEventBuff"};
    AsyncImage _iconChara{this, "_iconChara"};
    engine::Field<CharaAscenssion> _iconAscension{this, "_iconAscension"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    engine::Field<engine::Text> _textLevel{this, "_textLevel"}, _power{this, "_power"},
        _powerAll{this, "_powerAll"};
    engine::Field<LocalizeText> _name{this, "_name"};
    engine::Field<engine::Canvas> _equipOverrideCanvas{this, "_equipOverrideCanvas"};

    EditMode _editMode = EditMode::None;
    SpecialCharas _specialCharaList;
    engine::Tween riseIn_;
    bool isSelect_ = false, isPlaying_ = false;
};

}  // namespace game::chara
