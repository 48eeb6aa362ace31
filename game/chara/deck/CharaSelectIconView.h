#pragma once

#include "data/masterdata/DungeonMstDataManager.h"
#include "game/chara/CharaIconView.h"

namespace game::chara {

// A character that can be put into a deck, compared with the one who stands in that place now. One who stands
// in another place of the deck can only change with that one.
class CharaSelectIconView : public CharaIconView {
public:
    using SpecialCharas = std::vector<SpecialCharacter>;

    // `selectMainCharaId`: who stands there now, or 0.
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
