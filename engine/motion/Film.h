#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/assets/Assets.h"
#include "engine/graphics/Graphic.h"

namespace engine {

// A film is a script of pictures (PATH.film), one after another, each with its seconds and the way the view
// takes across it:
//
//     # seconds  picture            from and to: the middle of the view (0 … 1), and how near it is
//     4          Background/title   0.5,0.5,1     0.5,0.6,1.2
//     6.5        Background/town    0.3,0.5,1.4   0.7,0.5,1.4
//     fade 0.8                      # from each picture to the next, and at both ends
struct Film {
    struct View {
        Vec2 middle{0.5f, 0.5f};
        float zoom = 1;
    };
    struct Scene {
        float start = 0, length = 0;
        std::string picture;
        View from, to;
    };
    std::vector<Scene> scenes;
    float fade = 0.5f;

    float Length() const { return scenes.empty() ? 0 : scenes.back().start + scenes.back().length; }
    // Throws a TextError when the text has a mistake.
    static std::shared_ptr<Film> Parse(std::string_view text);
};

// Shows a film in its rectangle. The film halts while sounds are suspended, so that its music still fits.
class FilmPlayer : public Graphic {
public:
    // By path. What is missing or damaged is reported, and can't be played.
    void LoadFilm(std::string_view path);
    void SetFilm(std::shared_ptr<const Film> film);

    // Ready and playing at once. Without a film it is ready and over at once, so that nothing waits for it
    // for ever.
    void Play();
    void Pause();
    bool IsPrepared() const { return prepared_; }
    bool IsPlaying() const { return playing_; }
    bool HasFailed() const { return prepared_ && !film_; }

    // Seconds of the film, going with the game's time.
    float Time() const { return static_cast<float>(time_); }
    float Length() const { return film_ ? film_->Length() : 0; }

    void Animate() override;

protected:
    void Build(Mesh& mesh) override;

private:
    void AddScene(Mesh& mesh, size_t index, float alpha);

    std::shared_ptr<const Film> film_;
    std::vector<SpriteRef> pictures_;  // by scene, from their first use on
    double time_ = 0;
    uint64_t playedIn_ = 0;  // frame
    bool prepared_ = false, playing_ = false;
};

}  // namespace engine
