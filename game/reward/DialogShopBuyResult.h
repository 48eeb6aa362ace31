/*
 * Declares the dialog for a finished purchase: the public Set overloads take the two kinds of
 * server message, and the private methods turn them into cards in the list.
 */
#pragma once

#include "engine/controls/Button.h"
#include "engine/controls/ScrollView.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/dialog/ClosableDialog.h"

namespace Msg {
class MarketPurchaseResultNotify;
class PackObjData;
class PurchaseAns;
}  // namespace Msg

namespace google::protobuf {
// A declaration is enough, since the element list is only passed by reference; code that calls
// ShowPack needs the full protobuf header.
template <class Element>
class RepeatedPtrField;
}

namespace game {

// What a purchase has brought.
class DialogShopBuyResult : public ClosableDialog {
public:
    void Set(const Msg::PurchaseAns& answer);
    void Set(const Msg::MarketPurchaseResultNotify& result);
    void Init() override;

private:
    void ShowPack(int32_t packId, const google::protobuf::RepeatedPtrField<Msg::PackObjData>& things);
    void ShowIcon(int32_t typeId);
    void Add(const Msg::PackObjData& thing);

    engine::Field<engine::Button> _btnOk{this, "_btnOk"};
    engine::Field<engine::ScrollView> _ItemList{this, "_ItemList"};
    engine::Field<engine::Text> Name{this, "Name"};
};

}  // namespace game
