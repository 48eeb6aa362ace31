/*
 * Runs a chapter as a chain of coroutines. Boot collects the figures, pictures and sounds that the
 * lines need and loads them; JumpScenario then starts Play, which walks the lines in order and
 * awaits the step that fits the line, such as Enter or Speak. Boot must have finished before that,
 * because the steps look their files up with FindFile and load nothing themselves. Tap only sets a
 * flag, which the text routines poll along with Config while they wait.
 */
#include "game/story/RendlEngine.h"

#include <algorithm>

#include "data/masterdata/TextMstDataManager.h"
#include "engine/base/Clock.h"
#include "engine/base/Utf8.h"
#include "engine/motion/Figure.h"
#include "engine/motion/Tween.h"
#include "framework/shared/StringExtension.h"
#include "game/sound/SonqSoundManager.h"

namespace game {
namespace {

using engine::Routine;
using engine::Tweens;

constexpr float GroundTime = 0.6f, EnterTime = 0.3f, StepAside = 40;
// The two ends of MessageSpeed: Write interpolates between them, so a speed of 0.5 gives 41
// letters a second.
constexpr float SlowLetters = 12, FastLetters = 70;           // a second
constexpr float ReadTime = 1.2f, ReadTimePerLetter = 0.035f;  // until the page turns by itself
const engine::Color Shade = engine::Color::Bytes(160, 150, 168);

}  // namespace

void RendlEngine::Awake() {
    _window->SetAlpha(0);
    _windowButton->onClick.Add(*this, [this] { Tap(); });
}

void RendlEngine::OnDestroy() {
    // A file that has not finished loading has no bank to give back.
    for (const auto& file : files_)
        if (file->IsLoadEnd) file->Unload();
}

// --- Loading ---------------------------------------------------------------------------------------------

Routine RendlEngine::Boot(std::shared_ptr<const Chapter> chapter) {
    using Type = RendlAssetFile::Type;
    isLoading_ = true;
    isEnd_ = false;
    chapter_ = std::move(chapter);
    // Lists a file once however often the chapter uses it. Files of an earlier Boot stay in the
    // list and are not loaded again.
    const auto need = [this](Type type, const std::string& name, const std::string& bank = {}) {
        if (!name.empty() && !FindFile(type, name))
            files_.push_back(std::make_unique<RendlAssetFile>(type, name, bank));
    };
    for (const Chapter::Role& role : chapter_->cast) need(Type::Object, role.figure);
    for (const Chapter::Line& line : chapter_->lines) {
        if (line.kind == Chapter::Kind::Scene) need(Type::Texture, line.words[0]);
        // The words of a spoken line are the text's id, the voice event and its bank. Without a
        // bank nothing is loaded here, though Speak still posts the event.
        if (line.kind == Chapter::Kind::Speak && line.words.size() > 2)
            need(Type::Sound, line.words[1], line.words[2]);
    }
    // Files load one after another. An index stays valid if the vector grows during a wait; an
    // iterator might not.
    for (size_t i = 0; i < files_.size(); ++i)
        if (!files_[i]->IsLoadEnd) co_await files_[i]->LoadAsync({});
    isLoading_ = false;
}

const RendlAssetFile* RendlEngine::FindFile(RendlAssetFile::Type type, std::string_view name) const {
    const auto found = std::ranges::find_if(
        files_, [&](const auto& file) { return file->FileType == type && file->FileName == name; });
    return found == files_.end() ? nullptr : found->get();
}

// --- Playing ---------------------------------------------------------------------------------------------

bool RendlEngine::JumpScenario(std::string_view label) {
    const Chapter::Label* start = chapter_ ? chapter_->Find(label) : nullptr;
    // An unknown label leaves a running chapter untouched.
    if (!start) return false;
    play_.Stop();
    // Cleared before the new run, so that whoever polls IsEndScenario does not see the end of the
    // previous one.
    isEnd_ = false;
    play_ = StartRoutine(Play(start->line));
    return true;
}

void RendlEngine::Tap() { wasTapped_ = true; }

Routine RendlEngine::Play(size_t line) {
    // The local copy of the pointer keeps `now` valid if Boot replaces chapter_ while a step
    // waits.
    for (const auto chapter = chapter_; line < chapter->lines.size(); ++line) {
        const Chapter::Line& now = chapter->lines[line];
        // Must come before the test for skipping, which would pass over End like any other line
        // and run on into the lines behind it.
        if (now.kind == Chapter::Kind::End) break;
        // Commands are carried out even when skipping, but the loop below then calls each just
        // once and does not wait for it.
        if (Config.IsSkip && now.kind != Chapter::Kind::Command) continue;
        switch (now.kind) {
            case Chapter::Kind::Scene:
                co_await ShowGround(now.words[0]);
                break;
            case Chapter::Kind::Enter:
                co_await Enter(now.place, now.role);
                break;
            case Chapter::Kind::Leave:
                co_await Leave(now.place);
                break;
            case Chapter::Kind::Speak:
                co_await Speak(line);
                break;
            case Chapter::Kind::Wait:
                co_await Pause(now.seconds);
                break;
            case Chapter::Kind::Command:
                while (OnCommand && OnCommand(now.words) && !Config.IsSkip) co_await engine::NextFrame();
                break;
            case Chapter::Kind::End:
                break;
        }
    }
    isEnd_ = true;
}

Routine RendlEngine::Pause(float seconds) {
    const double until = engine::Clock::Time() + seconds;
    // Compares with a fixed end time, and gives up the wait as soon as skipping is switched on.
    co_await engine::Until([this, until] { return Config.IsSkip || engine::Clock::Time() >= until; });
}

Routine RendlEngine::ShowGround(std::string path) {
    const RendlAssetFile* file = FindFile(RendlAssetFile::Type::Texture, path);
    // The old picture moves to the layer _lastGround, so that the new one can fade in over it
    // instead of over nothing.
    _lastGround->SetSprite(_ground->GetSprite());
    _lastGround->SetColor(_ground->GetColor());
    _ground->SetSprite(file ? file->Texture : nullptr);
    _ground->SetColor(engine::Color::Clear());
    Tweens::Fade(*_ground, 1, GroundTime);
    // Waits by the clock rather than for the fade, so that skipping can cut the wait short while
    // the fade runs on.
    co_await Pause(GroundTime);
}

// --- Figures ---------------------------------------------------------------------------------------------

Routine RendlEngine::Enter(Chapter::Place place, int role) {
    // The place must be empty first: Leave destroys all children of the stand, and would take the
    // new figure with them.
    if (roleAt_[place] >= 0) co_await Leave(place);
    engine::CanvasGroup* group = _places[place];
    const RendlAssetFile* file = FindFile(RendlAssetFile::Type::Object, chapter_->cast[role].figure);
    roleAt_[place] = role;
    if (!group || !file || !file->Object) co_return;
    engine::Object& stand = group->GetObject();
    file->Object->Instantiate(&stand);
    HighlightSpeaker(role);
    // The resting position, read before the figure is moved aside, is where the slide ends. A
    // figure on the left starts 40 further left, one in the middle only fades in.
    const engine::Vec2 at = stand.place.Position();
    const float side = place == Chapter::Left ? -StepAside : place == Chapter::Right ? StepAside : 0;
    group->SetAlpha(0);
    stand.place.SetPosition({at.x + side, at.y});
    Tweens::Fade(*group, 1, EnterTime);
    Tweens::Move(stand, at, EnterTime);
    co_await engine::Seconds(EnterTime);
}

Routine RendlEngine::Leave(Chapter::Place place) {
    engine::CanvasGroup* group = _places[place];
    roleAt_[place] = -1;
    if (!group) co_return;
    co_await Tweens::Fade(*group, 0, EnterTime);
    // Destroyed only after the fade, or the figure would vanish at once.
    group->GetObject().DestroyChildren();
}

// Darkens all figures but the one that speaks. -1 is the narrator, and darkens none.
void RendlEngine::HighlightSpeaker(int role) {
    // The index serves both _places and roleAt_, so the fields must follow the order of
    // Chapter::Place and number no more than three. A speaker who stands nowhere matches no place,
    // and all figures darken.
    for (int i = 0; i < _places.Count(); ++i)
        if (auto* figure = _places[i] ? _places[i]->GetObject().GetBelow<engine::Figure>() : nullptr)
            figure->SetColor(roleAt_[i] == role || role < 0 ? engine::Color::White() : Shade);
}

// --- Texts -----------------------------------------------------------------------------------------------

Routine RendlEngine::Speak(size_t line) {
    const Chapter::Line& now = chapter_->lines[line];
    _nameplate->SetActive(now.role >= 0);
    if (now.role >= 0) _name->SetText(TextOf(chapter_->cast[now.role].nameId));
    HighlightSpeaker(now.role);
    if (now.words.size() > 1) {
        auto* sounds = SonqSoundManager::Instance();
        // Cuts off the voice of the previous line, so that the two do not overlap.
        sounds->Stop(SoundType::VOICE);
        sounds->PostEvent(now.words[1], SoundType::VOICE);
    }
    const std::string text = TextOf(now.words[0]);
    if (_window->Alpha() < 1) Tweens::Fade(*_window, 1, 0.2f);
    co_await Write(text);
    co_await WaitForNextPage(engine::CountCharacters(text));
}

Routine RendlEngine::Write(std::string text) {
    // Drops taps made before this text began, which would otherwise show it whole at once.
    wasTapped_ = false;
    _nextMark->SetActive(false);
    double letters = 0;
    for (size_t shown = 0, count = 0; shown < text.size() && !wasTapped_ && !Config.IsSkip;) {
        // Fractions add up across frames. At speed 0 and 60 frames a second each frame adds 0.2,
        // so a new letter appears about every fifth frame.
        letters += engine::Clock::Delta() * engine::Lerp(SlowLetters, FastLetters, Config.MessageSpeed);
        // `count` is in characters but `shown` is an offset in bytes, so that a character of
        // several bytes is never cut in two.
        for (; count < static_cast<size_t>(letters) && shown < text.size(); ++count)
            shown = engine::NextCharacter(text, shown);
        // The rest of the text is there already, but invisible, so that no word jumps to the next line.
        _text->SetText(text.substr(0, shown) + "<color=#00000000>" + text.substr(shown) + "</color>");
        co_await engine::NextFrame();
    }
    _text->SetText(std::move(text));
}

Routine RendlEngine::WaitForNextPage(size_t letters) {
    // The tap that completed the text must not turn the page as well.
    wasTapped_ = false;
    _nextMark->SetActive(true);
    const double since = engine::Clock::Time();
    // In seconds: a text of 20 letters stays for 1.2 + 20 * 0.035 = 1.9. This limits only
    // automatic paging, which also waits for the voice to end.
    const double time = ReadTime + ReadTimePerLetter * static_cast<double>(letters);
    co_await engine::Until([this, since, time] {
        if (wasTapped_ || Config.IsSkip) return true;
        return Config.IsAutoPage && engine::Clock::Time() >= since + time &&
               !SonqSoundManager::Instance()->IsPlaying(SoundType::VOICE);
    });
    _nextMark->SetActive(false);
}

std::string RendlEngine::TextOf(const std::string& id) const {
    const TextMstDataManager& texts = *TextMstDataManager::Instance();
    const auto& languages = texts.LanguageList();
    const auto language = std::ranges::find(languages, language_, &LanguageData::RendlLang);
    bool isExist = false;
    std::string text = texts.GetLocalizeText(language == languages.end() ? 0 : language->Id, id, isExist);
    // A text that is not found shows its id.
    if (!isExist) return id;
    text = StringExtension::BreakLines(std::move(text));
    for (const auto& [name, value] : parameters_) {
        const std::string mark = "{" + name + "}";
        // Goes on behind the inserted value, so a value that contains its own mark cannot loop
        // forever. With "Ann" for "{player_name}" in "Hi {player_name}!", the mark is found at 3
        // and the search resumes at 6.
        for (size_t at = 0; (at = text.find(mark, at)) != text.npos; at += value.size())
            text.replace(at, mark.size(), value);
    }
    return text;
}

}  // namespace game
