#include "engine/graphics/Fonts.h"

#include <SDL_ttf.h>
#include <unicode/utf8.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Log.h"
#include "engine/graphics/Graphic.h"

namespace engine {
namespace {

struct HashText {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class Value>
using ByText = std::unordered_map<std::string, Value, HashText, std::equal_to<>>;

// One font of a file. Widths are taken at a large size, where rounding doesn't count.
struct FaceEntry {
    static constexpr int MeasureSize = 256;
    TTF_Font *measure = nullptr, *draw = nullptr;
    float drawPixels = 0;
    float frame = 0;  // width of "HH"
    ByText<float> widths;
};

// Which files may hold a font, the best first, and the family to look for in collections.
struct FontSource {
    std::vector<const char*> files;
    const char* family;
};
// The fonts in the order in which they are searched for a character. Each has a normal and a bold source.
enum Source { Latin, Japanese, Simplified, Traditional, Symbols, MoreSymbols, SourceCount };
const FontSource Sources[SourceCount][2] = {
    {{{"NotoSans-Regular.ttf", "DejaVuSans.ttf"}, "Noto Sans"},
     {{"NotoSans-Bold.ttf", "DejaVuSans-Bold.ttf"}, "Noto Sans"}},
    {{{"NotoSansCJK-Regular.ttc", "NotoSansCJKjp-Regular.otf"}, "Noto Sans CJK JP"},
     {{"NotoSansCJK-Bold.ttc", "NotoSansCJKjp-Bold.otf"}, "Noto Sans CJK JP"}},
    {{{"NotoSansCJK-Regular.ttc", "NotoSansCJKsc-Regular.otf"}, "Noto Sans CJK SC"},
     {{"NotoSansCJK-Bold.ttc", "NotoSansCJKsc-Bold.otf"}, "Noto Sans CJK SC"}},
    {{{"NotoSansCJK-Regular.ttc", "NotoSansCJKtc-Regular.otf"}, "Noto Sans CJK TC"},
     {{"NotoSansCJK-Bold.ttc", "NotoSansCJKtc-Bold.otf"}, "Noto Sans CJK TC"}},
    {{{"NotoSansSymbols-Regular.ttf"}, "Noto Sans Symbols"},
     {{"NotoSansSymbols-Bold.ttf"}, "Noto Sans Symbols"}},
    {{{"NotoSansSymbols2-Regular.ttf"}, "Noto Sans Symbols2"},
     {{"NotoSansSymbols2-Regular.ttf"}, "Noto Sans Symbols2"}},
};

Source chinese = Japanese;  // the forms of Chinese characters
bool chineseFirst = false;  // take signs from the Chinese font even if the Latin one has them

const std::map<std::string, std::filesystem::path>& FontFiles() {
    static const auto files = [] {
        std::map<std::string, std::filesystem::path> found;
        const char* home = std::getenv("HOME");
        const std::filesystem::path own = home ? home : "/nowhere";
        for (const auto& folder :
             {std::filesystem::path("/usr/share/fonts"), std::filesystem::path("/usr/local/share/fonts"),
              own / ".local/share/fonts", own / ".fonts"}) {
            std::error_code error;
            const auto options = std::filesystem::directory_options::skip_permission_denied |
                                 std::filesystem::directory_options::follow_directory_symlink;
            for (std::filesystem::recursive_directory_iterator file(folder, options, error), end;
                 !error && file != end; file.increment(error))
                found.emplace(file->path().filename().string(), file->path());
        }
        return found;
    }();
    return files;
}

TTF_Font* Open(const std::filesystem::path& file, const char* family, int size) {
    TTF_Font* font = TTF_OpenFontIndex(file.c_str(), size, 0);
    const long faces = font ? TTF_FontFaces(font) : 0;
    for (long i = 1; i < faces && std::string_view(TTF_FontFaceFamilyName(font)) != family; ++i) {
        TTF_CloseFont(font);
        font = TTF_OpenFontIndex(file.c_str(), size, i);
    }
    return font;
}

TTF_Font* Open(const FontSource& source, int size) {
    static const bool started = TTF_Init() == 0;
    if (!started) return nullptr;
    TTF_Font* font = nullptr;
    for (const char* name : source.files)
        if (const auto file = FontFiles().find(name); !font && file != FontFiles().end())
            font = Open(file->second, source.family, size);
    if (!font) {
        LogOnce(Log::Level::Warning,
                "Some letters will look strange: please install fonts-noto-core and fonts-noto-cjk");
        // Any font is better than none.
        for (auto file = FontFiles().begin(); !font && file != FontFiles().end(); ++file)
            if (file->first.ends_with(".ttf") || file->first.ends_with(".ttc") ||
                file->first.ends_with(".otf"))
                font = Open(file->second, source.family, size);
    }
    // Letters keep their shape and distances; only their height is fitted to the pixels.
    if (font) TTF_SetFontHinting(font, TTF_HINTING_LIGHT_SUBPIXEL);
    return font;
}

float MeasureNow(TTF_Font* font, const std::string& text) {
    int width = 0;
    TTF_SizeUTF8(font, text.c_str(), &width, nullptr);
    return static_cast<float>(width) / FaceEntry::MeasureSize;
}

FaceEntry& Entry(Fonts::Face face) {
    static FaceEntry entries[SourceCount * 2];
    FaceEntry& entry = entries[face];
    if (!entry.measure && entry.frame == 0) {
        entry.measure = Open(Sources[face / 2][face % 2], FaceEntry::MeasureSize);
        entry.frame = entry.measure ? MeasureNow(entry.measure, "HH") : -1;
    }
    return entry;
}

// The textures with the drawn pieces, filled row by row.
struct Page {
    static constexpr int Size = 1024;
    std::shared_ptr<Texture> texture;
    int x = 0, y = 0, rowHeight = 0;

