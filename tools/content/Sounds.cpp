/*
 * Reads the scores, events and voices below sounds/, renders clips to WAV and packs the results
 * into banks, tables and plain files for the game. A Studio holds the state: its Read fills the
 * clips and banks, its Play then renders, and after that MakeSounds and the functions for the
 * tables only look things up in it. Clips point to recipes that the Studio owns, and banks name
 * their clips rather than hold the sound. Nothing may use a clip's WAV before Play has run, since
 * it is empty until then. A wrong source ends the run with a Mistake that names the file and the
 * row.
 */
#include "tools/content/Sounds.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <sstream>

#include "engine/base/Bytes.h"
#include "engine/base/FromText.h"
#include "engine/sound/AudioClip.h"
#include "engine/sound/SoundBank.h"
#include "tools/content/Command.h"
#include "tools/content/Csv.h"
#include "tools/content/Mistake.h"
#include "tools/content/Sources.h"
#include "tools/content/Synth.h"
#include "tools/content/VersionFile.h"

namespace content {
namespace {

// Voices can be heard in a fight, but don't drown out its other sounds.
constexpr float VoiceVolume = 0.55f;
// Needed before anything is downloaded.
const std::set<std::string> Shipped{"Init", "Vo_System", "Bgm", "UI"};

// Music is in stereo; effects and voices, which are short, aren't.
bool IsMusic(const ScoreClip& clip) {
    // The tail of a hall or a release isn't counted. With steps of 0.25 seconds, 40 steps make 10
    // seconds and are still an effect, while 48 make 12 and are music.
    constexpr float LongestEffect = 10;  // seconds
    return clip.loop || clip.step * static_cast<float>(clip.Steps()) > LongestEffect;
}

// One sound to render: a recipe and how far its voices are moved. A line that three characters
// speak becomes three of these with the same recipe.
struct Clip {
    // Points into a vector in Studio::files_, which mustn't change any more once Read has stored
    // it.
    const ScoreClip* recipe;
    std::filesystem::path file;
    float transpose = 0;
    std::string wav{};
};

struct Bank {
    std::vector<engine::SoundEvent> events;
    // A set, so that a clip that several events of the bank play is packed only once.
    std::set<std::string> clips;
};

// Reads the sources of all sounds, and plays their clips.
class Studio {
public:
    // The other members are read from files in folder_, so it must stay declared before them:
    // members are initialized in the order of their declaration.
    Studio(const std::filesystem::path& sources, const Cache& cache)
        : folder_(sources / "sounds"),
          cache_(cache),
          orchestra_(ReadSource(folder_ / "instruments.csv")),
          instruments_(ReadInstruments(folder_ / "instruments.csv")) {}

    void Read() {
        for (const auto& file : FindSources(folder_, ".score")) {
            // Clips that lie directly in sounds/ are played as they are. Those in folders below
            // are lines, which are heard only through the characters of voices.csv. Names must
            // differ within each of the two groups, but a line may be called like a clip.
            auto& scores = file.parent_path() == folder_ ? clips_ : lines_;
            files_[file] = ReadScore(file);
            for (const ScoreClip& clip : files_[file])
                if (!scores.emplace(clip.name, Clip{&clip, file}).second)
                    throw Mistake(file, clip.row, "there is another clip " + clip.name);
        }
        // The events look for their clips in clips_, so the scores must have been read. As the
        // voices come last, the lists of events can't name a voice's clip.
        ReadEvents();
        ReadVoices();
    }

    void Play() {
        // The tasks need access by index, which a map doesn't have. The pointers stay valid
        // because nothing is added to the map meanwhile. Each task writes only the WAV of its own
        // clip, but they all share the cache, whose Get must therefore bear calls from several
        // threads.
        std::vector<Clip*> all;
        for (auto& [name, clip] : clips_) all.push_back(&clip);
        ForEachInParallel(all.size(), [&](size_t i) { all[i]->wav = Play(*all[i]); });
    }

    const std::map<std::string, Bank>& Banks() const { return banks_; }
    // Throws if a file names a sound event that doesn't exist, since that would only be silent in the game.
    void CheckNamesIn(const std::filesystem::path& folder, const std::string& extension) const {
        // The views point into the events of banks_. An event that lies in no bank is missing
        // here, so naming it is a mistake, too.
        std::set<std::string_view> names;
        for (const auto& [bank, content] : banks_)
            for (const auto& event : content.events) names.insert(event.name);
        for (const auto& file : FindSources(folder, extension)) {
            const std::string text = ReadSource(file);
            for (size_t at = 0; (at = text.find("Play_", at)) != text.npos;) {
                // A name ends at a space, a comma or the end of its row. At the end of the text
                // find_first_of gives npos, which is cut to the size. "Play_Click,3" gives
                // Play_Click.
                const size_t end = std::min(text.find_first_of(" ,\r\n", at), text.size());
                const std::string name = text.substr(at, end - at);
                // A name with a brace is incomplete as it stands, so it can't be looked up.
                if (name.find('{') == name.npos && !names.contains(name))
                    throw Mistake(file, RowOf(text, at), "there is no sound event " + name);
                at = end;
            }
        }
    }

