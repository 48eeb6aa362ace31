#pragma once

#include "data/masterdata/DungeonMstDataManager.h"
#include "game/chara/CharaIconView.h"

namespace game::chara {

// A character in the list for a place of a deck, compared with the character who has that place now. A
// character who has another place of the same deck can only change places with him (BtnChange).
class CharaSelectIconView : public CharaIconView {
public:
    using SpecialCharas = std::vector<SpecialCharacter>;

    // `selectMainCharaId`: the character who has the place now, or 0.
    void SetData(int32_t deckId, int32_t charaDataId, CharaSortType sortType, int32_t selectMainCharaId,
                 const SpecialCharas& specialCharaList);
    engine::Button* BtnChange() const { return _btnChange.Get(); }

    void SetIsVisible(bool isVisible) override;
    bool Refresh() override;
    void UpdateCharaParam() override;
    bool UpdateSelectableStatus() override;
    void OnLongPressEvent() override;

private:
    int32_t ValueOf(const CharaDataShadow* chara) const;  // by which the list is sorted; 0 for nobody

    engine::Field<engine::Button> _btnChange{this, "_btnChange"};
    engine::Field<engine::Object> _selectedFrame{this, "_selectedFrame"};
    engine::Field<engine::Image> _iconParamUp{this, "_iconParamUp"}, _iconParamDown{this, "_iconParamDown"};
    int32_t DeckId = -1;
    int32_t _selectMainCharaId = 0;
    SpecialCharas _specialCharaIdList;
};

}  // namespace game::chara
