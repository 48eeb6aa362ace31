#include "data/protocol/schema/GameFunction.pb.h"
#include "localserver/Handlers.h"

// How far the player has come.
namespace game::localserver {
namespace {

Msg::ResultCode UpdateTutorialId(Call& call, const Msg::UpdateTutorialIdReq& request,
                                 Msg::UpdateTutorialIdAns&) {
    call.player.mutable_quest()->set_tutorial_id(request.tutorial_id());
    return Msg::Success;
}

// The last chapter of the main story that the player has read.
Msg::ResultCode UpdateMainSceniorId(Call& call, const Msg::UpdateMainSceniorIdReq& request,
                                    Msg::UpdateMainSceniorIdAns&) {
    if (request.main_scenior_id() > call.player.quest().main_scenior_id())
        call.player.mutable_quest()->set_main_scenior_id(request.main_scenior_id());
    return Msg::Success;
}

}  // namespace

void AddQuestHandlers(Handlers& handlers) {
    handlers.Add(UpdateTutorialId);
    handlers.Add(UpdateMainSceniorId);
}

}  // namespace game::localserver
