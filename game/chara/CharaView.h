#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/motion/Figure.h"
#include "engine/objects/Fields.h"

namespace game {

class CharaView;

// A figure that is being loaded. Keep the request until IsDone, then call Take. When the request is destroyed
// before Take, so is its figure.
class CharaRequest {
public:
    bool IsDone = false;  // also when the figure couldn't be loaded
    // Shows the figure and hands it over to the caller. None when it couldn't be loaded.
    CharaView* Take();

    ~CharaRequest();

private:
    friend class CharaView;
    engine::Ref<CharaView> chara_;
};

// How a page places the figure.
struct LocateSetting {
    engine::Vec3 Pos;
    engine::Vec3 Scale{1, 1, 1};

    void ApplyTo(CharaView& chara) const;
};

// A character as a large figure, with a motion for standing and one for a tap.
class CharaView : public engine::Component {
public:
    enum class MotionType : int32_t { Idle = 0, Tap = 1 };

    static constexpr LocateSetting LocateLevelUp{{9.4f, 21, 0}, {0.7f, 0.7f, 1}};
    static constexpr LocateSetting LocateAssension{{5, 18, 0}, {0.8f, 0.8f, 1}};
    static constexpr LocateSetting LocateGacha{{0, 0, 0}, {1, 1, 1}};
    LocateSetting LocateOriginal;  // from the figure's layout

    // The bloom of a popup (PopupBloom): when the figure appears, and once the popup is open.
    static constexpr std::pair<float, float> BloomThreshold{0, 0}, BloomIntensity{5, 0};

    static std::shared_ptr<CharaRequest> Create(int32_t charaMstId, int layer, bool isDispLoadingIcon);

    int32_t CharaMstId = 0;
    engine::Object& CharaTrans() const { return *_charaTr; }  // the figure without its effects
    engine::Figure& OsvekAnim() const { return *_charaTr->Get<engine::Figure>(); }

    void PlayMotion(MotionType type, bool isLoop);
    void PlayVoice();  // for a tap; after several fast taps the character complains
    void SetIsVisibleEffect(bool isVisible);
    void SetIsVisibleTapEffect(bool isVisible);
    // The name of a motion as the figure spells it ("tap" or "Tap"); empty when it has none.
    static std::string GetByName(std::string_view motion, const engine::Figure& figure);

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    static constexpr int MaxTapCount = 5;  // fast taps before the character complains

    engine::Field<engine::Object> _charaTr{this, "Chara"};
    std::vector<std::string> loadedSoundBank;
    int _tapCount = 0;
    double _lastTapTime = 0;  // seconds
};

}  // namespace game
