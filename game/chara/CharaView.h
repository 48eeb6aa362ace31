#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/Fields.h"
#include "engine/Figure.h"

namespace game {

class CharaView;

// A figure on its way. Whoever asked for it keeps this until it is done, and takes the figure then; without
// this it isn't made, and one that nobody took goes with it.
class CharaRequest {
public:
    bool IsDone = false;  // also when there is no figure
    // The figure, which is hidden until now and the caller's from now on. None when there is none.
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

// A character as a large figure that breathes, and is glad when the player taps it.
class CharaView : public engine::Component {
public:
    enum class MotionType : int32_t { Idle = 0, Tap = 1 };

    static constexpr LocateSetting LocateLevelUp{{9.4f, 21, 0}, {0.7f, 0.7f, 1}};
    static constexpr LocateSetting LocateAssension{{5, 18, 0}, {0.8f, 0.8f, 1}};
    static constexpr LocateSetting LocateGacha{{0, 0, 0}, {1, 1, 1}};
    LocateSetting LocateOriginal;  // as its layout has it

    // The light in which a popup shows it: at the beginning, and once it is open.
    static constexpr std::pair<float, float> BloomThreshold{0, 0}, BloomIntensity{5, 0};

    static std::shared_ptr<CharaRequest> Create(int32_t charaMstId, int layer, bool isDispLoadingIcon);

    int32_t CharaMstId = 0;
    engine::Object& CharaTrans() const { return *_charaTr; }  // the figure without its effects
    engine::Figure& OsvekAnim() const { return *_charaTr->Get<engine::Figure>(); }

    void PlayMotion(MotionType type, bool isLoop);
    void PlayVoice();  // of a tap; fast taps hurt
    void SetIsVisibleEffect(bool isVisible);
    void SetIsVisibleTapEffect(bool isVisible);
    // The name by which the figure knows a motion; empty when it has none.
    static std::string GetByName(std::string_view motion, const engine::Figure& figure);

    void Awake() override;
    void Start() override;
    void OnDestroy() override;

private:
    static constexpr int MaxTapCount = 5;  // fast taps that are still welcome

    engine::Field<engine::Object> _charaTr{this, "Chara"};
    std::vector<std::string> loadedSoundBank;
    int _tapCount = 0;
    double _lastTapTime = 0;  // seconds
};

}  // namespace game
