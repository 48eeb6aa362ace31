#pragma once

#include <functional>

#include "engine/graphics/Image.h"
#include "engine/graphics/Text.h"
#include "engine/motion/Tween.h"
#include "engine/objects/Fields.h"
#include "game/avatar/SocialAvatarIcon.h"

namespace game {

// The parts of the screen that only arena and titan battles have: the opponent, clocks, notices and weak
// points.
class RivalPanel : public engine::Component {
public:
    using Action = std::function<void()>;

    void SetPvpInfo();  // shows the opponent
    void ShowTitan();   // shows the clock with the time for the battle

    void UpdateBattleTimer(float second);
    void SetBattleCountDown(bool isOn, int32_t num);  // the last seconds, large

    // --- The arena ---
    void ShowPvpTierBreak(Action onComplete);
    void ShowPvpTimewarningMinute(int32_t minute);
    void SetPvpFlavour(int32_t incr);

    void SyncTitanWeakPoint(int32_t currWeakPoint);  // a column of the board; any other number: none

private:
    // Fades in, stays for a while, and fades out.
    void ShowNotice(const std::string& text, Action onComplete);

    engine::Field<engine::Object> _pvpObject{this, "_pvpObject"}, _titanObject{this, "_titanObject"};
    engine::Field<SocialAvatarIcon> _pvpIcon{this, "_pvpIcon"};
    engine::Field<engine::Text> _pvpName{this, "_pvpName"}, _pvpGuildName{this, "_pvpGuildName"};
    engine::Field<engine::Text> _pvpFlavour{this, "_pvpFlavour"};
    engine::Field<engine::Object> _pvpTimerBg{this, "_pvpTimerBg"}, _pvpTierbreak{this, "_pvpTierbreak"};
    engine::Field<engine::Text> _pvpTimer{this, "_pvpTimer"}, _pvpTimerBig{this, "_pvpTimerBig"};
    engine::Field<engine::Text> _titanTimer{this, "_titanTimer"}, _titanTimerBig{this, "_titanTimerBig"};
    engine::Field<engine::Object> _titanWeakPointObject{this, "_titanWeakPointObject"};
    engine::Fields<engine::Object> _titanWeakPoints{this, "_titanWeakPoints"};
};

}  // namespace game
