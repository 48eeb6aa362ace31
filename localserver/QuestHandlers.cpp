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

}  // namespace

void AddQuestHandlers(Handlers& handlers) { handlers.Add(UpdateTutorialId); }

}  // namespace game::localserver
