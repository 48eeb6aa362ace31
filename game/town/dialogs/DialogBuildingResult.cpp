/*
 * Collects the finished work of a building from the server and shows what came of it. Set keeps
 * the task and the callbacks, lays the window out for the building's type and starts TakeResults,
 * which asks the server and picks the view for the answer. Heroes and several pieces of equipment
 * fill _resultList and appear as cards, while a single piece, a battle item or a finished research
 * uses the large content view. The callbacks run after the result is drawn, and not at all if the
 * request fails.
 */
#include "game/town/dialogs/DialogBuildingResult.h"

#include <array>
#include <utility>

#include "data/masterdata/BuildingMstDataManager.h"
#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/EquipMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/AskServer.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "data/protocol/schema/GameFunction.pb.h"
#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "framework/shared/StringExtension.h"
#include "game/assets/AssetManager.h"
#include "game/chara/CharaUtility.h"
#include "game/sound/PostSound.h"
#include "game/town/BuildingGrid.h"
#include "game/town/BuildingKind.h"
#include "game/town/BuildingUtility.h"
#include "game/town/dialogs/TaskKind.h"

using engine::Format;

namespace game {
namespace {

constexpr engine::SoundId Play_SYS_0037 = engine::SoundIdOf("Play_SYS_0037");  // items are ready
constexpr engine::SoundId Play_SYS_0038 = engine::SoundIdOf("Play_SYS_0038");  // equipment is ready

}  // namespace

void DialogBuildingResult::Set(int32_t placeId, Msg::BuildingType type, int32_t taskType, int32_t taskValue,
                               TownAction onCollectAction, std::function<void(int32_t)> onCollectAfter) {
    _placeId = placeId;
    _type = type;
    _taskType = taskType;
    _taskValue = taskValue;
    _onCollectAction = std::move(onCollectAction);
    _onCollectAfter = std::move(onCollectAfter);
    // The balloon stays when the player has no room for all heroes: the others wait in the camp.
    if (type != Msg::Camp || BuildingUtility::GetRemainingCharaList() >= taskValue)
        BuildingManager::Instance()->RemoveBallon(placeId);
    const auto record = BuildingUtility::GetBuildingData(placeId);
    if (!record) return;
    // From here on the type in the player's record counts, not the one passed in. Without a record
    // neither the layout nor the request is made.
    _type = static_cast<Msg::BuildingType>(record->Type);
    SetLayout();
    StartRoutine(TakeResults());
    _scroller->SetSource(this);
}

void DialogBuildingResult::SetLayout() {
    const BuildingKind::Words& words = BuildingKind::Of(_type).finished;
    _titleText->SetTextId(words.title);
    _closeText->SetTextId(words.close);
    _message->SetTextId(words.message);
    if (_type == Msg::Camp) _windowContainer->place.SetSize({610, 500});
    // The academy keeps its close button where it is and shows the detail panel instead; the other
    // types move the button and are done.
    if (_type != Msg::Academy) {
        _rectCloseButton->place.SetLocalPosition({0, _type == Msg::Camp ? -184.f : -216.f});
        _rectCloseButton->place.SetSize({170, 68});
        return;
    }
    _detailBack->SetActive(true);
    // Research for the camp, and research that opens a building's next stage, have a larger picture.
    const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(_taskType, _taskValue);
    // For building research a value ending in 1 opens a stage: 21 gets the larger picture, 22 does
    // not. Without a master row the normal size stays.
    if (step && (step->Category == Msg::CampResearch ||
                 (step->Category == Msg::BuildingResearch && _taskValue % 10 == 1))) {
        _itemBack->place.SetLocalPosition({0, 20});
        _image->GetObject().place.SetSize({180, 180});
    }
}

engine::Routine DialogBuildingResult::TakeResults() {
    if (!PlayerManager::Player()) co_return;
    _baseCellView = ResultView::Create(
        _type == Msg::Camp ? "Building/Dialog/TrainResultView" : "Building/Dialog/ResultView", &GetObject());
    // The card reads _resultList by index when it is drawn, so the rows can be set up here while
    // the list is still empty.
    SetRows(*_baseCellView, [this](ResultView& card, int index) { card.Set(_resultList[index]); });
    Msg::TakeBuildingTaskResultReq message;
    message.set_place_id(_placeId);
    const auto answer = co_await AskServer<Msg::TakeBuildingTaskResultAns>(message);
    // On failure the building, if it is on the grid, is told to check for its results later, and
    // the routine ends without calling either callback.
    if (!answer) {
        if (BuildingGrid* place = BuildingManager::Instance()->GetBuildingGrid(_placeId))
            place->CheckResultsLater();
        co_return;
    }
    // Stays -1 for the camp and the forge; a factory replaces it with the id of the item made.
    // _onCollectAfter receives this value.
    int32_t madeItem = -1;
    if (_type == Msg::Camp) ShowCharas(*answer);
    if (_type == Msg::Forge) ShowEquips(*answer);
    if (_type == Msg::Factory) madeItem = ShowBattleItem(*answer);
    if (_type == Msg::Academy) UpdateRankAcademy();
    // Research does not call _onCollectAfter, but _onCollectAction below runs for it as well. Both
    // are tested because calling an empty std::function throws.
    if (_onCollectAfter && _type != Msg::Academy) _onCollectAfter(madeItem);
    if (_type == Msg::Factory) PostVoice(Play_SYS_0037);
    if (_type == Msg::Forge) PostVoice(Play_SYS_0038);
    if (_onCollectAction) _onCollectAction();
}

// --- Several results -------------------------------------------------------------------------------------

void DialogBuildingResult::ShowCharas(const Msg::TakeBuildingTaskResultAns& answer) {
    // An id without a hero or a master row still adds a card, with the fields it could not fill
    // left at their defaults. The list thus has as many cards as the answer has ids.
    for (const int32_t id : answer.making_chara_result_list()) {
        ResultData result{.Id = id};
        if (const auto chara = PlayerManager::Player()->CharaAttr->GetCharaDataById(id))
            result.MstId = chara->CharaMstId;
        if (const auto* mst = CharaMstDataManager::Instance()->GetMstById(result.MstId)) {
            result.NameId = mst->NameId;
            result.Attribute = mst->Attribute;
            result.Rarity = mst->Rarity;
        }
        if (AssetManager* assets = AssetManager::Instance())
            result.Image = assets->LoadCharacterIcon(result.MstId);
        _resultList.push_back(std::move(result));
    }
    ShowList();
}

void DialogBuildingResult::ShowEquips(const Msg::TakeBuildingTaskResultAns& answer) {
    for (const int32_t id : answer.making_equip_result_list()) {
        ResultData result;
        const auto equip = PlayerManager::Player()->CharaAttr->GetEquipById(id);
        // With 0 for equipment that is not in the player's data, the lookups below still run and
        // the card is still added.
        const int32_t mstId = equip ? equip->EquipMstId : 0;
        if (const auto* mst = EquipMstDataManager::Instance()->GetEquipMst(mstId)) {
            result.NameId = mst->NameId;
            result.Attribute = mst->Attribute;
            result.Rarity = mst->Rarity;
        }
        if (AssetManager* assets = AssetManager::Instance()) result.Image = assets->LoadEquipIcon(mstId);
        _resultList.push_back(std::move(result));
    }
    // Exactly one piece gets the large view. None or several go to the list, so an empty answer
    // also ends in ShowList.
    if (_resultList.size() != 1) return ShowList();
    const ResultData& only = _resultList.front();
    SetActiveOneContent(only.NameId, only.Image, only.Quantity, only.Rarity, only.Attribute);
}

void DialogBuildingResult::ShowList() {
    // The index is the number of results, and 4 or more share the last width. Two results give 400
    // and three give 495, just what the cells of GetCellViewSize fill. An empty forge list gets
    // 400 instead of 495.
    constexpr std::array<float, 5> Widths{495, 495, 400, 495, 520};
    const size_t count = _resultList.size();
    const float width = count == 0 && _type == Msg::Forge ? 400 : Widths[std::min(count, Widths.size() - 1)];
    _rectScroller->SetActive(true);
    _rectScroller->place.SetSize({width, 260});
    // Comes last, when both the results and the size of the list are settled.
    _scroller->ReloadData();
}

// Belongs with the widths in ShowList: 2 cells of 200 fill 400, and 3 of 165 fill 495. With 4 or
// more, 520 shows three whole cells and the edge of the next. Change both together.
float DialogBuildingResult::GetCellViewSize(engine::RecyclingList&, int) {
    return _resultList.size() <= 1 ? 495.f : _resultList.size() == 2 ? 200.f : 165.f;
}

// --- One result ------------------------------------------------------------------------------------------

int32_t DialogBuildingResult::ShowBattleItem(const Msg::TakeBuildingTaskResultAns& answer) {
    const auto& made = answer.making_battle_item_result();
    const auto* item = ItemMstDataManager::Instance()->GetBattleItemMstById(made.item_id());
    AssetManager* assets = AssetManager::Instance();
    // An unknown item gives an empty name and rarity 0. The -1 at the end hides the element icon,
    // as a battle item has none to show.
    SetActiveOneContent(item ? item->NameId : "",
                        assets ? assets->LoadItemIcon(made.item_id(), Msg::BattleItem) : nullptr, made.num(),
                        item ? item->Rarity : 0, -1);
    return made.item_id();
}

void DialogBuildingResult::SetActiveOneContent(std::string_view nameId, engine::SpriteRef image, int32_t num,
                                               int32_t rarity, int32_t attribute) {
    _content->SetActive(true);
    _detailBack->SetActive(false);
    const std::string name = Localize(nameId);
    // The number is written from 1 up: 3 gives the name followed by x3, while 0 or less gives the
    // name alone.
    _name->SetText(num < 1 ? name : Format("{0} x{1}", name, num));
    _image->SetSprite(std::move(image));
    _iconRarity->GetObject().SetActive(true);
    _iconRarity->SetRarity(rarity);
    // Attribute 0 is shown like the higher ones; just a negative value means none.
    _elemImage->GetObject().SetActive(attribute >= 0);
    if (attribute >= 0) _elemImage->SetSprite(CharaUtility::GetAttributeIcon(attribute, true));
}

void DialogBuildingResult::UpdateRankAcademy() {
    _content->SetActive(true);
    // The task type and value together find the research step. Without one the content stays on,
    // but its texts and picture are not changed.
    const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(_taskType, _taskValue);
    if (!step) return;
    _name->SetText(Localize(step->Name));
    _detail->SetTextId(step->Description);
    _image->SetSprite(GetIcon());
}

// The icon of what the research has opened.
engine::SpriteRef DialogBuildingResult::GetIcon() const {
    const AcademySettingMst* step = BuildingRules().GetAcademySettingMst(_taskType, _taskValue);
    if (!step) return nullptr;
    // Connexion is read in two ways: for building research it finds a row of the base settings,
    // for the other categories a task of the building concerned.
    if (step->Category == Msg::BuildingResearch) {
        const BaseSettingMst* row = BuildingRules().GetBaseSettingMst(step->Connexion);
        return row ? engine::LoadSprite("Building/Icon/Base/" + row->Icon) : nullptr;
    }
    // Whatever is neither camp nor factory research is looked up as forge work.
    const Msg::BuildingType opened = step->Category == Msg::CampResearch      ? Msg::Camp
                                     : step->Category == Msg::FactoryResearch ? Msg::Factory
                                                                              : Msg::Forge;
    const TaskSettingMst* task = BuildingRules().FindTask(opened, step->Connexion);
    // Fills a temporary OptionData with just the id and icon, to reuse its way of loading a task's
    // picture.
    return task ? OptionData{.Id = task->Id, .Icon = task->Icon}.LoadIcon(opened) : nullptr;
}

}  // namespace game
