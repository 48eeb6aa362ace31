#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Sounds as people write them down. A score file holds clips, each a few lines of notes played together:
//
//     clip ui_select_a  step 0.06  hall 0.1
//         chime   E6 A6 - -
//         click   C5
//
//     loop main_city  step 0.2  hall 0.25
//         harp  70%  [ C4 E4 G4 E4 ]2
//         + A3 C4 E4 C4  G3 B3 D4 B3
//
// A line begins with its instrument (instruments.csv) and perhaps a volume; + goes on with the line above.
// Every note lasts one step: "-" holds it for another one, "." is a rest, and "C4+E4+G4" are played at once.
// A note of a voice names its vowel: "A4a". [ … ]2 is played twice, and | only guides the eye.
namespace content {

struct Note {
    int start = 0, steps = 1;
    float pitch = 0;  // semitones above C0, or what a drum takes for it
    char vowel = 'a';
};

struct ScoreLine {
    std::string instrument;
    float volume = 1;
    std::vector<Note> notes;
    int steps = 0, row = 0;
};

struct ScoreClip {
    std::string name;
    bool loop = false;  // its end joins its beginning, echo included
    float step = 0.1f;  // seconds
    float hall = 0;     // how much it echoes, 0 … 1
    std::vector<ScoreLine> lines;
    int row = 0;

    int Steps() const;
};

// A Mistake when something can't be read, or when the lines of a loop aren't equally long.
std::vector<ScoreClip> ReadScore(const std::filesystem::path& file);
std::vector<ScoreClip> ParseScore(const std::string& text, const std::filesystem::path& file);

}  // namespace content
