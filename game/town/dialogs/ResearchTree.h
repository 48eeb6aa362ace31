#pragma once

#include "engine/graphics/Image.h"
#include "engine/objects/Fields.h"
#include "game/town/dialogs/BuildingDialog.h"
#include "game/town/dialogs/ResearchNode.h"

namespace game {

struct AcademySettingMst;

// A branch of the academy's research: its ranks and the way through them. Each rank opens a task of a camp, a
// factory or a forge, or improves the town.
class ResearchTree : public engine::Component {
public:
    static ResearchTree* Create(engine::Object* parent);
    // `goAction` leads to a building that uses what was researched, `closeAction` closes the academy.
    void Set(int32_t academyPlaceId, Msg::AcademyResearchType branch, int32_t academyLevel,
             int32_t reachedRank, ResearchAction onResearch, PlaceAction onGo, TownAction onClose);

    // --- What a tap on a rank opens ---
    void Research(Msg::AcademyResearchType branch, int32_t rank);
    void AlreadyResearched(Msg::AcademyResearchType branch, int32_t rank);
    // --- What the player decides there ---
    void OnResearch(Msg::AcademyResearchType branch, int32_t rank);
    void OnGo(Msg::AcademyResearchType branch, int32_t rank);

private:
    void AddNode(engine::Object& place, Msg::AcademyResearchType branch, int32_t rank);
    void ColorRoutes();
    void EndAfter(int32_t lastRank);
    ResearchNode* FindNode(int32_t rank) const;
    static std::string GetIconPath(const AcademySettingMst* step);
    static bool CheckLock(int32_t rank, int32_t level) { return level < rank; }
    // The building to which OnGo leads for a rank, or the text id that says why there is none.
    struct Way {
        const char* obstacle;
        int32_t placeId;
    };
    static Way CheckGo(Msg::AcademyResearchType branch, int32_t rank);

    engine::Field<engine::Object> nodes{this, "nodes"};        // a child for each rank, named after it
    engine::Fields<engine::Image> routes{this, "routes/{0}"};  // the way to each rank
    int32_t placeId = 0, level = 0, finishedRank = 0;
    ResearchAction researchAction;
    PlaceAction goAction;
    TownAction closeAction;
};

}  // namespace game
