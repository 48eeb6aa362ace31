#pragma once

#include <string_view>

#include "data/protocol/schema/GameEnum.pb.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Canvas.h"
#include "engine/graphics/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "framework/widget/LocalizeText.h"

namespace game {

// Floats over a building that has something to give.
class BuildingBalloon : public engine::Component {
public:
    engine::Event<Msg::BuildingType, engine::Vec2> OnCollect;  // tapped: building type, icon's position

    static BuildingBalloon* Create(std::string_view templatePath, engine::Object* parent,
                                   Msg::BuildingType type, int32_t taskId);
    static BuildingBalloon* Create(std::string_view templatePath, engine::Object* parent);  // with a gem icon

    void Set(Msg::BuildingType type, int32_t taskId);
    void Set();
    void SetFull(bool full);
    void FadeOutBalloon();  // destroys the balloon when it has faded out
    engine::Vec2 GetBalloonPos() const { return _materialImage->GetObject().place.WorldPosition(); }

    void Awake() override;

private:
    void SetIcon(engine::SpriteRef icon, float size);

    engine::Field<engine::Button> _button{this, "_button"};
    engine::Field<engine::Object> _balloonImage{this, "_balloonImage"}, _fullImage{this, "_fullImage"},
        _iconBack{this, "_iconBack"};
    engine::Field<engine::Image> _materialImage{this, "_materialImage"};
    Msg::BuildingType type_ = Msg::UnknownBuildingType;
    bool isFading_ = false;
};

// A short message that rises over the town and fades out.
class BuildingMessagePanel : public engine::Component {
public:
    static void Create(std::string_view templatePath, std::string_view textId, engine::Object* parent);
    void Set(std::string_view textId) { _messageText->SetTextId(textId); }

    void Start() override;

private:
    engine::Field<LocalizeText> _messageText{this, "_messageText"};
    engine::Field<engine::Object> _messageRect{this, "_messageRect"};
};

}  // namespace game
