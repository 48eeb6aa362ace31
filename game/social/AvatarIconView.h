#pragma once

#include <cstdint>
#include <vector>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/controls/Button.h"
#include "engine/controls/RecyclingList.h"
#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "framework/widget/RecycleListView.h"

namespace game {

// An icon of something that the player can choose for his picture: a character, a border or a pin.
class AvatarIconView : public engine::Component, public ISetIsVisible {
public:
    int32_t AvatarId = -1;  // below 0: the icon is hidden
    Msg::PlayerIconType PlayerIconType = Msg::PlayerIconType_CharaAvatar;

    void SetData(Msg::PlayerIconType type, int32_t id);
    void SetCursor();  // shows the frame if this is a part of the player's present picture
    engine::Button& BtnSelectIcon() const { return *_btnIconSelect; }

    void SetIsVisible(bool isVisible) override { _root->SetActive(isVisible); }
    virtual void Refresh();
    void OnDestroy() override { load_.Stop(); }

private:
    engine::Field<engine::Object> _root{this, "_root"}, _backImage{this, "_backImage"};
    engine::Field<engine::Image> _image{this, "_image"}, _cursorImage{this, "_cursorImage"};
    engine::Field<engine::Button> _btnIconSelect{this, "_btnIconSelect"};
    engine::RoutineRef load_;
};

// A row of AvatarIconViews.
class AvatarIconListView : public engine::ListCell {
public:
    static AvatarIconListView* CreateTemplate(engine::Object& parent);

    const engine::Fields<AvatarIconView>& ElementIconList() const { return _elementIconList; }
    int ElementCount() const { return _elementIconList.Count(); }
    float GetHeight() const;
    // Keeps a pointer to the list, which must outlive the row.
    void SetAvatarIdList(const std::vector<int32_t>& avatarIdList) { _avatarIdList = &avatarIdList; }
    void SetAvatarParts(Msg::PlayerIconType type) { _playerIconType = type; }
    void RefreshCursor();
    void RefreshCellView() override;

private:
    engine::Fields<AvatarIconView> _elementIconList{this, "_elementIconList"};
    const std::vector<int32_t>* _avatarIdList = nullptr;
    Msg::PlayerIconType _playerIconType = Msg::PlayerIconType_CharaAvatar;
};

}  // namespace game
