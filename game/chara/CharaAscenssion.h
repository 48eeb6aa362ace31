#pragma once

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "game/chara/CharaDefine.h"

namespace game {

class OwnedChara;

// A character's grade: its letter in a frame, and a mark for each grade-up that it can have.
class CharaAscenssion : public engine::Component {
public:
    // Shows `maxCount` marks, the first `gradeUpNum` of them lit. The rarity isn't used.
    void Setup(int32_t gradeNo, int32_t gradeUpNum, int32_t maxCount, int32_t rarity);
    void Setup(const OwnedChara& chara);

    static engine::SpriteRef GetGradeUpSprite(CharaGrade grade, bool isOn);
    static engine::SpriteRef GetGradeLabelSprite(CharaGrade grade);
    static engine::SpriteRef GetGradeFrameSprite(CharaGrade grade);

private:
    engine::Field<engine::Image> _gradeNo{this, "_gradeNo"}, _gradeFrame{this, "_gradeFrame"};
    engine::Fields<engine::Image> _ascensionUpList{this, "_ascensionUpList"};
};

}  // namespace game
