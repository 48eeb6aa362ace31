#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace game {

// A chapter of the story is a text file (NAME.story): who takes part, and then what happens, line by line.
//
//     cast asha chara_name_10001 Asset/Story/Cast/10001   # a name's text id, and a figure
//     *Start                                  # a label
//     scene AtlasUI/area_bg/top_bg_00001      # what is seen behind them
//     PlayBGM Play_Bgm_Main_City              # what begins with a capital is a command to the game
//     enter left asha                         # left, middle or right
//     asha Story0100000_01                          # speaks the text of that id
//     asha Story0100000_02 Play_10001_SKL Vo_10001  # with a voice, and the bank that it lies in
//     tell Story0100000_03                          # nobody speaks
//     leave left
//     wait 0.5
//     end
struct Chapter {
    enum class Kind { Scene, Enter, Leave, Speak, Wait, End, Command };
    enum Place { Left, Middle, Right };

    struct Role {
        std::string key;
        std::string nameId, figure;  // the figure may be missing: a voice from afar
    };
    struct Line {
        Kind kind = Kind::End;
        Place place = Left;
        int role = -1;  // in the cast; -1: nobody
        float seconds = 0;
        // The text's id with a voice and its bank; the picture's path; the command with its operand.
        std::vector<std::string> words;
    };
    struct Label {
        std::string name;
        size_t line;
    };

    std::vector<Role> cast;
    std::vector<Line> lines;
    std::vector<Label> labels;

    // None when there is no such label.
    const Label* Find(std::string_view label) const;

    // Throws a TextError when the text has a mistake.
    static std::shared_ptr<Chapter> Parse(std::string_view text);
};

}  // namespace game