    const Clip* Find(const std::string& clip) const {
        const auto found = clips_.find(clip);
        return found == clips_.end() ? nullptr : &found->second;
    }
    const std::filesystem::path& Folder() const { return folder_; }

private:
    // Reads the common events, and those of the parts of the game that have a list of their own.
    void ReadEvents() {
        // Shared by all the files, so that two of them can't define the same event.
        std::set<std::string> names;
        ReadEvents(folder_ / "events.csv", names);
        for (const auto& file : FindSources(folder_ / "events", ".csv")) ReadEvents(file, names);
    }

    void ReadEvents(const std::filesystem::path& file, std::set<std::string>& names) {
        const Csv csv = Csv::Read(file);
        const size_t name = csv.Column("event"), banks = csv.Column("banks"), clips = csv.Column("clips"),
                     volume = csv.Column("volume"), group = csv.Column("switch");
        for (const auto& [row, cells] : csv.Records()) {
            // Throws each time, so the code after a call can rely on what was tested, such as
            // `found` below.
            const auto fail = [&, row = row](const std::string& what) {
                throw Mistake(csv.File(), row, what);
            };
            engine::SoundEvent event{cells[name], {}};
            if (!names.insert(event.name).second) fail("there is another event " + event.name);
            if (!engine::FromText(cells[volume], event.volume)) fail("the volume is no number");
            std::istringstream words(cells[clips]);
            for (std::string word; words >> word;) {
                engine::SoundEvent::Clip clip;
                // "Land01=meadow" is cut at its first equals sign: Land01 is stored as the
                // condition, together with the row's switch, and meadow is the clip. A word
                // without the sign gets no condition.
                if (const size_t equals = word.find('='); equals != word.npos) {
                    clip.when.emplace_back(cells[group], word.substr(0, equals));
                    word = word.substr(equals + 1);
                }
                clip.name = word;
                const Clip* found = Find(word);
                if (!found) fail("there is no clip " + word);
                // The last clip decides this for the whole event, so the clips of one event must
                // agree on it.
                event.loop = found->recipe->loop;
                event.clips.push_back(clip);
            }
            // Each bank gets a copy of the event. One without a bank is checked, but kept nowhere.
            std::istringstream places(cells[banks]);
            for (std::string bank; places >> bank;) Add(event, bank);
        }
    }

    void ReadVoices() {
        const Csv csv = Csv::Read(folder_ / "voices.csv");
        const size_t id = csv.Column("id"), pitch = csv.Column("pitch");
        for (const auto& [row, cells] : csv.Records()) {
            float transpose = 0;
            if (!engine::FromText(cells[pitch], transpose))
                throw Mistake(csv.File(), row, "the pitch is no number");
            // Every character gets a clip and an event for every line. Character 12 and the line
            // Hello make the clip 12_Hello and the event Play_12_Hello in the bank Vo_12.
            for (const auto& [line, clip] : lines_) {
                const std::string name = cells[id] + "_" + line;
                clips_[name] = {clip.recipe, clip.file, transpose};
                Add({.name = "Play_" + name, .clips = {{name}}, .volume = VoiceVolume}, "Vo_" + cells[id]);
            }
        }
    }

    void Add(const engine::SoundEvent& event, const std::string& bank) {
        banks_[bank].events.push_back(event);
        for (const auto& clip : event.clips) banks_[bank].clips.insert(clip.name);
    }

    std::string Play(const Clip& clip) const {
        // All that the sound depends on, and no more: a new line in a score changes only its own clip.
        std::ostringstream inputs;
        // The code that renders isn't part of this key. When it is changed so that clips sound
        // different, this first text must change as well, or the cache still finds the old sound.
        inputs << "sound 3\n"
               << orchestra_ << clip.recipe->loop << ' ' << clip.recipe->step << ' ' << clip.recipe->hall
               << ' ' << clip.transpose;
        for (const ScoreLine& line : clip.recipe->lines) {
            inputs << '\n' << line.instrument << ' ' << line.volume << ' ' << line.steps;
            for (const Note& note : line.notes)
                inputs << ' ' << note.start << ' ' << note.steps << ' ' << note.pitch << note.vowel;
        }
        // The synthesizer knows neither the file nor the row of a clip, so its complaint about an
        // unknown instrument gets them here.
        try {
            return cache_.Get(inputs.str(), [&] {
                return ToWav(content::Play(*clip.recipe, instruments_, clip.transpose),
                             IsMusic(*clip.recipe) ? 2 : 1);
            });
        } catch (const std::invalid_argument& error) {
            throw Mistake(clip.file, clip.recipe->row, error.what());
        }
    }

