/*
 * Makes sprites from picture files and atlases, and finds them by path. ReadSprite and ReadAtlas
 * do the reading: they are entered in the asset types below, and Assets gets them from there. Both
 * decode the picture first, then go through a text line by line with NextLine and ReadSettings,
 * and report a line that doesn't fit without giving up the rest. LoadSprite looks in an atlas
 * before it looks for a single picture, and falls back on DefaultSprite.
 */
#include "engine/render/Sprite.h"

#include "engine/base/FromText.h"
#include "engine/base/Log.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

// Takes the next line off the text, and its comment off the line.
std::string_view NextLine(std::string_view& text) {
    // The last line may lack its line break; then the whole text is used up. As the comment goes
    // first, a name can't contain a #, not even in quotation marks.
    const size_t end = text.find('\n');
    std::string_view line = text.substr(0, end);
    text.remove_prefix(end == text.npos ? text.size() : end + 1);
    return line.substr(0, line.find('#'));
}

template <class... Numbers>
bool ReadNumbers(std::string_view& line, Numbers&... numbers) {
    // Stops at the first word that isn't a number. Those before it are already stored: "border 20
    // 24 x 24" has set left and bottom when it fails.
    return (FromText(NextWord(line), numbers) && ...);
}

// The words that follow: border, pivot and size.
bool ReadSettings(std::string_view line, Sprite& sprite) {
    for (std::string_view word = NextWord(line); !word.empty(); word = NextWord(line)) {
        bool fits = false;
        if (word == "border") {
            fits = ReadNumbers(line, sprite.left, sprite.bottom, sprite.right, sprite.top);
        } else if (word == "pivot") {
            fits = ReadNumbers(line, sprite.pivot.x, sprite.pivot.y);
        } else if (word == "size") {
            fits = ReadNumbers(line, sprite.size.x, sprite.size.y);
        }
        // An unknown word ends here, too, since nothing has set fits.
        if (!fits) return false;
    }
    // Both comparisons are false for a NaN, so it is refused like a negative length. The pivot
    // isn't checked and may lie outside of 0 … 1.
    const auto isLength = [](float length) { return length >= 0 && length < 1e6f; };
    return isLength(sprite.left) && isLength(sprite.bottom) && isLength(sprite.right) &&
           isLength(sprite.top) && isLength(sprite.size.x) && isLength(sprite.size.y);
}

std::shared_ptr<Sprite> WholeOf(std::shared_ptr<Texture> texture, std::string name) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = std::move(name);
    // The size is taken before the texture is moved away.
    sprite->size = texture->Size();
    sprite->part = {0, 0, sprite->size.x, sprite->size.y};
    sprite->texture = std::move(texture);
    return sprite;
}

std::string LastPart(const AssetFile& file) {
    const std::string name = file.Name();
    // Without a slash, rfind gives npos, and adding 1 wraps it to 0, the start of the name.
    // "Asset/Shop/Gem1.png" begins at 11 and leaves "Gem1" without its extension.
    const size_t begin = name.rfind('/') + 1;
    return name.substr(begin, name.size() - begin - file.Extension().size());
}

void ReportLine(const AssetFile& file, std::string_view extension, std::string_view line) {
    Log::Error("{0}{1}: \"{2}\" can't be read", LastPart(file), extension, line);
}

AssetType::Make ReadSprite(const AssetFile& file) {
    auto texture = Texture::Decode(file.bytes);
    if (!texture) return {};
    const auto sprite = WholeOf(std::move(texture), LastPart(file));
    if (const auto settings = file.ReadBeside(".sprite")) {
        std::string_view rest = *settings;
        while (!rest.empty()) {
            const std::string_view line = NextLine(rest);
            if (!ReadSettings(line, *sprite)) ReportLine(file, ".sprite", line);
        }
    }
    return Ready(sprite);
}

std::string_view NextName(std::string_view& words) {
    // The quotation mark has to be the first character of the line. If the closing one is missing,
    // the rest of the line becomes the name and no words are left, so reading the rectangle fails
    // and the line is reported.
    if (!words.starts_with('"')) return NextWord(words);
    const size_t end = words.find('"', 1);
    const std::string_view name = words.substr(1, end - 1);
    words = end == words.npos ? "" : words.substr(end + 1);
    return name;
}

