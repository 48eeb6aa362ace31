/*
 * Reads scores from text into clips with lines of timed notes. ParseScore feeds the rows to a
 * Reader in order, since a row belongs to the latest clip and may go on with the latest line.
 * ReadLine sorts out heads and notes, ReadNotes plays out the brackets, and ReadStep places notes
 * by counting steps. Lengths are checked after the last row, when no line can grow any more.
 */
#include "tools/content/Score.h"

#include <algorithm>
#include <optional>
#include <sstream>

#include "engine/base/FromText.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"

namespace content {
namespace {

// "C#5", "Bb3", "A4e": the pitch and, for voices, the vowel.
std::optional<Note> ReadNote(std::string_view text) {
    // A letter's position is its semitone above C: C is 0, E is 4, F is 5 and B is 11. The spaces
    // stand for the black keys.
    constexpr std::string_view Letters = "C D EF G A B";
    Note note;
    const size_t letter = text.empty() || text[0] == ' ' ? Letters.npos : Letters.find(text[0]);
    if (letter == Letters.npos) return {};
    note.pitch = static_cast<float>(letter);
    text.remove_prefix(1);
    // Accidentals add up, so "C##" is two semitones above C.
    for (; text.starts_with('#') || text.starts_with('b'); text.remove_prefix(1))
        note.pitch += text[0] == '#' ? 1 : -1;
    if (text.empty() || text[0] < '0' || text[0] > '9') return {};
    // "C#5" gives 0 + 1 + 60 = 61, and "Bb3" gives 11 - 1 + 36 = 46. The octave is a single digit.
    note.pitch += 12.f * static_cast<float>(text[0] - '0');
    text.remove_prefix(1);
    if (text.size() == 1 && std::string_view("aeiou").find(text[0]) != text.npos) {
        note.vowel = text[0];
        text = {};
    }
    // Anything left over makes the whole text no note.
    return text.empty() ? std::optional(note) : std::nullopt;
}

class Reader {
public:
    Reader(const std::filesystem::path& file, std::vector<ScoreClip>& clips) : file_(file), clips_(clips) {}

    void ReadLine(std::string line, int row) {
        row_ = row;
        // A remark behind notes needs two spaces before its #, which leaves the sharp in "C#5"
        // alone.
        std::istringstream words(line.substr(0, line.find("  #")));
        std::string first;
        if (!(words >> first) || first[0] == '#') return;
        if (first == "clip" || first == "loop") {
            ReadHead(words, first == "loop");
            return;
        }
        if (clips_.empty()) Fail("notes before the first clip");
        auto& lines = clips_.back().lines;
        if (first != "+") {
            // The line starts with no steps at full volume. Rows that go on with it by + add to
            // its steps and keep this row number for reports.
            lines.push_back({first, 1, {}, 0, row});
        } else if (lines.empty()) {
            Fail("there is no line above that could go on");
        }
        // Kept as a list, so that ReadNotes can jump back to repeat a part. As each row has its
        // own list, a bracket must close in the row where it opens.
        std::vector<std::string> notes;
        for (std::string word; words >> word;) notes.push_back(word);
        size_t next = 0;
        ReadNotes(lines.back(), notes, next, false);
    }

private:
    [[noreturn]] void Fail(const std::string& what) const { throw Mistake(file_, row_, what); }

    void ReadHead(std::istringstream& words, bool loop) {
        ScoreClip clip;
        clip.loop = loop;
        clip.row = row_;
        if (!(words >> clip.name)) Fail("the clip has no name");
        for (std::string setting; words >> setting;) {
            // An unknown setting also ends up at hall here, but the test below refuses it before a
            // value is written.
            float& value = setting == "step" ? clip.step : clip.hall;
            std::string number;
            words >> number;
            if ((setting != "step" && setting != "hall") || !engine::FromText(number, value) || value < 0)
                Fail("\"" + setting + " " + number + "\" isn't understood");
        }
        if (clip.step <= 0) Fail("a step takes no time");
        clips_.push_back(std::move(clip));
    }

