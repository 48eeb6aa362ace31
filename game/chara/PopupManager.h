#pragma once

#include <vector>

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "framework/util/Singleton.h"
#include "game/chara/CharaDefine.h"

namespace game {

class Popup;

// The white light that floods the screen when a popup opens or closes.
class PopupBloom : public engine::Component {
public:
    static constexpr float Brightest = 5;  // the intensity at which nothing else can be seen

    void SetIsUsed(bool isUsed);
    // The light's alpha is (intensity - threshold) / Brightest.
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
    // Both return false when there was nothing to do: the popup is in the stack already, or isn't there.
    bool Regist(Popup& popup);
    bool Remove(Popup& popup);

    void RequestBack();
    bool IsOpenPopup() const;
    // Closes the open popups, and shows those again that SleepAll has hidden. When the scene changes, the
    // hidden ones are closed, too.
    void CloseAll();
    void SleepAll();  // hides all, and takes them out of the stack
    void OnClickBackground() { RequestBack(); }

    void SetIsVisibleEffect(bool isVisible);  // the sparks around a character
    PopupBloom* Bloom() const { return Get<PopupBloom>(); }

    // How the next popup that is opened with Simple shows the values. Closing a popup that was opened with
    // Detail resets this.
    CharaDisplayMode SavedMode = CharaDisplayMode::Simple;
    void ResetData() { SavedMode = CharaDisplayMode::Simple; }

    void Init() override;

private:
    void RefreshBackground();  // shown while a popup is open, to catch the taps beside it

    engine::Field<engine::Object> _popupLayer{this, "_popupLayer"};
    engine::Field<engine::Object> _background{this, "_background"};
    engine::Ref<engine::Object> _effectObj;
    std::vector<engine::Ref<Popup>> _popupList, sleeping_;
};

}  // namespace game
