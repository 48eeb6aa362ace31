/*
 * Holds pictures in memory and unpacks them from PNG and JPEG files. Decode reads the size from
 * the file's header, refuses what is too large or incomplete, and then unpacks the file at once or
 * leaves that to TextureDecoding. Pixels is the way to the content: it collects what was unpacked
 * later, or reads a target back through Renderer. Write only changes the memory and notes the
 * area, which Renderer uploads at the next drawing.
 */
#include "engine/render/Texture.h"

#include <SDL.h>
#include <SDL_image.h>
#include <zlib.h>

#include <algorithm>
#include <mutex>

#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/render/TextureDecoding.h"
#include "engine/system/MainThread.h"

namespace engine {
namespace {

struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

constexpr int64_t MostPixels = 8192 * 8192;  // of a picture from a file

// The size that a file names for its picture; 0 × 0 if it is neither PNG nor JPEG. Checked before unpacking,
// since a small file can unpack to any size.
struct PictureSize {
    int64_t width = 0, height = 0;
};

constexpr std::string_view Png = "\x89PNG\r\n\x1a\n", Jpeg = "\xff\xd8\xff";

// The highest byte comes first: 0x01 0x2c is 300. The caller makes sure that the bytes lie inside
// the file.
int64_t ReadNumber(std::string_view file, size_t at, int bytes) {
    int64_t value = 0;
    for (int i = 0; i < bytes; ++i) value = value << 8 | static_cast<uint8_t>(file[at + i]);
    return value;
}

PictureSize ReadSize(std::string_view file) {
    const auto number = [file](size_t at, int bytes) { return ReadNumber(file, at, bytes); };
    if (file.starts_with(Png)) {
        // Behind the 8 bytes of the signature come a length and the type, 4 bytes each, so the
        // width stands at 16 and the height at 20.
        const bool hasSize = file.size() >= 24 && file.substr(12, 4) == "IHDR";
        return hasSize ? PictureSize{number(16, 4), number(20, 4)} : PictureSize();
    }
    if (!file.starts_with(Jpeg)) return {};
    // A JPEG is a row of segments, each with a marker and a length. The frame's segment also has the size.
    for (size_t at = 2; at + 9 <= file.size() && static_cast<uint8_t>(file[at]) == 0xff;) {
        const auto marker = static_cast<uint8_t>(file[at + 1]);
        // A marker may be preceded by more 0xff bytes as filling.
        if (marker == 0xff) {
            ++at;
            continue;
        }
        // The three values left out lie in the same range but don't mark a frame. In a frame the
        // height comes before the width.
        const bool isFrame =
            marker >= 0xc0 && marker <= 0xcf && marker != 0xc4 && marker != 0xc8 && marker != 0xcc;
        if (isFrame) return {number(at + 7, 2), number(at + 5, 2)};
        // The length counts its own two bytes but not the two of the marker.
        at += 2 + static_cast<size_t>(number(at + 2, 2));
    }
    return {};
}

// Whether a JPEG has its end mark. Cameras and editors write more behind it, and previews with an end of
// their own into its segments.
bool HasEnd(std::string_view file) {
    for (size_t at = 2; (at = file.find('\xff', at)) < file.size() - 1;) {
        const auto marker = static_cast<uint8_t>(file[at + 1]);
        // These markers have no length behind them. 0xff 0x00 is a plain 0xff among the packed
        // pixels, and 0xd0 to 0xd7 are restart marks.
        const bool isAmongPixels = marker <= 1 || (marker >= 0xd0 && marker <= 0xd7);
        if (marker == 0xd9) return true;
        if (marker == 0xff) {
            ++at;
        } else if (isAmongPixels) {
            at += 2;
        } else if (at + 4 <= file.size()) {
            at += 2 + static_cast<size_t>(ReadNumber(file, at + 2, 2));
        } else {
            return false;
        }
    }
    return false;
}

// Whether the file is complete and undamaged, as far as its end mark, or a PNG's checksums, can tell.
bool IsWhole(std::string_view file) {
    if (!file.starts_with(Png)) return HasEnd(file);
    // Each chunk has a length, a type, its data and a checksum over type and data, so it takes 12
    // bytes more than its length says. A header chunk of 13 bytes at 8 puts the next one at 33.
    // The loop's condition keeps the subtraction below from falling under zero.
    for (size_t at = Png.size(); at + 12 <= file.size();) {
        const auto length = static_cast<size_t>(ReadNumber(file, at, 4));
        if (length > file.size() - at - 12) return false;
        const auto* part = reinterpret_cast<const Bytef*>(file.data() + at + 4);
        if (crc32(0, part, static_cast<uInt>(length + 4)) !=
            static_cast<uLong>(ReadNumber(file, at + 8 + length, 4)))
            return false;
        if (file.substr(at + 4, 4) == "IEND") return true;
        at += 12 + length;
    }
    return false;
}

// Clear pixels take the colour of their neighbours. A scaled picture mixes them in at its edges, and files
// have them black.
void SpreadColors(int width, int height, std::vector<Color32>& pixels) {
    std::vector<std::pair<int, Color32>> found;
    for (int y = 0; y < height; ++y) {
        for (int x = 0; x < width; ++x) {
            if (pixels[y * width + x].a != 0) continue;
            int r = 0, g = 0, b = 0, count = 0;
            for (int j = std::max(y - 1, 0); j <= std::min(y + 1, height - 1); ++j) {
                for (int i = std::max(x - 1, 0); i <= std::min(x + 1, width - 1); ++i) {
                    const Color32 pixel = pixels[j * width + i];
                    if (pixel.a == 0) continue;
                    r += pixel.r, g += pixel.g, b += pixel.b, ++count;
                }
            }
            // Alpha stays 0, so the picture looks the same unscaled. Neighbours of 200 and 100
            // give 150; a clear pixel without a visible neighbour keeps its colour.
            if (count > 0) found.emplace_back(y * width + x, Color32(r / count, g / count, b / count, 0));
        }
    }
    for (const auto& [index, color] : found) pixels[index] = color;
}

Color32 Recolored(Color32 c, Texture::Look look) {
    switch (look) {
        case Texture::Look::Grey: {
            // The weights add up to 256, so white stays 255 and the shift needs no division. Pure
            // green becomes 149.
            const int light = (c.r * 77 + c.g * 150 + c.b * 29) >> 8;
            return {light, light, light, c.a};
        }
        case Texture::Look::Inverted:
            return {255 - c.r, 255 - c.g, 255 - c.b, c.a};
        case Texture::Look::White:
            return {255, 255, 255, c.a};
    }
    return c;
}

}  // namespace

std::shared_ptr<Texture> Texture::Make(int width, int height, std::vector<Color32> pixels) {
    std::shared_ptr<Texture> texture(new Texture(width, height, false));
    // Too few pixels are filled up and surplus ones dropped, since other methods reckon with width
    // × height of them.
    pixels.resize(static_cast<size_t>(width) * height);
    texture->pixels_ = std::move(pixels);
    return texture;
}

std::shared_ptr<Texture> Texture::MakeTarget(int width, int height) {
    return std::shared_ptr<Texture>(new Texture(std::max(width, 1), std::max(height, 1), true));
}

namespace {

// None when the file is damaged.
std::vector<Color32> ReadPixels(std::string_view file, PictureSize size) {
    static std::once_flag once;
    // Decode may run on several threads, but the library is set up by only one of them.
    std::call_once(once, [] { IMG_Init(IMG_INIT_PNG | IMG_INIT_JPG); });
    Surface read(IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1));
    // Copying a large picture takes long, so it is converted only if it has to be.
    if (read && read->format->format != SDL_PIXELFORMAT_RGBA32)
        read.reset(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    // Also catches a failed conversion. A size other than the header's is refused, as the texture
    // may have been made with that one already.
    if (!read || read->w != size.width || read->h != size.height) return {};
    std::vector<Color32> pixels;
    pixels.reserve(static_cast<size_t>(read->w) * read->h);
    // Row by row, since a surface may have padding at the end of its rows.
    for (int y = 0; y < read->h; ++y) {
        const auto* row =
            reinterpret_cast<const Color32*>(static_cast<uint8_t*>(read->pixels) + y * read->pitch);
        pixels.insert(pixels.end(), row, row + read->w);
    }
    SpreadColors(read->w, read->h, pixels);
    return pixels;
}

}  // namespace

std::shared_ptr<Texture> Texture::Decode(std::string_view file) {
    const PictureSize size = ReadSize(file);
    if (size.width <= 0 || size.height <= 0) return nullptr;
    // At a width of 10000, the height may be 6710 at most.
    if (size.height > MostPixels / size.width) {  // multiplied, they may not fit a number
        Log::Error("A picture of {0} × {1} pixels is too large", size.width, size.height);
        return nullptr;
    }
    if (!IsWhole(file)) return nullptr;
    const auto width = static_cast<int>(size.width), height = static_cast<int>(size.height);
    constexpr int64_t ManyPixels = 130 * 130;  // smaller pictures are unpacked at once
    // Off the main thread the caller is kept waiting for the pixels, whatever their number.
    if (size.width * size.height < ManyPixels || !MainThread::IsCurrent()) {
        std::vector<Color32> pixels = ReadPixels(file, size);
        return pixels.empty() ? nullptr : Make(width, height, std::move(pixels));
    }
    std::shared_ptr<Texture> texture(new Texture(width, height, false));
    // The job has its own copy of the file, since the caller's bytes may be gone by the time it
    // runs. It holds no pointer to the texture either.
    TextureDecoding::Begin(*texture, [file = std::string(file), size] {
        std::vector<Color32> pixels = ReadPixels(file, size);
        if (pixels.empty()) Log::Error("A picture of {0} × {1} pixels is damaged", size.width, size.height);
        // The texture is in use by now and can't become null any more, so even a damaged file has
        // to give the full number of pixels.
        pixels.resize(static_cast<size_t>(size.width * size.height));
        return pixels;
    });
    return texture;
}

Texture::~Texture() {
    TextureDecoding::Forget(*this);
    Renderer::Forget(*this);
}

// A target is read back from the renderer at each call, which takes time and overwrites what an
// earlier reference shows.
const std::vector<Color32>& Texture::Pixels() const {
    if (target_) {
        Renderer::Read(*this);
    } else if (auto pixels = TextureDecoding::Take(*this)) {
        pixels_ = std::move(*pixels);
    }
    return pixels_;
}

void Texture::Write(int x, int y, int width, int height, const Color32* pixels) {
    // Collects pixels that are still to come from the unpacking; taken later, they would replace
    // what is written here.
    if (!target_) Pixels();
    for (int row = 0; row < height; ++row)
        std::copy_n(pixels + static_cast<ptrdiff_t>(row) * width, width,
                    pixels_.begin() + static_cast<ptrdiff_t>(y + row) * width_ + x);
    // Grows to enclose both areas: 5 × 5 pixels at (10, 20) and then 10 × 10 at (30, 0) make left
    // 10, top 0, right 40, bottom 25.
    written_ = {std::min(written_.left, x), std::min(written_.top, y), std::max(written_.right, x + width),
                std::max(written_.bottom, y + height)};
}

const std::shared_ptr<const Texture>& Texture::In(Look look) const {
    // The value of Look is the index, so a further look needs a larger array. Each is made from
    // the pixels at the first call and then kept.
    auto& made = looks_[static_cast<int>(look)];
    if (!made) {
        std::vector<Color32> pixels = Pixels();
        for (Color32& pixel : pixels) pixel = Recolored(pixel, look);
        made = Make(width_, height_, std::move(pixels));
    }
    return made;
}

bool Texture::Save(const std::filesystem::path& file) const {
    const auto& pixels = Pixels();
    // The surface only borrows the pixels, so freeing it leaves them alone.
    const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(
        const_cast<Color32*>(pixels.data()), width_, height_, 32, width_ * 4, SDL_PIXELFORMAT_RGBA32));
    if (surface && IMG_SavePNG(surface.get(), file.c_str()) == 0) return true;
    Log::Error("{0} can't be written: {1}", file.string(), SDL_GetError());
    return false;
}

}  // namespace engine
