/*
 * Reads a film script into scenes that follow each other without gaps, and plays it as textured
 * rectangles on black. Play starts the clock, Animate moves it on, and Build works out from the
 * time alone which scene is seen and how far it has faded in. SetFilm puts all of this back to the
 * beginning, and nothing but black is drawn until Play is called.
 */
#include "engine/motion/Film.h"

#include <algorithm>

#include "engine/assets/AssetFile.h"
#include "engine/base/Clock.h"
#include "engine/base/TextLines.h"
#include "engine/objects/Object.h"
#include "engine/render/Sprite.h"
#include "engine/sound/Sound.h"

namespace engine {
namespace {

Film::View ReadView(TextLines& lines) {
    const std::string_view word = lines.Word();
    // A view left out is the whole picture's middle at nearness 1, so a scene with one view moves
    // towards that.
    if (word.empty()) return {};
    std::vector<float> numbers;
    // Written as a negation so that a NaN is refused too. From 1 on, the picture still covers the
    // rectangle.
    if (!FromText(word, numbers) || numbers.size() != 3 || !(numbers[2] >= 1))
        lines.Fail("\"" + std::string(word) + "\" is no view: x, y and a nearness from 1 on");
    return {{numbers[0], numbers[1]}, numbers[2]};
}

Film::View Between(const Film::View& a, const Film::View& b, float part) {
    return {Lerp(a.middle, b.middle, part), Lerp(a.zoom, b.zoom, part)};
}

}  // namespace

std::shared_ptr<Film> Film::Parse(std::string_view text) {
    const auto film = std::make_shared<Film>();
    TextLines lines(text);
    while (lines.Next()) {
        std::string_view first = lines.Word();
        if (first == "fade") {
            film->fade = lines.Take<float>();
            continue;
        }
        Scene scene;
        // Length() is still that of the scenes before this one: after 4 and 6.5 seconds the next
        // starts at 10.5.
        scene.start = film->Length();
        if (!FromText(first, scene.length) || !(scene.length > 0 && scene.length < 3600))
            lines.Fail("it doesn't begin with a number of seconds");
        scene.picture = lines.Take<std::string>();
        scene.from = ReadView(lines);
        scene.to = ReadView(lines);
        film->scenes.push_back(std::move(scene));
    }
    if (film->scenes.empty()) lines.Fail("it has no pictures");
    return film;
}

template <>
const AssetType& AssetTypeOf<Film>() {
    static const AssetType type{
        "film", {".film"}, "", [](const AssetFile& file) { return Ready(Film::Parse(file.bytes)); }};
    return type;
}

void FilmPlayer::LoadFilm(std::string_view path) { SetFilm(Assets::Load<Film>(path)); }

void FilmPlayer::SetFilm(std::shared_ptr<const Film> film) {
    film_ = std::move(film);
    // One empty entry for each scene, as AddScene uses the scene's index here.
    pictures_.assign(film_ ? film_->scenes.size() : 0, nullptr);
    time_ = 0;
    playing_ = prepared_ = false;
    Changed();
}

void FilmPlayer::Play() {
    prepared_ = true;
    playing_ = film_ != nullptr;
    // Animate skips this frame, whose delta belongs to the time before the start.
    playedIn_ = Clock::Frame();
    // At the end it starts over; after a pause it goes on from where it was.
    if (time_ >= Length()) time_ = 0;
    Changed();
}

void FilmPlayer::Pause() { playing_ = false; }

void FilmPlayer::Animate() {
    if (!playing_ || playedIn_ == Clock::Frame() || Sound::IsSuspended()) return;
    time_ += Clock::Delta();
    Changed();
    if (time_ < Length()) return;
    // Stops exactly at the end, where a film with a fade has faded to black.
    time_ = Length();
    playing_ = false;
}

void FilmPlayer::Build(Mesh& mesh) {
    mesh.Add(nullptr, GetObject().place.LocalRect(), {}, Color::Black().WithAlpha(Alpha()));
    if (!film_ || !prepared_) return;
    const auto& scenes = film_->scenes;
    const float time = Time();
    // The last scene that has started; the first one begins at 0, so the search ends there.
    size_t now = scenes.size() - 1;
    while (now > 0 && scenes[now].start > time) --now;
    const float fade = film_->fade;
    // With a fade of 0.8, a scene that starts at 4 has a quarter of its alpha at 4.2. The scene
    // before it lies beneath at full alpha, resting at its last view; the first scene rises from
    // black.
    const float shown = fade > 0 ? Clamp01((time - scenes[now].start) / fade) : 1;
    const float left = fade > 0 ? Clamp01((Length() - time) / fade) : 1;
    if (now > 0 && shown < 1) AddScene(mesh, now - 1, 1);
    AddScene(mesh, now, std::min(shown, left));
}

// The picture covers the rectangle; the view decides which part of it is seen.
void FilmPlayer::AddScene(Mesh& mesh, size_t index, float alpha) {
    const Film::Scene& scene = film_->scenes[index];
    SpriteRef& picture = pictures_[index];
    if (!picture) picture = LoadSprite(scene.picture);
    const Rect screen = GetObject().place.LocalRect();
    // An empty rectangle would make the scale 0, by which the next lines divide.
    if (screen.width <= 0 || screen.height <= 0) return;
    const Film::View view = Between(scene.from, scene.to, Clamp01((Time() - scene.start) / scene.length));
    // The larger ratio fills both directions. For a 1600 by 900 picture in 800 by 600 it is 2/3,
    // so at nearness 1 three quarters of the width and all of the height are seen.
    const float scale = std::max(screen.width / picture->size.x, screen.height / picture->size.y) * view.zoom;
    const Vec2 part{screen.width / scale / picture->size.x, screen.height / scale / picture->size.y};
    const auto first = [](float middle, float part) {
        // Keeps the view inside the picture: with 0.75 seen, a middle of 0.9 would begin at 0.525
        // and is held at 0.25.
        return std::max(std::min(middle - part / 2, 1 - part), 0.f);
    };
    // The height is turned over, as the view's y runs opposite to that of the picture's pixels.
    const Vec2 corner{first(view.middle.x, part.x), first(1 - view.middle.y, part.y)};
    const Vec2 pixels = picture->part.Size(), from = corner * pixels, seen = part * pixels;
    mesh.Add(picture->texture, screen, picture->PartOfTexture({from.x, from.y, seen.x, seen.y}),
             GetColor().WithAlpha(GetColor().a * alpha));
}

}  // namespace engine
