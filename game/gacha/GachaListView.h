#pragma once

#include <functional>

#include "data/protocol/schema/ResultCode.pb.h"
#include "engine/controls/ScrollView.h"
#include "engine/objects/Fields.h"
#include "engine/objects/Routine.h"
#include "game/gacha/GachaUtility.h"

namespace Msg {
class PlayGachaAns;
}

namespace game {

class GachaFlowController;
class SceneGacha;

// The list of offers. All draws are requested here, and their results are passed to GachaFlowController. The
// count of a draw is 1, 10, or -1 (FreeDraw) for the free draw of the day.
class GachaListView : public engine::Component {
public:
    enum class ListType : int32_t { CharaGachaList = 0, CrystalGachaList = 1 };
    static constexpr int32_t FreeDraw = -1;

    GachaCostType LastGachaType = GachaCostType::GEM;  // what the last draw was paid with

    void SetListType(ListType type);
    void RefreshGachaList();
    void UpdateGachaBanner();     // refreshes the present banners, without reading the offers anew
    void ShowPage(bool isShown);  // hides the whole screen of offers while a draw is presented

    // Whether the player has enough of that currency. Only the server checks friend points and free draws.
    Msg::ResultCode CanGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count) const;
    void GachaErrorProcess(Msg::ResultCode code);  // shows a message; without enough gems, offers the shop

    // These requests run as routines of the scene, so the caller may hide or destroy itself at once.
    void ExecuteGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count);
    // Repeats a draw instead of keeping its result. Does nothing when no redraws are left. `onStarted` is
    // called before the request is sent.
    void RedrawGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                     const std::function<void()>& onStarted = {});
    void KeepGachaResult(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                         std::function<void()> onSuccess);

    // Shows the result that the player hasn't kept or redrawn yet. With isSkip, shows all of it at once.
    void ShowLastRedrawGachaResult(bool isSkip);
    void JumpToLastRedrawGachaBanner();
    void JumpToGachaBanner(int32_t index);

    // Called by the tutorial, by its name. The tutorial continues when the draw has been presented.
    void RunTutorialGacha();

private:
    SceneGacha* Scene() const;
    GachaFlowController& Flow() const;
    bool CheckIfRedrawGachaDeleted();
    engine::Routine AfterRefresh();
    engine::Routine Draw(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                         Msg::RedrawGachaOption option, std::function<void()> onKept = {});
    void OnGachaSuccessful(const Msg::PlayGachaAns& answer);
    engine::Routine TutorialGachaRoutine(std::function<void()> onComplete);

    engine::Field<engine::ScrollView> _scroller{this, "_scroller"};
    ListType _listType = ListType::CharaGachaList;
    std::vector<int32_t> _tmpGachaList;  // the event gachas, in the banners' order
};

}  // namespace game
