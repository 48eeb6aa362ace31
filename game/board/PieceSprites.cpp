/*
 * Looks up the board's pictures by name in one atlas and keeps them in tables indexed by the
 * numeric value of an attribute or a special kind. Load fills the tables and the public fields;
 * the getters only index into them, so Load has to run first. A name that isn't found leaves its
 * slot empty, and callers have to cope with that.
 */
#include "game/board/PieceSprites.h"

#include "engine/base/Format.h"
#include "framework/shared/Constants.h"

using engine::Format;
using engine::SpriteRef;

namespace game {
namespace {

constexpr const char* ColorWords[] = {"red", "blue", "green", "yellow", "purple"};  // as in ATTRIBUTE_POOL

template <class Enum>
size_t At(Enum value) {
    return static_cast<size_t>(value);
}

}  // namespace

void PieceSprites::Load(std::string_view path) {
    const auto atlas = engine::Assets::Load<engine::SpriteAtlas>(path);
    // Puts the common prefix before each name, so "grid" is looked up as "bs_grid". Without an
    // atlas each lookup gives null and Load still runs to its end.
    const auto find = [&](const std::string& name) { return atlas ? atlas->Find("bs_" + name) : nullptr; };

    // The slot of None holds the plain frame, which GetGridSprite also uses as its fallback.
    grids_[At(ZibuAttribute::None)] = find("grid");
    // ColorWords and ATTRIBUTE_POOL run in parallel: entry i gives the word for the name and the
    // attribute for the slot. Change one only together with the other, or pieces get the wrong
    // colour.
    for (size_t i = 0; i < Constants::ATTRIBUTE_POOL.size(); ++i) {
        const size_t attribute = At(Constants::ATTRIBUTE_POOL[i]);
        grids_[attribute] = find(Format("grid_{0}", ColorWords[i]));
        pieces_[attribute] = find(Format("piece_{0}", ColorWords[i]));
        previews_[attribute][At(PieceSpecial::Blast)] = find(Format("piece_{0}_br", ColorWords[i]));
        previews_[attribute][At(PieceSpecial::Bomb)] = find(Format("piece_{0}_b", ColorWords[i]));
        previews_[attribute][At(PieceSpecial::XBomb)] = find(Format("piece_{0}_xb", ColorWords[i]));
    }
    specials_[At(PieceSpecial::Bomb)] = find("piece_bomb");
    specials_[At(PieceSpecial::Blast)] = find("piece_blast_a");
    specials_[At(PieceSpecial::XBomb)] = find("piece_thunder");
    specials_[At(PieceSpecial::HyperBomb)] = find("piece_wild");
    specials_[At(PieceSpecial::HyperBlast)] = find("piece_nova");
    empty_ = find("piece_empty");
    // Load sets no glow for the two hyper kinds.
    idles_[At(PieceSpecial::Bomb)] = idles_[At(PieceSpecial::XBomb)] = find("piece_idle");
    idles_[At(PieceSpecial::Blast)] = find("piece_idle_blast");

    for (size_t i = 0; i < Enter.size(); ++i) Enter[i] = find(Format("piece_enter_{0:00}", i));
    Active = find("piece_active");
    Hint = find("piece_hint");
    PreviewMask = find("piece_hint_mask");
    ShineSpot = find("shine_spot");
    MoveSpot = find("move_spot");
    ConnectLine = find("connect_line");
    ConnectBg = find("piece_select_bg");
    ConnectSpecialBg = find("select_sp_bg");
    ConnectHyperBg = find("select_hp_bg");
}

SpriteRef PieceSprites::GetPieceSprite(ZibuAttribute attribute, PieceSpecial special) const {
    // Tested before the special kind, so a merged piece looks empty even if it still has a
    // SpecialType.
    if (attribute == ZibuAttribute::Empty) return empty_;
    if (special != PieceSpecial::Single) return specials_[At(special)];
    return At(attribute) < pieces_.size() ? pieces_[At(attribute)] : nullptr;
}

SpriteRef PieceSprites::GetGridSprite(ZibuAttribute attribute) const {
    return grids_[At(attribute) < grids_.size() ? At(attribute) : At(ZibuAttribute::None)];
}

SpriteRef PieceSprites::GetHintSprite(ZibuAttribute attribute, PieceSpecial special) const {
    // Only the attribute is checked against the table; the special kind has to be a valid one.
    return At(attribute) < previews_.size() ? previews_[At(attribute)][At(special)] : nullptr;
}

SpriteRef PieceSprites::GetIdleSprite(PieceSpecial special) const { return idles_[At(special)]; }

}  // namespace game
