#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/graphics/Graphic.h"

namespace engine {

class Paragraph;

// Where a text stands in its rectangle, across and up.
struct Alignment {
    enum class Side { Start, Middle, End };  // left or top, centre, right or bottom
    Side across = Side::Middle, up = Side::Middle;
    bool operator==(const Alignment&) const = default;
};
bool FromText(std::string_view text, Alignment& alignment);  // "left", "top right", "center"

// Writing, in every script of the game's languages. Parts of it can be coloured, sized and made bold:
//
//     Costs <color=#ffd040>500</color> <size=18>gems</size>, <b>at once</b>
//
// These nest. What isn't markup is shown as it stands, broken markup and broken UTF-8 included.
//
//     <Text text="Level 5" font="20" bold="true" align="top left" color="#ffd040" wrap="false"
//     smallest="12"/>
class Text : public Graphic {
public:
    Text();
    ~Text() override;

    const std::string& GetText() const { return text_; }
    void SetText(std::string text);

    float FontSize() const { return fontSize_; }
    void SetFontSize(float units);
    void SetBold(bool bold);
    void SetAlignment(Alignment alignment);
    // Breaks lines at the rectangle's width. Without it only "\n" does. On by default.
    void SetWrapping(bool wrapping);
    void SetRichText(bool rich);
    // Lets it become smaller, down to this size, where it would leave its rectangle. 0: never.
    void SetSmallestSize(float units);

    // What it needs on lines that never wrap, and in height at its object's present width. Both also work on
    // inactive objects.
    float PreferredWidth() const override;
    float PreferredHeight() const override;
    float HeightAt(float width) const;
    // What a string would need on one line in this font, with its markup.
    float WidthOf(std::string_view text) const;
    int LineCount() const;
    Vec2 DrawnSize() const;  // after wrapping and shrinking

    // For typing: where the text before this byte ends, in the object's own units (the lower end of a bar as
    // high as the line), and the byte nearest to a point. Both work on texts without markup.
    Vec2 PositionOf(size_t byte) const;
    size_t ByteAt(Vec2 point) const;
    float LineHeight() const;

protected:
    void Build(Mesh& mesh) override;

private:
    // The text, wrapped and shrunk to fit its rectangle.
    const Paragraph& Arranged() const;
    const Paragraph& Parsed() const;
    Vec2 StartOf(const Paragraph& paragraph, int line) const;
    void TextChanged();

    std::string text_;
    float fontSize_ = 24, smallestSize_ = 0;
    Alignment alignment_;
    bool bold_ = false, wrapping_ = true, rich_ = true;
    mutable std::unique_ptr<Paragraph> paragraph_;  // none: to be parsed again
    mutable uint32_t parsedAfter_ = 0;
};

}  // namespace engine
