#pragma once

#include <cstdint>
#include <functional>
#include <string_view>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"

// Small views that the dialogs of the town share: what something costs, and what there is to build.
namespace game {

// One thing that something costs.
struct NeededData {
    bool IsResource = false;  // else a material
    int32_t ItemId = 0;
    int32_t RequiredNum = 0, InventoryNum = 0;

    bool IsInsufficient() const { return InventoryNum < RequiredNum; }
};

// A line with a material: how many pieces the player has, and how many are needed.
class NeededMaterial : public engine::Component {
public:
    // `num` is for one piece. `isShort` writes the number in red.
    static NeededMaterial* Create(std::string_view path, int32_t id, Msg::ItemType itemType, int32_t num,
                                  engine::Object* parent, bool isShort);
    void Refresh(int32_t count);  // for so many pieces

    void Awake() override;

private:
    engine::Field<engine::Image> _image{this, "_image"};
    engine::Field<engine::Text> _numText{this, "_numText"};
    engine::Field<engine::Button> _helpButton{this, "_helpButton"};
    int32_t id_ = 0, owned_ = 0, num_ = 0;
};

// A line with a resource, and how much of it is needed.
class NeededResource : public engine::Component {
public:
    static NeededResource* Create(std::string_view path, int32_t kind, int32_t num, engine::Object* parent,
                                  bool isShort);
    void Refresh(int32_t count);

private:
    engine::Field<engine::Image> _image{this, "_image"};
    engine::Field<engine::Text> _numText{this, "_numText"};
    int32_t num_ = 0;
};

// What the player has of up to three resources. A kind of 0 ends the strip.
class InventoryResource : public engine::Component {
public:
    static InventoryResource* Create(std::string_view path, engine::Object* parent);
    void Set(int32_t resourceType1, int32_t num1, int32_t resourceType2, int32_t num2, int32_t resourceType3,
             int32_t num3);
    // Shows the amounts that the player has now.
    void SetPlayers(int32_t resourceType1, int32_t resourceType2);

private:
    engine::Fields<engine::Object> _slot{this, "_slot"};
    engine::Fields<engine::Image> _icon{this, "_icon"};
    engine::Fields<engine::Text> _num{this, "_num"};
};

// A building that is offered, with its time and price. Its picture lights up while the row is pressed.
class ConstructOption : public engine::ListCell, public engine::PointerHandler {
public:
    using BuildAction = std::function<void(Msg::BuildingType)>;

    static ConstructOption* Create(engine::Object* parent);  // hidden, as the template of a list
    void Set(BuildAction constructAction);                   // shows it, and binds its button
    void Refresh(Msg::BuildingType type);
    void OnPointerDown(const engine::PointerEvent&) override { ShowPressed(true); }
    void OnPointerUp(const engine::PointerEvent&) override { ShowPressed(false); }

private:
    void ShowPressed(bool isPressed);

    engine::Field<LocalizeText> _title{this, "_title"}, _description{this, "_description"};
    engine::Field<engine::Image> _image{this, "_image"}, _itemImage{this, "_itemImage"};
    engine::Field<engine::Object> _imagePanel{this, "_imagePanel"}, _imageBack{this, "_imageBack"},
        _price{this, "_price"};
    engine::Field<engine::Text> _timeText{this, "_timeText"}, _numText{this, "_numText"};
    engine::Field<engine::Button> _buildButton{this, "_buildButton"};
    Msg::BuildingType type_ = Msg::UnknownBuildingType;
    bool isNotEnoughItem_ = false;
};

}  // namespace game
