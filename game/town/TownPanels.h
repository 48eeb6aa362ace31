#pragma once

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"

namespace game {

// What a building makes, and how much it holds.
class ProductionPanel : public engine::Component {
public:
    void UpdateInfo(Msg::BuildingType type, int32_t level, float itemNum);

private:
    engine::Field<engine::Text> _productinText{this, "ProductinText"}, _storageText{this, "StorageText"};
};

// Asks whether the town shall be built anew.
class InitializePanel : public engine::Component {
public:
    void OnOk();
    void OnNo() { GetObject().Destroy(); }
};

}  // namespace game