    std::filesystem::path folder_;
    const Cache& cache_;
    std::string orchestra_;  // the text of instruments.csv, since every clip depends on it
    Instruments instruments_;
    // Owns the recipes that the clips below point to.
    std::map<std::filesystem::path, std::vector<ScoreClip>> files_;
    std::map<std::string, Clip> clips_, lines_;  // by name; each character speaks all `lines_`
    std::map<std::string, Bank> banks_;
};

// The names of all banks and events with their ids, for looking them up while the game runs: two sections, in
// which every text is preceded by its length.
std::string NameTable(const std::map<std::string, Bank>& banks) {
    engine::ByteWriter table;
    const auto writeText = [&](const std::string& text) {
        // The length in bytes, seven bits at a time and the lowest first; the highest bit says
        // that another byte follows. A length of 300 becomes 172 and 2, one below 128 is a single
        // byte.
        size_t size = text.size();
        for (; size >= 128; size >>= 7) table.Write(static_cast<uint8_t>(size | 128));
        table.Write(static_cast<uint8_t>(size));
        table.bytes += text;
    };
    writeText("SoundBankType");
    for (const auto& [name, bank] : banks) {
        writeText(name);
        table.Write(engine::SoundIdOf(name));
    }
    writeText("SoundEventType");
    // An event that lies in several banks is written only once, since the map has one entry for
    // each name.
    std::map<std::string, engine::SoundId> events;
    for (const auto& [name, bank] : banks)
        for (const auto& event : bank.events) events[event.name] = event.Id();
    for (const auto& [name, id] : events) {
        writeText(name);
        table.Write(id);
    }
    return table.bytes;
}

// How long each event is heard, in seconds; -1 for one that loops.
std::string LengthTable(const Studio& studio) {
    std::map<std::string, double> lengths;
    for (const auto& [name, bank] : studio.Banks()) {
        for (const auto& event : bank.events) {
            // Begins at 0, which is what an event without clips keeps. Otherwise the longest clip
            // counts, rounded up to a millisecond: 1.2341 seconds become 1.235.
            double& length = lengths[event.name];
            for (const auto& clip : event.clips) {
                const double seconds = engine::AudioClip::Read(studio.Find(clip.name)->wav)->length;
                length = event.loop ? -1 : std::max(length, std::ceil(seconds * 1000) / 1000);
            }
        }
    }
    return nlohmann::json(lengths).dump(1) + "\n";
}

}  // namespace

void MakeSounds(BuildContext& context) {
    Studio studio(context.sources, context.cache);
    studio.Read();
    // The names are checked before Play, so that a wrong one ends the run before anything is
    // rendered.
    studio.CheckNamesIn(context.sources / "stories", ".story");
    studio.CheckNamesIn(context.sources / "tables", ".csv");
    studio.Play();

    VersionFile versions;
    for (const auto& [name, bank] : studio.Banks()) {
        std::vector<engine::Bundle::File> clips;
        // The WAV is copied, since other banks, LengthTable and plain.csv may need it again.
        for (const std::string& clip : bank.clips) clips.push_back({clip, studio.Find(clip)->wav});
        const std::string bytes = engine::SoundBank::Write(bank.events, std::move(clips));
        // A shipped bank goes to the server as well, except for Init, which has no entry among the
        // versions either.
        if (Shipped.contains(name)) context.resources.Write("sounds/" + name + ".bnk", bytes);
        if (name == "Init") continue;
        const std::string file = "Windows/" + name + ".bnk";
        context.server.Write("Production/Sound/" + file, bytes);
        versions.Add(file, bytes);
    }
    context.server.Write("Production/Sound/SoundVersion.txt", versions.Text());
    context.resources.Write("Asset/Sound/SonqSoundData.bytes", NameTable(studio.Banks()));
    context.resources.Write("Asset/Sound/EventDuration.json", LengthTable(studio));

    const Csv plain = Csv::Read(studio.Folder() / "plain.csv");
    const size_t path = plain.Column("path"), clip = plain.Column("clip");
    // Clips of voices can be named here, too, since ReadVoices has added them to the others.
    for (const auto& [row, cells] : plain.Records()) {
        const Clip* found = studio.Find(cells[clip]);
        if (!found) throw Mistake(plain.File(), row, "there is no clip " + cells[clip]);
        context.AddAsset(cells[path], ".wav", found->wav);
    }
}

}  // namespace content
