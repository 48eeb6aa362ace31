#pragma once

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/CustomButton.h"
#include "framework/widget/RecycleListView.h"
#include "game/assets/AsyncImage.h"
#include "game/reward/Rarity.h"

namespace game::chara {

// A piece of equipment or a battle item that the player can put into a deck. If the deck holds it already, a
// panel covers the icon, but a long press still opens the details.
class DeckElementIcon : public engine::Component, public ISetIsVisible {
public:
    CustomButton* BtnIcon() const { return _btnIcon.Get(); }
    virtual void OnLongPressEvent() = 0;

    void SetIsVisible(bool isVisible) override;
    void Awake() override;

protected:
    int32_t DeckId = -1;
    AsyncImage _iconItem{this, "_iconItem"};
    engine::Field<Rarity> _rarity{this, "_rarity"};
    engine::Field<engine::Object> _disablePanel{this, "_disablePanel"};

private:
    engine::Field<engine::Object> _root{this, "_root"};
    engine::Field<CustomButton> _btnIcon{this, "_btnIcon"};
    engine::Field<engine::Button> _btnHelp{this, "_btnHelp"};
};

class EquipElementIconView : public DeckElementIcon {
public:
    int32_t EquipDataId = -1;
    void SetData(int32_t deckId, int32_t equipDataId);
    void Refresh();
    void OnLongPressEvent() override;

private:
    engine::Field<engine::Text> _level{this, "_level"};
    engine::Field<engine::Image> _iconAttribute{this, "_iconAttribute"};
};

class ItemIconView : public DeckElementIcon {
public:
    int32_t ItemDataId = -99;
    void SetData(int32_t deckId, int32_t itemDataId);
    void Refresh();
    void OnLongPressEvent() override;

private:
    engine::Field<engine::Text> _textNum{this, "_textNum"};
};

}  // namespace game::chara