    // Up to the end, or to the bracket that closes a repeated part.
    void ReadNotes(ScoreLine& line, const std::vector<std::string>& words, size_t& next, bool inBrackets) {
        while (next < words.size()) {
            const std::string& word = words[next++];
            if (word == "[") {
                const size_t begin = next;
                // Returns just behind the closing word, so words[next - 1] is the "]2" with the
                // count.
                ReadNotes(line, words, next, true);
                int times = 1;
                if (!engine::FromText(std::string_view(words[next - 1]).substr(1), times) || times < 1)
                    Fail("a number must follow the bracket: ]2");
                // The first pass is already done, so ]2 runs the part once more. Inner brackets
                // are played again in each pass: "[ A4 [ B4 ]2 ]3" takes 9 steps.
                for (const size_t end = next; --times > 0; next = end) {
                    next = begin;
                    ReadNotes(line, words, next, true);
                }
            } else if (word[0] == ']') {
                if (!inBrackets) Fail("there is no [ before this ]");
                return;
            } else if (word.back() == '%') {
                float percent = 0;
                if (!engine::FromText(std::string_view(word).substr(0, word.size() - 1), percent))
                    Fail("\"" + word + "\" is no volume");
                // Holds for the whole line wherever it stands, and the last one counts; 70% is
                // stored as 0.7.
                line.volume = percent / 100;
            } else if (word != "|") {
                ReadStep(line, word);
            }
        }
        if (inBrackets) Fail("there is no ] for this [");
    }

    void ReadStep(ScoreLine& line, const std::string& word) {
        // Each word that gets here takes one step, chords and rests included.
        const int start = line.steps++;
        if (word == ".") return;
        if (word == "-") {
            bool held = false;
            for (Note& note : line.notes) {
                // Notes that end exactly where this step begins grow by one, so "C4+E4 -" holds
                // both notes. After a rest none ends here, and the - is refused.
                if (note.start + note.steps != start) continue;
                ++note.steps;
                held = true;
            }
            if (!held) Fail("there is no note that \"-\" could hold");
            return;
        }
        std::istringstream chord(word);
        for (std::string name; std::getline(chord, name, '+');) {
            auto note = ReadNote(name);
            if (!note) Fail("\"" + name + "\" is no note");
            // All notes of a chord share this start.
            note->start = start;
            line.notes.push_back(*note);
        }
    }

    const std::filesystem::path& file_;
    std::vector<ScoreClip>& clips_;
    int row_ = 0;
};

}  // namespace

int ScoreClip::Steps() const {
    int steps = 0;
    // A clip is as long as its longest line, and 0 steps long without lines.
    for (const ScoreLine& line : lines) steps = std::max(steps, line.steps);
    return steps;
}

std::vector<ScoreClip> ReadScore(const std::filesystem::path& file) {
    return ParseScore(ReadSource(file), file);
}

std::vector<ScoreClip> ParseScore(const std::string& text, const std::filesystem::path& file) {
    std::vector<ScoreClip> clips;
    Reader reader(file, clips);
    std::istringstream lines(text);
    int row = 0;
    for (std::string line; std::getline(lines, line);) reader.ReadLine(line, ++row);
    for (const ScoreClip& clip : clips) {
        // Rests count as steps, so this refuses a clip without lines or with names of instruments
        // alone.
        if (clip.Steps() == 0) throw Mistake(file, clip.row, clip.name + " has no notes");
        // Lines of a plain clip may end at different steps; in a loop a shorter one would leave a
        // gap before the repeat.
        for (const ScoreLine& line : clip.lines)
            if (clip.loop && line.steps != clip.Steps())
                throw Mistake(file, line.row,
                              "this line has " + std::to_string(line.steps) + " steps, but the loop has " +
                                  std::to_string(clip.Steps()));
    }
    return clips;
}

}  // namespace content
