/*
 * Builds a FigureData from its text. ParseFigure has ReadLines cut the lines and picks a reader by
 * each line's words. The readers look names up in what has been read so far and store indexes, so
 * bones must come before their slots, slots before the skins that dress them, and both before
 * their tracks. An unknown name throws, and the whole figure is then given up.
 */
#include "engine/motion/Figure.h"

#include <algorithm>
#include <stdexcept>

#include "engine/content/Content.h"
#include "engine/motion/ClipText.h"

// --- The text -------------------------------------------------------------------------------------------------------

const FigureData::Animation* FigureData::Find(std::string_view animation) const {
    auto found = std::ranges::find(Animations, animation, &Animation::Name);
    return found == Animations.end() ? nullptr : &*found;
}

template <class T>
static int IndexOf(const std::vector<T>& things, std::string_view name) {
    auto found = std::ranges::find(things, name, &T::Name);
    if (found == things.end()) throw std::runtime_error("the figure has no " + std::string(name));
    return int(found - things.begin());
}

static std::string PictureName(const std::string& word) { return word == "-" ? "" : word; }

static void ReadSkin(FigureData& figure, const TextLine& line) {
    // A second line for the same skin adds to it, and its dresses win, as FigurePlayer::Wear
    // applies them in order. A skin line with nothing after the name still makes an empty skin.
    auto& skin = figure.Skins[line.Word(1)];
    for (size_t i = 2; line.Has(i); ++i) {
        std::string_view word = line.Words[i];
        size_t equals = word.find('=');
        if (equals == word.npos) throw std::runtime_error("a skin says slot=sprite or slot=#rrggbb");
        std::string_view name = word.substr(0, equals), value = word.substr(equals + 1);
        bool all = name.ends_with('*'), found = false;
        if (all) name.remove_suffix(1);
        for (size_t slot = 0; slot < figure.Slots.size(); ++slot) {
            const std::string& other = figure.Slots[slot].Name;
            if (all ? !other.starts_with(name) : other != name) continue;
            // Only one of the two optionals gets filled, so a tint leaves the sprite alone. The
            // empty name that "-" gives is still a value and takes the sprite away.
            FigureData::Dress dress{int(slot), {}, {}};
            value.starts_with('#') ? void(dress.Tint = ReadColor(value))
                                   : void(dress.Picture = PictureName(std::string(value)));
            skin.push_back(dress);
            found = true;
        }
        if (!found) throw std::runtime_error("the figure has no slot " + std::string(name));
    }
}

// A thing that the figure has already, from the figure it is made from, is replaced where it stands.
template <class T>
static void Put(std::vector<T>& things, T thing) {
    // Replacing in place keeps the indexes right that bones, slots, skins and tracks hold.
    auto old = std::ranges::find(things, thing.Name, &T::Name);
    old == things.end() ? things.push_back(std::move(thing)) : void(*old = std::move(thing));
}

static void TakeOver(FigureData& figure, const std::string& path) {
    FigurePtr other = Content::Instance().FindFigure(path);
    if (!other) throw std::runtime_error("there is no figure " + path);
    // The copy below overwrites the whole figure, so bones read earlier would be lost.
    if (!figure.Bones.empty()) throw std::runtime_error("\"from\" comes first");
    figure = *other;
}

static FigureData::Animation ReadAnimation(const FigureData& figure, const TextLine& line) {
    FigureData::Animation animation{line.Word(1), ReadSeconds(line.Word(2)), {}};
    if (!line.Has(3)) return animation;
    const auto* like = figure.Find(line.Word(4));
    if (line.Words[3] != "like" || !like) throw std::runtime_error("there is no animation " + line.Word(4));
    // The tracks are copied before Put replaces anything, so an animation can be like an older one
    // of its own name.
    animation.Tracks = like->Tracks;
    // Keys keep their share of the length: run at 0.5s like walk at 0.8s gives 0.5 / 0.8 = 0.625,
    // and a key at 0.4 moves to 0.25.
    float stretch = like->Length > 0 ? animation.Length / like->Length : 1;
    for (auto& track : animation.Tracks) {
        for (auto& key : track.Keys.Keys) key.At *= stretch;
    }
    return animation;
}

static bool MovesBone(ClipTrack::What what) {
    return what == ClipTrack::What::Position || what == ClipTrack::What::Angle || what == ClipTrack::What::Scale;
}

static void ReadFigureTrack(FigureData& figure, FigureData::Animation* animation, const TextLine& line) {
    if (!animation) throw std::runtime_error("this belongs to an animation, but none has begun");
    ClipTrack keys = ReadTrack(line, animation->Length);
    int target = MovesBone(keys.Value) ? IndexOf(figure.Bones, keys.Child) : IndexOf(figure.Slots, keys.Child);
    // The new keys push out a track of the same kind on the same target, such as one taken over by
    // "like". The kind must match too, since a bone and a slot can have the same index.
    std::erase_if(animation->Tracks, [&](auto& old) { return old.Target == target && old.Keys.Value == keys.Value; });
    animation->Tracks.push_back({target, std::move(keys)});
}

FigurePtr ParseFigure(std::string_view text, std::string* error) {
    auto figure = std::make_shared<FigureData>();
    // Kept as a name, since a pointer into Animations would be lost when Put makes that vector
    // grow.
    std::string animation;  // the one that tracks belong to
    bool good = ReadLines(text, error, [&](const TextLine& line) {
        const std::string& kind = line.Words[0];
        // Tested before the first word, so a line whose second word is at or scale is read as keys
        // whatever it begins with.
        if (IsTrack(line)) {
            ReadFigureTrack(*figure, const_cast<FigureData::Animation*>(figure->Find(animation)), line);
        } else if (kind == "from") {
            TakeOver(*figure, line.Word(1));
        } else if (kind == "bone") {
            // A new bone finds only parents listed before it, the order that FigurePlayer::Pose
            // relies on.
            int parent = line.Word(2) == "-" ? -1 : IndexOf(figure->Bones, line.Words[2]);
            Vec2 place{line.Number(3), line.Number(4)};
            Put(figure->Bones, {line.Words[1], parent, place, line.Has(5) ? line.Number(5) : 0});
        } else if (kind == "slot") {
            int bone = IndexOf(figure->Bones, line.Word(2));
            Color tint = line.Has(4) ? ReadColor(line.Words[4]) : Color();
            Put(figure->Slots, {line.Words[1], bone, PictureName(line.Word(3)), tint});
        } else if (kind == "skin") {
            ReadSkin(*figure, line);
        } else if (kind == "animation") {
            Put(figure->Animations, ReadAnimation(*figure, line));
            animation = line.Words[1];
        } else if (kind == "mirrored") {
            figure->Mirrored = true;
        } else {
            throw std::runtime_error("a figure has no " + kind);
        }
    });
    return good ? figure : nullptr;
}