    bool Place(int width, int height) {
        if (x + width > texture->Width()) x = 0, y += rowHeight + 1, rowHeight = 0;
        if (x + width > texture->Width() || y + height > texture->Height()) return false;
        rowHeight = std::max(rowHeight, height);
        return true;
    }
};
constexpr size_t MostPages = 6;
std::vector<Page> pages;
ByText<Fonts::Drawn> drawn;

Page& PageFor(int width, int height) {
    if (!pages.empty() && pages.back().Place(width, height)) return pages.back();
    // When all pages are full, they are dropped. Texts that show them keep them; other pieces are drawn again
    // when they are needed.
    if (pages.size() == MostPages) {
        pages.clear();
        drawn.clear();
    }
    const int pageWidth = std::max(width, Page::Size), pageHeight = std::max(height, Page::Size);
    std::vector<Color32> clear(static_cast<size_t>(pageWidth) * pageHeight, Color32(255, 255, 255, 0));
    Page& page = pages.emplace_back();
    page.texture = Texture::Make(pageWidth, pageHeight, std::move(clear));
    page.texture->SetWhite();
    page.Place(width, height);
    return page;
}

// Copies the visible part of a drawn text onto a page. The pen stood at `penX`, `baseY` of the surface.
Fonts::Drawn Keep(const SDL_Surface& surface, int penX, int baseY) {
    int left = surface.w, right = 0, top = surface.h, bottom = 0;
    const auto alphaAt = [&](int x, int y) {
        return static_cast<const uint32_t*>(surface.pixels)[y * surface.pitch / 4 + x] >> 24;
    };
    for (int y = 0; y < surface.h; ++y) {
        for (int x = 0; x < surface.w; ++x) {
            if (alphaAt(x, y) == 0) continue;
            left = std::min(left, x), right = std::max(right, x + 1);
            top = std::min(top, y), bottom = std::max(bottom, y + 1);
        }
    }
    if (left >= right) return {};
    const int width = right - left, height = bottom - top;
    Page& page = PageFor(width, height);
    std::vector<Color32> pixels;
    pixels.reserve(static_cast<size_t>(width) * height);
    for (int y = top; y < bottom; ++y)
        for (int x = left; x < right; ++x)
            pixels.emplace_back(255, 255, 255, static_cast<int>(alphaAt(x, y)));
    page.texture->Write(page.x, page.y, width, height, pixels.data());
    const Vec2 all = page.texture->Size();
    const Rect part{page.x / all.x, page.y / all.y, width / all.x, height / all.y};
    page.x += width + 1;
    return {page.texture,
            part,
            {static_cast<float>(left - penX), static_cast<float>(baseY - bottom), static_cast<float>(width),
             static_cast<float>(height)}};
}

// The first font that has the character, or -1.
Fonts::Face Find(char32_t character, bool bold) {
    const auto has = [&](Source source) {
        TTF_Font* font = Entry(source * 2 + bold).measure;
        return font && TTF_GlyphIsProvided32(font, character);
    };
    // Signs such as … and “ look different beside Chinese characters.
    if (chineseFirst && character >= 0x2000 && has(chinese)) return chinese * 2 + bold;
    for (const Source source : {Latin, chinese, Symbols, MoreSymbols})
        if (has(source)) return source * 2 + bold;
    return -1;
}

}  // namespace

void Fonts::SetLanguage(SystemLanguage language) {
    Source forms = Japanese;
    if (language == SystemLanguage::Chinese || language == SystemLanguage::ChineseSimplified)
        forms = Simplified;
    if (language == SystemLanguage::ChineseTraditional) forms = Traditional;
    const bool first = forms != Japanese || language == SystemLanguage::Japanese;
    if (forms == chinese && first == chineseFirst) return;
    chinese = forms;
    chineseFirst = first;
    Graphic::ChangeAll();
}

bool Fonts::Has(char32_t character) { return Find(character, false) >= 0; }

Fonts::Face Fonts::FaceOf(char32_t character, bool bold) {
    // Of the control characters only line breaks come here, and they aren't drawn. The search for a font that
    // has them would open nearly all fonts, which takes longer than a frame.
    if (character < ' ') return Latin * 2 + bold;
    const Face face = Find(character, bold);
    return face >= 0 ? face : Latin * 2 + bold;
}

float Fonts::WidthOf(Face face, std::string_view piece) {
    FaceEntry& entry = Entry(face);
    if (!entry.measure) return 0.5f * static_cast<float>(piece.size());
    const auto known = entry.widths.find(piece);
    if (known != entry.widths.end()) return known->second;
    // Letters may reach beyond their advance width, but an H doesn't. So the piece is measured between two of
    // them, and their own width subtracted.
    std::string framed = "H";
    framed.append(piece) += 'H';
    if (entry.widths.size() > 20000) entry.widths.clear();
    return entry.widths[std::string(piece)] = MeasureNow(entry.measure, framed) - entry.frame;
}

const Fonts::Drawn& Fonts::Draw(Face face, std::string_view piece, float pixels) {
    // Quarters of a pixel are fine enough.
    const int quarters = std::clamp(static_cast<int>(pixels * 4 + 0.5f), 4, 1200);
    std::string key{static_cast<char>(face), static_cast<char>(quarters), static_cast<char>(quarters >> 8)};
    key += piece;
    if (const auto known = drawn.find(key); known != drawn.end()) return known->second;

    FaceEntry& entry = Entry(face);
    if (!entry.draw && entry.measure) entry.draw = Open(Sources[face / 2][face % 2], 16);
    Drawn made;
    if (entry.draw) {
        if (const float size = quarters / 4.f; size != entry.drawPixels) {
            // SDL_ttf takes whole points only, so the font has one point, and the resolution gives its size
            // in pixels.
            TTF_SetFontSizeDPI(entry.draw, 1, quarters * 18, quarters * 18);
            entry.drawPixels = size;
        }
        const std::string text(piece);
        SDL_Surface* surface = TTF_RenderUTF8_Blended(entry.draw, text.c_str(), {255, 255, 255, 255});
        if (surface) {
            UChar32 first = 0;
            U8_GET_UNSAFE(text.data(), 0, first);
            int overhang = 0;  // below 0 when the first letter, and so the surface, begins left of the pen
            TTF_GlyphMetrics32(entry.draw, first, &overhang, nullptr, nullptr, nullptr, nullptr);
            made = Keep(*surface, std::max(-overhang, 0), TTF_FontAscent(entry.draw));
            SDL_FreeSurface(surface);
        }
    }
    return drawn[key] = std::move(made);
}

}  // namespace engine
