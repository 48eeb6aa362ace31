#pragma once

#include "engine/controls/Button.h"
#include "engine/motion/Timeline.h"
#include "engine/objects/Fields.h"
#include "game/chara/CharaAscenssion.h"
#include "game/chara/growth/AscensionViews.h"
#include "game/chara/growth/EnhanceDirectorPlayParameter.h"

namespace game {

// The second part of a presentation: the character with its new values. Once the timeline shows the prompt, a
// tap ends this part.
class EnhanceCharacterResult : public engine::Component {
public:
    void Setup(const EnhanceDirectorPlayParameter& playParam);
    void Play();
    engine::Timeline& Director() const { return *_director; }
    engine::Object& TapScreen() const { return *_touchTapScreenText; }

    void Awake() override;

private:
    engine::Routine checkDirector();  // plays a voice after half a second

    engine::Field<engine::Timeline> _director{this, "_director"};
    engine::Field<engine::Button> _btnTouch{this, "_btnTouch"};
    engine::Field<CharaAscenssion> _iconAscension{this, "_iconAscension", engine::Optional};
    engine::Field<PageAscension::CharaParamView> _charaParamView{this, "_charaParamView"};
    engine::Field<engine::Object> _touchTapScreenText{this, "_touchTapScreenText"};
    engine::Field<engine::Object> _resultCaption{this, "_resultCaption"};
    EnhanceDirectorPlayParameter _playParameter;
};

}  // namespace game
