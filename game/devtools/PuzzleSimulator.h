#pragma once

#include <string>
#include <utility>
#include <vector>

#include "engine/base/Event.h"
#include "engine/controls/Button.h"
#include "engine/graphics/Text.h"
#include "engine/objects/Fields.h"
#include "framework/shared/InputManager.h"
#include "framework/util/DateTime.h"

namespace game {

struct ErasedPieceInfo;

// Measures how the board behaves over many turns. A battle without enemies is played by hand or by auto-play,
// and a panel counts the erased pieces, the special pieces and the chains. The counts can be saved to a file.
//
//     hexhaven --scene PuzzleSimulator
class PuzzleSimulator : public engine::Component {
public:
    void Start() override;
    void OnDestroy() override;

    void Clear();  // sets all counts to 0
    void Save();   // as DATE第N次.log, where the game keeps its data

private:
    // A number that the panel shows.
    struct Counter : engine::Observable<int> {
        Counter(engine::Component* owner, const char* text, std::string label)
            : text(owner, text), label(std::move(label)) {}
        using engine::Observable<int>::operator=;
        void operator+=(int more) { *this = Get() + more; }

        engine::Field<engine::Text> text;
        std::string label;
    };

    engine::Routine Simulate();
    void NumberTheRun();
    void TogglePanel();
    void OnErased(const ErasedPieceInfo& info);
    void OnCombo(int32_t combo);
    std::vector<Counter*> Counters();  // in the panel's order

    DateTime _currDateTime = DateTime::Now();
    engine::Observable<int> _simulateCount{1};  // the run's number on its day
    Counter _currTurn{this, "_currTurnText", "回合数: {0}"};
    Counter _totalErased{this, "_totalErasedText", "总消除块数: {0}"};
    Counter _fireErased{this, "_fireErasedText", "消除红色: {0}"};
    Counter _waterErased{this, "_waterErasedText", "消除蓝色: {0}"};
    Counter _woodErased{this, "_woodErasedText", "消除绿色: {0}"};
    Counter _lightErased{this, "_lightErasedText", "消除黄色: {0}"};
    Counter _darkErased{this, "_darkErasedText", "消除紫色: {0}"};
    Counter _feverCount{this, "_feverCountText", "Fever次数: {0}"};
    Counter _blastCount{this, "_blastCountText", "特殊块Blast: {0}"};
    Counter _bombCount{this, "_bombCountText", "特殊块Bomb: {0}"};
    Counter _xbombCount{this, "_xbombCountText", "特殊块X: {0}"};
    Counter _hyperBombCount{this, "_hyperBombText", "高级特殊块Bomb: {0}"};
    Counter _hyperBlastCount{this, "_hyperBlastText", "高级特殊块Blast: {0}"};
    std::vector<std::pair<int, int>> _comboCount;  // pairs of a chain's length and how often it occurred

    engine::Field<engine::Object> _content{this, "_content"}, _panel{this, "_panel"};
    engine::Field<engine::Button> _btnLog{this, "_btnLog"}, _btnReset{this, "_btnReset"},
        _btnSave{this, "_btnSave"};
    engine::Field<engine::Text> _testTitle{this, "_testTitle"}, _currTurnTop{this, "_currTurnTop"};
    engine::Field<engine::Text> _comboText{this, "_comboText"};
    InputLock touches_;  // while the panel covers the board
};

}  // namespace game
