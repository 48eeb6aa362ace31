#pragma once

#include <vector>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"
#include "game/chara/CharaDefine.h"

namespace game {

class Popup;

// The light that floods the screen when a popup comes and goes: as white as its intensity.
class PopupBloom : public engine::Component {
public:
    static constexpr float Brightest = 5;  // the intensity at which nothing else can be seen

    void SetIsUsed(bool isUsed);
    // What is darker than the threshold doesn't shine.
    void Set(float threshold, float intensity);
    float Threshold() const { return threshold_; }

    void Awake() override { Show(); }

private:
    void Show();

    engine::Field<engine::Image> _glow{this, "_glow"};
    float threshold_ = 0, intensity_ = 0;
    bool isUsed_ = false;
};

// The open popups, newest last. The back key closes the newest before it reaches any page, and a scene that
// ends closes them all. A scene that opens on top of the present one may hide them instead: SleepAll.
class PopupManager : public SingletonBehaviour<PopupManager> {
public:
    // False when the popup is registered already, or was removed already.
    bool Regist(Popup& popup);
    bool Remove(Popup& popup);

    void RequestBack();
    bool IsOpenPopup() const;
    void CloseAll();  // and shows those again that SleepAll has hidden, unless the scene changes
    void SleepAll();  // hides all, and takes them out of the stack
    void OnClickBackground() { RequestBack(); }

    void SetIsVisibleEffect(bool isVisible);  // the sparks around a character
    PopupBloom* Bloom() const { return Get<PopupBloom>(); }

    // How much of a character's values the player last wanted to see.
    CharaDisplayMode SavedMode = CharaDisplayMode::Simple;
    void ResetData() { SavedMode = CharaDisplayMode::Simple; }

    void Init() override;

private:
    void RefreshBackground();  // it takes the taps while a popup is open

    engine::Field<engine::Object> _popupLayer{this, "_popupLayer"};
    engine::Field<engine::Object> _background{this, "_background"};
    engine::Ref<engine::Object> _effectObj;
    std::vector<engine::Ref<Popup>> _popupList, sleeping_;
};

}  // namespace game