AssetType::Make ReadAtlas(const AssetFile& file) {
    const auto picture = file.ReadBeside(".png");
    const auto texture = picture ? Texture::Decode(*picture) : nullptr;
    if (!texture) return {};
    const auto atlas = std::make_shared<SpriteAtlas>();
    std::string_view rest = file.bytes;
    while (!rest.empty()) {
        const std::string_view line = NextLine(rest);
        std::string_view words = line;
        const std::string_view name = NextName(words);
        // Empty lines and those with only a comment end here, without a report.
        if (name.empty()) continue;
        auto sprite = std::make_shared<Sprite>();
        sprite->name = name;
        sprite->texture = texture;
        Rect& part = sprite->part;
        bool fits = ReadNumbers(words, part.x, part.y, part.width, part.height);
        fits = fits && part.x >= 0 && part.y >= 0 && part.width > 0 && part.height > 0 &&
               part.Right() <= texture->Size().x && part.Top() <= texture->Size().y;
        // Set before the settings are read, so that a "size" among them replaces it.
        sprite->size = part.Size();
        if (fits && ReadSettings(words, *sprite)) {
            atlas->sprites.push_back(std::move(sprite));
        } else {
            ReportLine(file, "", line);
        }
    }
    return Ready(atlas);
}

}  // namespace

template <>
const AssetType& AssetTypeOf<Sprite>() {
    static const AssetType type{"picture", {".png", ".jpg"}, "", ReadSprite};
    return type;
}

template <>
const AssetType& AssetTypeOf<SpriteAtlas>() {
    static const AssetType type{"atlas", {".atlas"}, "", ReadAtlas};
    return type;
}

template <>
const AssetType& AssetTypeOf<Texture>() {
    static const AssetType type{"picture", {".png", ".jpg"}, "", [](const AssetFile& file) {
                                    auto texture = Texture::Decode(file.bytes);
                                    return texture ? Ready(std::move(texture)) : AssetType::Make();
                                }};
    return type;
}

Rect Sprite::PartOfTexture(const Rect& piece) const {
    const Vec2 whole = texture->Size();
    // From pixels within the sprite to shares of the texture: with the part at x = 64, a piece at
    // 16 that is 32 wide, in a texture of 256, begins at 80 / 256 = 0.3125 and is 0.125 wide.
    return {(part.x + piece.x) / whole.x, (part.y + piece.y) / whole.y, piece.width / whole.x,
            piece.height / whole.y};
}

SpriteRef LoadSprite(std::string_view path) {
    const size_t slash = path.rfind('/');
    // "AtlasUI/common/btn_blue" is split into the atlas "AtlasUI/common" and the name "btn_blue".
    // When the atlas lacks that name, a picture file of the full path may still exist, so only the
    // lack of both is reported.
    if (slash != path.npos && Assets::Has<SpriteAtlas>(path.substr(0, slash))) {
        const auto atlas = Assets::Load<SpriteAtlas>(path.substr(0, slash));
        if (auto sprite = atlas ? atlas->Find(path.substr(slash + 1)) : nullptr) return sprite;
        if (!Assets::Has<Sprite>(path)) {
            LogOnce(Log::Level::Warning, Format("There is no picture \"{0}\" in its atlas", path));
            return DefaultSprite();
        }
    }
    auto sprite = Assets::Load<Sprite>(path);
    return sprite ? sprite : DefaultSprite();
}

SpriteRef DefaultSprite() {
    // A grey disc with a lighter rim: plainly a gap, but none that hurts the eye.
    static const SpriteRef sprite = [] {
        constexpr int Size = 64;
        std::vector<Color32> pixels(Size * Size);
        for (int y = 0; y < Size; ++y) {
            for (int x = 0; x < Size; ++x) {
                // 31.5 is the middle of the pixels 0 to 63. Alpha is 200 up to a distance of 29
                // and falls to 0 at 30, which smooths the edge. Clear pixels get their grey too,
                // since Texture::Make leaves colours as they are.
                const float distance = Vec2{x - 31.5f, y - 31.5f}.Length();
                const int light = distance > 25 ? 170 : 120;
                pixels[y * Size + x] = Color32(light, light, light + 10, 0);
                pixels[y * Size + x].a = static_cast<uint8_t>(Clamp01(30 - distance) * 200);
            }
        }
        return MakeSprite(Texture::Make(Size, Size, std::move(pixels)), "default");
    }();
    return sprite;
}

SpriteRef MakeSprite(std::shared_ptr<Texture> texture, std::string name) {
    // No texture gives no sprite, so the caller has to check for null.
    return texture ? WholeOf(std::move(texture), std::move(name)) : nullptr;
}

}  // namespace engine
