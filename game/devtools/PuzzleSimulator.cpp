/*
 * Enters a battle with reset parameters and counts what happens on its board. Simulate() prepares
 * the parameters, waits until the battle's controller exists, and only then connects its events
 * and the panel. From there on the events raise observable counters, whose handlers write the
 * panel's texts. Save() collects those same texts, so the log matches the panel. The run's number
 * on its day is kept in Settings and becomes part of the title and of the file name.
 */
#include "game/devtools/PuzzleSimulator.h"

#include <algorithm>

#include "engine/assets/Scenes.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/system/Files.h"
#include "engine/system/Settings.h"
#include "engine/system/System.h"
#include "framework/shared/ParameterManager.h"
#include "framework/widget/ButtonExtension.h"
#include "game/battle/ZibuPanelController.h"
#include "game/board/EnterBattle.h"
#include "game/board/ZibuCache.h"
#include "game/devtools/RunningGame.h"

using engine::Format;
using engine::Settings;

namespace game {
namespace {

constexpr const char *LastRun = "SimulatorCount", *LastTime = "SimulatorDatetime";
constexpr const char* TimeText = "yyyy-MM-dd HH:mm:ss";

}  // namespace

void PuzzleSimulator::Start() { StartRoutine(Simulate()); }

void PuzzleSimulator::OnDestroy() {
    // The flag is set in Simulate() and mustn't outlive this component, or later battles would
    // still be marked as simulated.
    if (auto* parameters = ParameterManager::Instance()) parameters->IsSimulator = false;
}

engine::Routine PuzzleSimulator::Simulate() {
    co_await BeginTheGame();
    // The flag and the reset come before EnterBattle(), so that the battle starts with them.
    ParameterManager::Instance()->IsSimulator = true;
    ParameterManager::Instance()->EnterPuzzleParameter.Reset();
    EnterBattle();
    ZibuPanelController* battle = nullptr;
    // The condition assigns and tests in one step: it ends the wait once Find returns a
    // controller. The reference to the local stays good because the variable lives in the
    // routine's frame while it is suspended.
    co_await engine::Until([&battle] { return battle = engine::Scenes::Find<ZibuPanelController>(); });
    battle->OnErased.Add(*this, [this](const ErasedPieceInfo& info) { OnErased(info); });
    battle->OnCombo.Add(*this, [this](int32_t combo) { OnCombo(combo); });
    battle->OnFever.Add(*this, [this] { _feverCount += 1; });

    // Comes before the title's handler is added, which combines _currDateTime with the run's
    // number.
    NumberTheRun();
    _simulateCount.Subscribe(*this, [this](int run) {
        _testTitle->SetText(Format("{0}第{1}次", _currDateTime.Format("yyyy-MM-dd"), run));
    });
    for (Counter* counter : Counters())
        counter->Subscribe(*this,
                           [counter](int count) { counter->text->SetText(Format(counter->label, count)); });
    // The turns are shown twice: in the counter's own text, through the loop above, and in
    // _currTurnTop.
    _currTurn.Subscribe(*this, [this](int count) { _currTurnTop->SetText(Format(_currTurn.label, count)); });
    BindTap(*_btnLog, UiSound::None, [this] { TogglePanel(); });
    BindTap(*_btnReset, UiSound::None, [this] { Clear(); });
    BindTap(*_btnSave, UiSound::None, [this] { Save(); });
    // Comes last, so the button that opens the panel is switched on when the handlers are in
    // place.
    _btnLog->GetObject().SetActive(true);
}

void PuzzleSimulator::NumberTheRun() {
    _currDateTime = DateTime::Now();
    const auto last = DateTime::Parse(Settings::GetString(LastTime), TimeText);
    // A missing or unreadable time counts as another day. A stored 2 from the same day makes this
    // run 3; from another day it makes this run 1.
    const bool isSameDay = last && last->Date() == _currDateTime.Date();
    _simulateCount = isSameDay ? Settings::GetInt(LastRun, 1) + 1 : 1;
    Settings::SetString(LastTime, _currDateTime.Format(TimeText));
    Settings::SetInt(LastRun, _simulateCount);
    Settings::Save();
}

void PuzzleSimulator::TogglePanel() {
    const bool isShown = !_panel->IsActiveSelf();
    _panel->SetActive(isShown);
    // The lock is held while the panel is shown. Closing puts an empty InputLock in its place.
    touches_ = isShown ? InputLock(InputLock::What::Native) : InputLock();
}

// Connecting the texts, clearing and saving all go through this list. A new counter has to be
// added here, or it would not be shown, reset or logged. The order is also that of the lines in
// the log.
std::vector<PuzzleSimulator::Counter*> PuzzleSimulator::Counters() {
    return {&_currTurn,    &_totalErased,    &_fireErased,     &_waterErased, &_woodErased,
            &_lightErased, &_darkErased,     &_feverCount,     &_blastCount,  &_bombCount,
            &_xbombCount,  &_hyperBombCount, &_hyperBlastCount};
}

void PuzzleSimulator::OnErased(const ErasedPieceInfo& info) {
    // One erasure event counts as one turn.
    _currTurn += 1;
    const std::pair<ZibuAttribute, Counter*> byAttribute[]{{ZibuAttribute::Fire, &_fireErased},
                                                           {ZibuAttribute::Water, &_waterErased},
                                                           {ZibuAttribute::Wood, &_woodErased},
                                                           {ZibuAttribute::Light, &_lightErased},
                                                           {ZibuAttribute::Dark, &_darkErased}};
    // The total covers every entry of the array, while the next loop picks out five by attribute.
    // Negative entries count as 0, so 3, -1 and 4 add up to 7.
    for (const int32_t count : info.ErasedAttributeCount) _totalErased += std::max(count, 0);
    for (const auto& [attribute, counter] : byAttribute)
        *counter += std::max(info.ErasedAttributeCount[static_cast<size_t>(attribute)], 0);

    // Special pieces that went off have no attribute.
    for (const ErasedPiece& piece : info.ErasedPieces) {
        if (piece.ErasedType != ZibuAttribute::None) continue;
        if (piece.SpecialType == PieceSpecial::HyperBlast) _hyperBlastCount += 1;
        if (piece.SpecialType == PieceSpecial::HyperBomb) _hyperBombCount += 1;
    }
    // Newly made pieces aren't taken from the event but from the shared cache, which must still
    // hold this turn's list when the event arrives.
    for (const SpecialPieceInfo& made : ZibuCache::CreatingSpecialList) {
        if (made.SpecialType == PieceSpecial::Blast) _blastCount += 1;
        if (made.SpecialType == PieceSpecial::Bomb) _bombCount += 1;
        if (made.SpecialType == PieceSpecial::XBomb) _xbombCount += 1;
    }
}

void PuzzleSimulator::OnCombo(int32_t combo) {
    // A single erasure isn't a chain.
    if (combo < 2) return;
    // Lengths stay in the order of their first occurrence. Chains of 3, 2 and 3 give the pairs (3,
    // 2) and (2, 1).
    const auto known = std::ranges::find(_comboCount, combo, &std::pair<int, int>::first);
    if (known == _comboCount.end()) {
        _comboCount.emplace_back(combo, 1);
    } else {
        ++known->second;
    }
    std::string text = "Combo:\n";
    for (const auto& [length, times] : _comboCount) text += Format("Combo{0}: {1}\n", length, times);
    _comboText->SetText(text);

    constexpr float Height = 760, Line = 30;
    constexpr int FreeLines = 11;
    const auto lines = static_cast<int>(_comboCount.size());
    // Up to 11 lines fit into the basic height. With 14 different lengths the content grows by 3
    // lines, to 760 + 30 * 3 = 850.
    _content->place.SetHeight(Height + Line * static_cast<float>(std::max(lines - FreeLines, 0)));
}

// The run's number and the title stay, so counting goes on as the same run.
void PuzzleSimulator::Clear() {
    for (Counter* counter : Counters()) *counter = 0;
    _comboCount.clear();
    _comboText->SetText("Combo:");
}

void PuzzleSimulator::Save() {
    std::string text = _testTitle->GetText();
    for (Counter* counter : Counters()) text += "\n" + counter->text->GetText();
    text += "\n" + _comboText->GetText();
    // The title has only a date and a number, without a time of day, and so can serve as a file
    // name. Saving twice in one run uses the same path.
    const auto file = engine::System::DataFolder() / (_testTitle->GetText() + ".log");
    if (engine::Files::Write(file, text)) engine::Log::Info("Saved {0}", file.string());
}

}  // namespace game
