#pragma once

#include <memory>
#include <vector>

#include "data/playerdata/Records.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/LocalizeText.h"
#include "framework/widget/RecycleListView.h"
#include "game/assets/AsyncImage.h"
#include "game/chara/CharaAscenssion.h"
#include "game/reward/Rarity.h"

namespace Msg {
class PvpCharaData;
}

namespace game {

// What a list of characters is for, which decides which of them can be chosen.
enum class CharaIconMode : int32_t { Invalid = -1, Base = 0, LevelUp = 1, AscensionUp = 2 };

// A character of the player as a card that can be chosen from a list. Screens derive their own kinds from it.
// A long press opens the character's detail popup: layouts bind it to OnLongPressEvent.
class CharaIconView : public engine::Component, public ISetIsVisible {
public:
    int32_t CharaDataId = -1;
    CharaIconMode Mode = CharaIconMode::Invalid;
    CharaSortType SortType = CharaSortType::Id;  // how the list is sorted; the card shows that value

    void SetData(CharaIconMode mode, CharaSortType sortType, int32_t charaDataId);
    CustomButton* BtnSelectIcon() const { return _btnIconSelect.Get(); }
    float Height();
    // None for a character that the player no longer has, or that the master data don't know.
    const std::shared_ptr<CharaDataShadow>& CachedCharaData();
    const CharaMstData* CachedCharaMst();

    void SetIsVisible(bool isVisible) override;
    virtual bool Refresh();  // false when there is nothing to show
    virtual void UpdateTeamPlate(const std::vector<bool>& isInDeckList);
    virtual void UpdateCharaParam();
    virtual bool UpdateSelectableStatus();  // true when the card can be chosen; else shows why not
    virtual void OnLongPressEvent();

    void Awake() override;

protected:
    // Shows why the character can't be chosen; an empty text hides it.
    void ShowMessage(const std::string& textId);

    engine::Field<engine::Object> _root{this, "_root"};
    engine::Field<CustomButton> _btnIconSelect{this, "_btnIconSelect"};
    engine::Field<CharaAscenssion> _ascensionUi{this, "_ascensionUi"};
    engine::Field<engine::Object> _teamNode{this, "_teamNode"};
    engine::Field<engine::Text> _teamText{this, "_teamText"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    AsyncImage _iconChara{this, "_iconChara"};
    engine::Field<engine::Image> _iconElement{this, "_iconElement"};
    engine::Field<engine::Image> _panelFront{this, "_panelFront"}, _panelBg{this, "_panelBg"};
    engine::Field<engine::Text> _level{this, "_level"}, _power{this, "_power"};
    engine::Field<engine::Image> _paramIcon{this, "_paramIcon"};
    engine::Field<LocalizeText> _paramText{this, "_paramText"}, _name{this, "_name"};
    engine::Field<engine::Object> _messageNode{this, "_messageNode"};
    engine::Field<LocalizeText> _message{this, "_message"};
    engine::Field<engine::Object> _iconNew{this, "_iconNew"};
    engine::Field<engine::Image> _iconEventBuff{this, "_iconEventBuff"};

private:
    std::shared_ptr<CharaDataShadow> _cachedCharaData;
    const CharaMstData* _cachedCharaMst = nullptr;
    float _height = 0;
};

// A plain portrait card.
class CharaIconView2 : public engine::Component {
public:
    void SetCharaMstId(int32_t charaMstId);  // without a grade
    void SetCharaDataId(int32_t charaDataId);
    void SetIsVisibleAscension(bool isVisible);
    // Shows the grade that the character has after `upCount` grade-ups.
    void UpdateAssesionUpCount(int32_t charaDataId, int32_t upCount);

private:
    void ShowMst(const CharaMstData& mst);

    engine::Field<CharaAscenssion> _iconAscension{this, "_iconAscension"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    engine::Field<engine::Image> _iconAttribute{this, "_iconAttribute"}, _bgAttribute{this, "_bgAttribute"};
    AsyncImage _iconChara{this, "_iconChara"};
};

// Another player's character, or an empty place.
class CharaIconView3 : public engine::Component {
public:
    void SetData(const Msg::PvpCharaData* data);
    void SetData(int32_t charaMstId, int32_t level, int32_t gradeUpCount);

private:
    engine::Field<engine::Object> _charaNode{this, "_charaNode"}, _emptyNode{this, "_emptyNode"};
    engine::Field<Rarity> _iconRarity{this, "_iconRarity"};
    AsyncImage _iconChara{this, "_iconChara"};
    engine::Field<engine::Image> _iconCharaBg{this, "_iconCharaBg"}, _iconElement{this, "_iconElement"};
    engine::Field<engine::Text> _level{this, "_level"};
};

}  // namespace game
