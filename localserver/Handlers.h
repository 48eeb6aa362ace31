#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <unordered_map>
#include <vector>

#include "data/protocol/schema/PlayerData.pb.h"
#include "data/protocol/schema/ResultCode.pb.h"
#include "data/protocol/schema/SocialFunction.pb.h"

// How the local server answers. Each area of the game has a file of its own with a function for each request:
//
//     Msg::ResultCode CreateBuilding(Call& call, const Msg::CreateBuildingReq& request,
//                                    Msg::CreateBuildingAns& answer) {
//         if (Find(call.player, request.place_id())) return Msg::ThisPlaceAlreadyHasAnotherBuilding;
//         call.player.add_building_list()->set_place_id(request.place_id());
//         return Msg::Success;
//     }
//     void AddTownHandlers(Handlers& handlers) { handlers.Add(CreateBuilding); }
//
// The function reads the game's tables through their managers (BuildingMstDataManager::Instance()), which
// have an instance of their own here; nothing that asks for the client's player or scenes may be called.
// Inventory.h gives and takes, Lists.h finds and adds entries, Chance.h draws. The function only changes the
// player's record: the answer's sync_data follows from that, and after a refusal the record is as it was.
// Fields that the answer shares with the request are filled already. A request without a function is answered
// with success.
namespace game::localserver {

struct Call {
    Msg::PlayerData& player;                // as it is kept, without dirty flags
    int64_t now;                            // milliseconds since 1970-01-01 UTC
    Msg::PlayerData& clientCopy;            // what the client knows of the player; updated by WriteSyncData
    int64_t vobId = 0;                      // the player's account
    Msg::GetGuildDetailInfoAns guild = {};  // the player's; see Guilds.h

    // Messages that are sent after the answer.
    std::vector<std::shared_ptr<google::protobuf::Message>> pushes = {};
};

class Handlers {
public:
    Handlers();  // with the handlers of all areas

    template <class Request, class Answer>
    void Add(Msg::ResultCode (*handler)(Call& call, const Request& request, Answer& answer)) {
        handlers_[Request::descriptor()] = [handler](Call& call, const google::protobuf::Message& request,
                                                     google::protobuf::Message& answer) {
            return handler(call, static_cast<const Request&>(request), static_cast<Answer&>(answer));
        };
    }

    // Adds a function for what happens as time passes, such as finishing a building. It runs before each
    // request is answered, and the answer tells the client what has changed.
    void AddTimedUpdate(std::function<void(Call& call)> update) {
        timedUpdates_.push_back(std::move(update));
    }
    void AddTimedUpdate(void (*update)(Msg::PlayerData& player, int64_t now)) {
        AddTimedUpdate([update](Call& call) { update(call.player, call.now); });
    }

    // Adds a function that runs after each request that was granted, for what follows from it, such as
    // progress in a mission.
    void AddFollowUp(void (*followUp)(Call& call, const google::protobuf::Message& request,
                                      const google::protobuf::Message& answer)) {
        followUps_.push_back(followUp);
    }

    // Runs all functions that were added with AddTimedUpdate. Answer does this first.
    void RunTimedUpdates(Call& call) const;
    // The complete answer. None for a message that has no answer.
    std::shared_ptr<google::protobuf::Message> Answer(Call& call,
                                                      const google::protobuf::Message& request) const;

private:
    using Handler = std::function<Msg::ResultCode(Call&, const google::protobuf::Message& request,
                                                  google::protobuf::Message& answer)>;
    std::unordered_map<const google::protobuf::Descriptor*, Handler> handlers_;
    std::vector<std::function<void(Call& call)>> timedUpdates_;
    std::vector<void (*)(Call&, const google::protobuf::Message& request,
                         const google::protobuf::Message& answer)>
        followUps_;
};

// Fills the answer's sync_data with all that has changed in the player's record since the client was last
// told.
void WriteSyncData(Call& call, google::protobuf::Message& answer);

// An answer with this result, and with the fields that it shares with the request.
std::shared_ptr<google::protobuf::Message> MakeAnswer(const google::protobuf::Message& request,
                                                      Msg::ResultCode result);

// --- The areas; each new one gets a line here and in Handlers.cpp ---
void AddAchievementHandlers(Handlers& handlers);
void AddArenaHandlers(Handlers& handlers);
void AddBattleHandlers(Handlers& handlers);
void AddCharaHandlers(Handlers& handlers);
void AddChatHandlers(Handlers& handlers);
void AddDeckHandlers(Handlers& handlers);
void AddDungeonHandlers(Handlers& handlers);
void AddGachaHandlers(Handlers& handlers);
void AddGrowthHandlers(Handlers& handlers);
void AddGuildHandlers(Handlers& handlers);
void AddItemHandlers(Handlers& handlers);
void AddLoginBonusHandlers(Handlers& handlers);
void AddMailHandlers(Handlers& handlers);
void AddMissionHandlers(Handlers& handlers);
void AddProfileHandlers(Handlers& handlers);
void AddQuestHandlers(Handlers& handlers);
void AddShopHandlers(Handlers& handlers);
void AddSocialHandlers(Handlers& handlers);
void AddTitanHandlers(Handlers& handlers);
void AddTownHandlers(Handlers& handlers);
void AddTownTaskHandlers(Handlers& handlers);

}  // namespace game::localserver
