/*
 * Turns the text of a clip set into clips and ways, and works out a track's value at a given time.
 * Parse handles lines in their order: a clip's line makes it the current one, and the tracks and
 * events after it go there. Helpers throw when a line is wrong. Ways are checked at the end,
 * because they may name clips that come later.
 */
#include "engine/motion/Clip.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "engine/content/Content.h"
#include "engine/motion/ClipText.h"

Color ClipTrack::ValueAt(float time) const {
    // Keys must be in order of time, with at least one. At 0.25 between 0: 8 and 1: -8 a linear
    // ease gives 4. Of two keys at one time the later counts from that moment on, so the division
    // below isn't by zero.
    auto next = std::ranges::upper_bound(Keys, time, {}, &Key::At);
    if (next == Keys.begin()) return Keys.front().Value;
    if (next == Keys.end()) return Keys.back().Value;
    const Key& last = next[-1];
    return Lerp(last.Value, next->Value, EaseAt(next->By, (time - last.At) / (next->At - last.At)));
}

const ClipTrack::Key& ClipTrack::KeyAt(float time) const {
    auto next = std::ranges::upper_bound(Keys, time, {}, &Key::At);
    return next == Keys.begin() ? *next : next[-1];
}

const Clip* ClipSet::Find(std::string_view name) const {
    auto found = std::ranges::find(Clips, name, &Clip::Name);
    return found == Clips.end() ? nullptr : &*found;
}

// "go FROM > TO [on NAME[=true|false]]"
static ClipSet::Way ReadWay(const TextLine& line) {
    ClipSet::Way way{line.Word(1), line.Word(3)};
    if (line.Words[2] != ">") throw std::runtime_error("a way is written: go here > there");
    if (!line.Has(4)) return way;
    if (line.Words[4] != "on") throw std::runtime_error("only \"on\" may follow a way");
    way.On = line.Word(5);
    size_t equals = way.On.find('=');
    if (equals == way.On.npos) return way;
    // "ready=true" becomes the switch ready with the value true; what isn't "true" counts as
    // false. Without "=" it stays a trigger.
    way.IsTrigger = false;
    way.Value = way.On.substr(equals + 1) == "true";
    way.On.resize(equals);
    return way;
}

static Clip::Event ReadEvent(const TextLine& line, float length) {
    Clip::Event event{line.Number(1), line.Word(2), line.Has(3) ? line.Words[3] : ""};
    if (event.At > length) throw std::runtime_error("an event comes after the end");
    return event;
}

static Clip ReadClip(const ClipSet& set, const TextLine& line) {
    Clip clip{line.Words[0], ReadSeconds(line.Word(1)), line.Has(2) && line.Words[2] == "loop"};
    if (!line.Has(2) || line.Words[2] != "like") return clip;
    const Clip* like = set.Find(line.Word(3));
    if (!like) throw std::runtime_error("there is no clip " + line.Word(3));
    // The copied keys and events have their times in seconds, which were written for just this
    // length.
    if (like->Length != clip.Length) throw std::runtime_error("a clip like another one is as long");
    clip.Tracks = like->Tracks;
    clip.Events = like->Events;
    return clip;
}

// One that a clip has from another is replaced.
static void AddTrack(Clip& clip, ClipTrack track) {
    std::erase_if(clip.Tracks, [&](auto& old) { return old.Child == track.Child && old.Value == track.Value; });
    clip.Tracks.push_back(std::move(track));
}

// "from Video/BuildingAnimator", before all else: what that set has. Clips of the same names take the place of its own.
static void TakeOver(ClipSet& set, const std::string& path) {
    auto original = Content::Instance().FindClips(path);
    if (!original) throw std::runtime_error("there are no clips " + path);
    set = *original;
}

// In the place of the one of that name, if there is one. Answers which it is.
static size_t Put(std::vector<Clip>& clips, Clip clip) {
    auto old = std::ranges::find(clips, clip.Name, &Clip::Name);
    size_t index = size_t(old - clips.begin());
    if (old == clips.end()) clips.emplace_back();
    // An old clip keeps its place, so a replaced first clip is still the standard one.
    clips[index] = std::move(clip);
    return index;
}

std::shared_ptr<const ClipSet> ClipSet::Parse(std::string_view text, std::string* error) {
    auto set = std::make_shared<ClipSet>();
    // An index, since a pointer would break when Clips grows.
    std::optional<size_t> current;
    bool good = ReadLines(text, error, [&](const TextLine& line) {
        // Tracks are tested first, so a line that IsTrack accepts is one even if its child is
        // called go, from or event.
        bool isTrack = IsTrack(line), isEvent = !isTrack && line.Words[0] == "event";
        if (!isTrack && line.Words[0] == "go") return set->Ways.push_back(ReadWay(line));
        if (!isTrack && line.Words[0] == "from") return TakeOver(*set, line.Word(1));
        if (!isTrack && !isEvent) return void(current = Put(set->Clips, ReadClip(*set, line)));
        if (!current) throw std::runtime_error("this belongs to a clip, but none has begun");
        Clip& clip = set->Clips[*current];
        if (isTrack) return AddTrack(clip, ReadTrack(line, clip.Length));
        Clip::Event event = ReadEvent(line, clip.Length);
        // Keeps events in order of time, as Start and TellEvents in the animator need, and those
        // of one time in the order written.
        clip.Events.insert(std::ranges::upper_bound(clip.Events, event.At, {}, &Clip::Event::At), event);
    });
    for (auto& way : set->Ways) {
        for (const std::string& name : {way.From, way.To}) {
            if (!good || name == "*" || set->Find(name)) continue;
            if (error) *error = "a way names the unknown clip " + name;
            good = false;
        }
    }
    return good ? set : nullptr;
}
