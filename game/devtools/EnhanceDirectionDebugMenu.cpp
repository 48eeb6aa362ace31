/*
 * Turns the state of a form into one EnhanceDirectorPlayParameter and plays a presentation with
 * it. Either button sets the flags for the end and for taps, reads the form through
 * SetupPlaySettingParameter, then creates a presentation that lastPlayed_ remembers. The form is
 * hidden once the presentation exists and is shown again by a callback. The lists of material
 * cards depend on the chosen mode, so they are filled anew whenever it changes.
 */
#include "game/devtools/EnhanceDirectionDebugMenu.h"

#include <algorithm>

#include "data/masterdata/CharaMstDataManager.h"
#include "data/masterdata/ItemMstDataManager.h"
#include "data/playerdata/CharaComponent.h"
#include "data/protocol/Player.h"
#include "data/protocol/PlayerManager.h"
#include "engine/base/FromText.h"
#include "framework/util/GameObjectUtil.h"
#include "framework/widget/ButtonExtension.h"
#include "game/chara/growth/EnhanceCharacterDirection.h"
#include "game/chara/growth/EnhanceCharacterPlayController.h"

namespace game {
namespace {

constexpr int32_t AscensionMaterial = 2;

// The options are plain decimal ids because Chosen parses the selected text back into a number.
std::vector<std::string> CharaIds() {
    std::vector<std::string> ids;
    for (const CharaMstData& chara : CharaMstDataManager::Instance()->CharaMstList)
        ids.push_back(std::to_string(chara.Id));
    return ids;
}

// The old options go first, since the material lists pass through here again at each change of
// mode.
void Offer(engine::DropDown& list, const std::vector<std::string>& options) {
    list.ClearOptions();
    list.AddOptions(options);
    list.RefreshShownValue();
}

// Gives the id that the selected option spells out, so the option "1003" gives 1003. An empty list
// gives 0 and is never indexed.
int32_t Chosen(const engine::DropDown& list) {
    int32_t id = 0;
    if (!list.Options().empty()) engine::FromText(list.Options()[static_cast<size_t>(list.Value())], id);
    return id;
}

}  // namespace

void EnhanceDirectionDebugMenu::Start() {
    BindTap(*_playTimelineButton, UiSound::None, [this] { OnPlayTimelineController(); });
    BindTap(*_playCardsButton, UiSound::None, [this] { OnPlayTimeline(); });
    CreatePlaySettingParameterGUI();
    _displayPlayParamToggle->onChange.Add(*this, [this](bool isOn) { ChangeChildCanvasVisible(isOn); });
}

// --- The choice ------------------------------------------------------------------------------------------

void EnhanceDirectionDebugMenu::CreatePlaySettingParameterGUI() {
    // The position in these two lists is cast to EnhanceMode and LevelupResultType, so the labels
    // must stay in the order of the enum values.
    Offer(*_playDirectionType, {"Level up", "Ascension"});
    Offer(*_levelupSuccessType, {"Success", "Great success", "Super success"});
    Offer(*_charaSelect, CharaIds());
    // The mode has to be stored before the refill, because CreateMaterialCardListGUI reads it from
    // _playParameter.
    _playDirectionType->onChange.Add(*this, [this](int mode) {
        _playParameter._mode = static_cast<EnhanceMode>(mode);
        CreateMaterialCardListGUI();
    });
    // The first filling uses the mode that _playParameter starts with, without waiting for a
    // change of the list.
    CreateMaterialCardListGUI();
}

void EnhanceDirectionDebugMenu::CreateMaterialCardListGUI() {
    std::vector<std::string> options;
    if (_playParameter._mode == EnhanceMode::LevelUp) {
        options = CharaIds();
    } else {
        for (const MaterialMstData* material :
             ItemMstDataManager::Instance()->GetMatelialListByType(AscensionMaterial))
            options.push_back(std::to_string(material->Id));
    }
    for (const auto& list : _materialCardSelect) Offer(*list, options);
}

// The number is parsed before anything is stored, so a bad text leaves the former choice in
// _playParameter as it was.
bool EnhanceDirectionDebugMenu::SetupPlaySettingParameter() {
    int32_t cards = 0;
    if (!engine::FromText(_inputCardNumber->GetText(), cards)) return false;
    _playParameter._mode = static_cast<EnhanceMode>(_playDirectionType->Value());
    _playParameter._successType = static_cast<LevelupResultType>(_levelupSuccessType->Value());
    _playParameter._charaMstId = Chosen(*_charaSelect);
    _playParameter._itemIdList.clear();
    // The number is limited to the lists that exist. With five lists, 3 takes the first three, 9
    // takes all five, and 0 or a negative number takes none.
    for (int i = 0; i < std::min(cards, _materialCardSelect.Count()); ++i)
        _playParameter._itemIdList.push_back(Chosen(*_materialCardSelect[i]));

    // The result shows the values of the player's own character of this kind, if he has one.
    _playParameter._charaDataId = 0;
    // The loop doesn't stop at a match, so the last of several characters of the same kind is
    // used. Without a match the id stays 0.
    if (const Player* player = PlayerManager::Player())
        for (const auto& chara : player->CharaAttr->CharaDataList.AllData())
            if (chara->CharaMstId == _playParameter._charaMstId) _playParameter._charaDataId = chara->Id;
    return true;
}

// --- The presentation ------------------------------------------------------------------------------------

void EnhanceDirectionDebugMenu::OnPlayTimelineController() {
    _playParameter._isEndDestroy = _playParameter._isTapSkip = true;
    if (SetupPlaySettingParameter()) StartRoutine(PlayController());
}

// This is a routine because Setup takes time, and Play may start only when it has finished. If the
// presentation can't be created, the form stays visible.
engine::Routine EnhanceDirectionDebugMenu::PlayController() {
    auto* presentation = EnhanceCharacterPlayController::Create();
    if (!presentation) co_return;
    lastPlayed_ = presentation->GetObject();
    ChangeChildCanvasVisible(false);
    co_await presentation->Setup(_playParameter);
    presentation->Play(Guard([this] { ChangeChildCanvasVisible(true); }), false);
}

void EnhanceDirectionDebugMenu::OnPlayTimeline() {
    // With _isEndDestroy off, the presentation is expected to remain after its end, so the
    // previous one is removed here. That happens even when the form then turns out to be
    // unreadable.
    if (lastPlayed_) lastPlayed_->Destroy();
    _playParameter._isEndDestroy = _playParameter._isTapSkip = false;
    if (!SetupPlaySettingParameter()) return;
    auto* cards = GameObjectUtil::CreatePrefab<EnhanceCharacterDirection>(
        _playParameter._mode == EnhanceMode::LevelUp ? "Chara/PageLevelUp/CharaLevelupDirection"
                                                     : "Chara/PageAscension/CharaAssensionDirection",
        &GetObject());
    if (!cards) return;
    lastPlayed_ = cards->GetObject();
    cards->Setup(_playParameter);
    cards->Play();
    cards->Director().stopped.Add(*this, [this] { OnPlayDirectorStopped(); });
    // Hidden only after the prefab was created, so a failure leaves the form usable.
    ChangeChildCanvasVisible(false);
}

void EnhanceDirectionDebugMenu::OnPlayDirectorStopped() {
    // Here the toggle decides whether the form returns, whereas PlayController brings it back in
    // either case.
    if (_displayPlayParamToggle->IsOn()) ChangeChildCanvasVisible(true);
}

void EnhanceDirectionDebugMenu::ChangeChildCanvasVisible(bool isVisible) {
    _canvasPlayParameter->SetActive(isVisible);
}

}  // namespace game
