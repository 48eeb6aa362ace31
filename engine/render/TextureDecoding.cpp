/*
 * Unpacks pictures on workers and decides, frame by frame, which of them may be drawn. Begin
 * enters a record under the texture's address and gives a worker the same record. The worker or
 * Take, whichever comes first, runs the unpacking, and the other waits for it or finds it done.
 * Take then removes the record, so that one caller gets the pixels. While a Hidden exists, CanDraw
 * limits how much is taken over per frame and notes what it left out, which IsAllDecoded reads.
 */
#include "engine/render/TextureDecoding.h"

#include <algorithm>
#include <atomic>
#include <memory>
#include <mutex>
#include <unordered_map>

#include "engine/base/Clock.h"
#include "engine/objects/Routine.h"
#include "engine/render/Texture.h"

namespace engine {
namespace {

// A picture that is still packed. Either a worker unpacks it, or the first thread that needs its pixels.
class Packed {
public:
    explicit Packed(std::function<TextureDecoding::Pixels()> unpack) : unpack_(std::move(unpack)) {}

    void Unpack() {
        std::call_once(once_, [this] {
            pixels = std::exchange(unpack_, nullptr)();
            isDone = true;
        });
    }

    TextureDecoding::Pixels pixels;
    std::atomic<bool> isDone = false;
    std::atomic<bool> isDue = false;  // drawn at once, even beyond a frame's limit

private:
    std::once_flag once_;
    std::function<TextureDecoding::Pixels()> unpack_;
};

struct Pictures {
    std::mutex mutex;
    std::unordered_map<const Texture*, std::shared_ptr<Packed>> all;
    // Lets Find and Remove skip the lock when nothing is pending. It is written only under the
    // mutex, along with the map.
    std::atomic<bool> isEmpty = true;

    std::shared_ptr<Packed> Find(const Texture& picture) {
        if (isEmpty) return nullptr;
        const std::lock_guard lock(mutex);
        const auto found = all.find(&picture);
        return found == all.end() ? nullptr : found->second;
    }
    bool Remove(const Texture& picture) {
        if (isEmpty) return false;
        const std::lock_guard lock(mutex);
        const bool isRemoved = all.erase(&picture) > 0;
        isEmpty = all.empty();
        return isRemoved;
    }
};

Pictures& PendingTextures() {
    static auto& pictures = *new Pictures;  // never freed: textures may be destroyed very late
    return pictures;
}

// How many pixels of new pictures this frame has drawn, and whether it had to leave pictures out.
struct Frame {
    uint64_t number = 0;
    int64_t pixels = 0;
    bool lacksSome = false;
};
Frame drawn;
int hiddenCount = 0;

}  // namespace

void TextureDecoding::Begin(const Texture& picture, std::function<Pixels()> unpack) {
    const auto packed = std::make_shared<Packed>(std::move(unpack));
    Pictures& pictures = PendingTextures();
    {
        const std::lock_guard lock(pictures.mutex);
        pictures.all[&picture] = packed;
        pictures.isEmpty = false;
    }
    // The worker shares ownership, so Forget may drop the entry while the unpacking still runs.
    RunOnWorker([packed] { packed->Unpack(); });
}

std::optional<TextureDecoding::Pixels> TextureDecoding::Take(const Texture& picture) {
    const auto packed = PendingTextures().Find(picture);
    if (!packed) return {};
    packed->Unpack();
    if (!PendingTextures().Remove(picture)) return {};
    return std::move(packed->pixels);
}

void TextureDecoding::Forget(const Texture& picture) { PendingTextures().Remove(picture); }

TextureDecoding::Hidden::Hidden() { ++hiddenCount; }
TextureDecoding::Hidden::~Hidden() { --hiddenCount; }

bool TextureDecoding::CanDraw(const Texture& picture) {
    constexpr int64_t EnoughForAFrame = 1'000'000;  // pixels
    const auto packed = PendingTextures().Find(picture);
    // Has to come before the return below: a frame that shows only finished textures must clear
    // lacksSome as well.
    if (drawn.number != Clock::Frame()) drawn = {Clock::Frame()};
    if (!packed) return true;
    // The sum is checked before this picture is added, so one of any size gets through. After a
    // picture of 1024 x 1024, which is 1,048,576 pixels, the next ones wait for another frame
    // unless they are due.
    if (hiddenCount > 0 && !packed->isDue && (!packed->isDone || drawn.pixels > EnoughForAFrame)) {
        drawn.lacksSome = true;
        return false;
    }
    drawn.pixels += int64_t{picture.Width()} * picture.Height();
    picture.Pixels();  // moves the unpacked pixels into the texture
    return true;
}

bool TextureDecoding::IsAllDecoded() {
    Pictures& pictures = PendingTextures();
    const std::lock_guard lock(pictures.mutex);
    // If nothing asked CanDraw in this frame or the last one, lacksSome is out of date and doesn't
    // count.
    const bool isRecent = drawn.number + 1 >= Clock::Frame();
    return !(isRecent && drawn.lacksSome) &&
           std::ranges::all_of(pictures.all, [](const auto& entry) { return entry.second->isDone.load(); });
}

void TextureDecoding::FinishAll() {
    Pictures& pictures = PendingTextures();
    // Unpacks from a copy, since holding the lock for so long would block Begin and Take on other
    // threads.
    std::vector<std::shared_ptr<Packed>> all;
    {
        const std::lock_guard lock(pictures.mutex);
        for (const auto& [picture, packed] : pictures.all) all.push_back(packed);
    }
    for (const auto& packed : all) {
        packed->Unpack();
        packed->isDue = true;
    }
}

}  // namespace engine
