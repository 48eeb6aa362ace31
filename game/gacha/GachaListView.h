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

// What can be drawn at the moment, and every draw: it asks the server, and has the presentation show what
// came. A count is 1 or 10, or -1 for the free draw of the day.
class GachaListView : public engine::Component {
public:
    enum class ListType : int32_t { CharaGachaList = 0, CrystalGachaList = 1 };
    static constexpr int32_t FreeDraw = -1;

    GachaCostType LastGachaType = GachaCostType::GEM;  // with which the last draw was paid

    void SetListType(ListType type);
    void RefreshGachaList();
    void UpdateGachaBanner();     // refreshes the banners that are there
    void ShowPage(bool isShown);  // the list and all around it, while a draw plays

    // Whether the player has enough of that currency. Only the server checks friend points and free draws.
    Msg::ResultCode CanGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count) const;
    void GachaErrorProcess(Msg::ResultCode code);  // shows a message; without enough gems, offers the shop

    // These run on the scene, so that the caller may hide itself at once.
    void ExecuteGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count);
    // Does nothing when the player can't draw anew any more; else `onStarted` comes before the request.
    void RedrawGacha(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                     const std::function<void()>& onStarted = {});
    void KeepGachaResult(int32_t eventGachaId, Msg::PlayGachaBy playGachaBy, int32_t count,
                         std::function<void()> onSuccess);

    // Shows the result that waits for the player's decision; with isSkip all of it at once.
    void ShowLastRedrawGachaResult(bool isSkip);
    void JumpToLastRedrawGachaBanner();
    void JumpToGachaBanner(int32_t index);

    // The tutorial calls it by name, and goes on when the draw has been shown.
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
