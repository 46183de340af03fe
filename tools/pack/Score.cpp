/*
 * Turns a score written as text into the bytes of a WAV file, and can list where its voices clash.
 * ReadScore goes through the text line by line and fills a Score with parts, each a voice and its
 * notes, with times in beats. RenderScore turns beats into samples: it plays the notes with
 * PlayNote, mixes them into a left and a right side, adds the hall, sets the volume by the loudest
 * sample and hands both sides to WriteWave. FindRubs works on the same Score without playing it.
 * Chance comes from Noise with a fixed start, so a score sounds the same each time.
 */
#include "Score.h"

#include <algorithm>
#include <cmath>
#include <cstdint>
#include <map>
#include <numbers>
#include <sstream>
#include <stdexcept>
#include <vector>

constexpr double Rate = 44100;

// --- Sounds ---------------------------------------------------------------------------------------------------------

// One of the sine waves that a sound is made of.
struct Partial {
    // Ratio multiplies the tone of the note, Level its strength.
    double Ratio = 1, Level = 1;
    double Life = 0;  // how long it lasts, as a part of the voice's decay; 0: as long as the note
};

// What a voice sounds like; ReadVoice copies one from Sounds and changes it by the settings in the
// score. Whether it is held or rings out by itself is decided by the Life of its first partial.
struct Voice {
    std::vector<Partial> Partials;  // none: noise
    // Pan goes from -1, left, to 1, right. Attack, Decay and Release are in seconds. Sustain is
    // the level that a held note sinks to; a voice that rings out uses neither Sustain nor
    // Release.
    double Volume = 0.5, Pan = 0, Attack = 0.004, Decay = 0.5, Sustain = 1, Release = 0.06;
    // Slide, Vibrato and Shift are in half tones; the slide is complete at the written end of the
    // note. Below and Above are in Hz and keep what lies on that side; 0 switches them off.
    double Slide = 0, Vibrato = 0, Below = 0, Above = 0, Shift = 0;
};

// Harmonics 1, 2, 3 and so on; the higher, the softer and the shorter.
static std::vector<Partial> Harmonics(int count, double fall, double life, bool oddOnly = false) {
    std::vector<Partial> partials;
    for (int n = 1; n <= count; n += oddOnly ? 2 : 1) {
        // With a fall of 1.5 and a life of 0.7, harmonic 4 has level 0.125 and lasts 0.38 of the
        // decay. A life of 0 makes all of them last as long as the note.
        partials.push_back({double(n), std::pow(n, -fall), life > 0 ? std::pow(n, -life) : 0});
    }
    return partials;
}

// Many instruments together are never quite in tune.
static std::vector<Partial> Ensemble(std::vector<Partial> partials) {
    // Counts down from the size at the start, so the copies that are added aren't copied again. A
    // copy of 440 Hz lies at 441.54 Hz, and the two swell about one and a half times a second.
    for (size_t i = partials.size(); i-- > 0;) {
        partials.push_back({partials[i].Ratio * 1.0035, partials[i].Level * 0.7, partials[i].Life});
    }
    return partials;
}

static const std::map<std::string, Voice>& Sounds() {
    // What an entry doesn't name keeps the default of Voice. A new struck sound needs a Life in
    // its first partial, or it is held like a flute.
    static const std::map<std::string, Voice> sounds = {
        // held for as long as the note
        {"sine", {.Partials = {{}}}},
        {"flute", {.Partials = {{1, 1}, {2, 0.25}, {3, 0.08}}, .Attack = 0.05, .Release = 0.12, .Vibrato = 0.12}},
        {"reed", {.Partials = Harmonics(9, 1.4, 0, true), .Attack = 0.03, .Release = 0.1}},
        {"strings", {.Partials = Ensemble(Harmonics(9, 1.6, 0)), .Attack = 0.25, .Release = 0.4}},
        {"noise", {.Partials = {}, .Decay = 0.1, .Sustain = 0}},
        // struck or plucked: they ring out by themselves
        {"bell", {.Partials = {{1, 1, 1}, {2, 0.3, 0.8}, {2.76, 0.35, 0.5}, {5.4, 0.2, 0.25}, {8.9, 0.08, 0.12}}}},
        {"glass", {.Partials = {{1, 1, 1}, {2.01, 0.12, 0.7}, {3.98, 0.2, 0.3}}}},
        {"marimba", {.Partials = {{1, 1, 1}, {3.93, 0.28, 0.25}, {9.2, 0.06, 0.1}}, .Decay = 0.25}},
        {"piano", {.Partials = Harmonics(8, 1.5, 0.7), .Decay = 0.9}},
        {"guitar", {.Partials = Harmonics(12, 1.2, 0.9), .Decay = 0.8}},
        {"bass", {.Partials = Harmonics(5, 1.8, 0.6), .Decay = 0.7}},
    };
    return sounds;
}

// --- Reading --------------------------------------------------------------------------------------------------------

struct Note {
    // Start and Beats are in beats, so the tempo may stand anywhere in the score. A Key counts
    // half tones.
    double Start = 0, Beats = 1, Key = 69, Strength = 1;  // 69: the a of 440 Hz
};

struct Part {
    Voice Sound;
    std::vector<Note> Notes;
    double End = 0, Beats = 1;  // where the next note begins; how long it is if it doesn't say
};

struct Score {
    // At tempo 60 a beat is one second. Volume is the level of the loudest sample in the finished
    // sound, Room the share of the hall.
    double Tempo = 60, Room = 0, Volume = 0.6;
    bool Loops = false;
    std::vector<Part> Parts;
};

// The whole word has to be a number: stod stops at the first letter that it can't use, so "3x"
// ends early and is refused. If stod throws, end stays 0, which would match an empty word; hence
// the check for that.
static double ReadNumber(const std::string& word) {
    size_t end = 0;
    double number = 0;
    try {
        number = std::stod(word, &end);
    } catch (const std::exception&) {
    }
    if (word.empty() || end != word.size()) throw std::runtime_error(word + " is no number");
    return number;
}

// "f#4" or "bb3".
static double ReadKey(const std::string& name) {
    // The place of a letter is its distance from c in half tones; the dots are the black keys and
    // no names.
    static const std::string letters = "c.d.ef.g.a.b";
    size_t letter = name.empty() || name[0] == '.' ? letters.npos : letters.find(name[0]);
    if (letter == letters.npos) throw std::runtime_error(name + " is no note");
    double key = double(letter);
    // Signs begin after the first letter, which tells the note b from the flat: "bb3" is 11 - 1 +
    // 12 * 4 = 58. In the same way "f#4" is 66 and "a4" 69. A name without an octave throws.
    size_t octave = 1;
    for (; octave < name.size() && (name[octave] == '#' || name[octave] == 'b'); ++octave) {
        key += name[octave] == '#' ? 1 : -1;
    }
    return key + 12 * (ReadNumber(name.substr(octave)) + 1);
}

// Reads a word such as "c4+e4:2*0.5": two notes at once, two beats long, at half strength. The
// length stays for the notes that follow, the strength doesn't.
static void AddNote(Part& part, std::string word) {
    double strength = 1;
    // The strength is cut off first, as it stands behind the length and would otherwise be read as
    // part of it.
    if (size_t star = word.find('*'); star != word.npos) {
        strength = ReadNumber(word.substr(star + 1));
        word.resize(star);
    }
    if (size_t colon = word.find(':'); colon != word.npos) {
        part.Beats = ReadNumber(word.substr(colon + 1));
        word.resize(colon);
    }
    std::istringstream names(word);
    // A rest, "-", adds no note but still moves the end on.
    for (std::string name; word != "-" && std::getline(names, name, '+');) {
        part.Notes.push_back({part.End, part.Beats, ReadKey(name), strength});
    }
    part.End += part.Beats;
}

// Writes out what is to be repeated: 4x(c4 e4).
static std::string Unfold(const std::string& line) {
    // The last "x(" has no other behind it, so the first ")" after it is its own, even in nested
    // repeats: "2x(a4 3x(c4))" first becomes "2x(a4 c4 c4 c4 )". Each call removes one bracket
    // until none is left.
    size_t open = line.rfind("x(");
    if (open == line.npos) return line;
    // The count begins after the nearest space or bracket before it, or with the line.
    size_t close = line.find(')', open), start = line.find_last_of(" (", open);
    if (close == line.npos) throw std::runtime_error("a bracket isn't closed");
    start = start == line.npos ? 0 : start + 1;
    std::string inner = line.substr(open + 2, close - open - 2), all;
    for (int i = int(ReadNumber(line.substr(start, open - start))); i > 0; --i) all += inner + ' ';
    return Unfold(line.substr(0, start) + all + line.substr(close + 1));
}

static Part ReadVoice(std::istringstream& words) {
    std::string word;
    words >> word;
    auto sound = Sounds().find(word);
    if (sound == Sounds().end()) throw std::runtime_error("there is no sound " + word);
    // A copy, so that the settings don't change the sound for other voices.
    Part part{.Sound = sound->second, .Notes = {}};
    Voice& v = part.Sound;
    // The pointers lead into the part above and are used only while this line is read.
    const std::map<std::string, double*> settings = {
        {"volume", &v.Volume},   {"pan", &v.Pan},         {"attack", &v.Attack}, {"decay", &v.Decay},
        {"sustain", &v.Sustain}, {"release", &v.Release}, {"slide", &v.Slide},   {"vibrato", &v.Vibrato},
        {"below", &v.Below},     {"above", &v.Above},     {"shift", &v.Shift}};
    while (words >> word) {
        size_t equals = word.find('=');
        auto setting = settings.find(word.substr(0, equals));
        if (equals == word.npos || setting == settings.end()) throw std::runtime_error("a voice has no " + word);
        *setting->second = ReadNumber(word.substr(equals + 1));
    }
    return part;
}

// Sorts a line by its first word: a comment, a voice, a setting of the whole score, or else notes.
// Notes go to the voice named last and continue where its previous line ended.
static void ReadLine(Score& score, const std::string& line) {
    std::istringstream words(line);
    std::string word, value;
    if (!(words >> word) || word[0] == '#') return;
    if (word == "voice") return score.Parts.push_back(ReadVoice(words));
    if (word == "loop") return void(score.Loops = true);
    // These hold for the whole score wherever they stand, and the last one counts.
    for (auto [name, setting] : {std::pair("tempo", &score.Tempo), {"room", &score.Room}, {"volume", &score.Volume}}) {
        if (word != name) continue;
        words >> value;
        *setting = ReadNumber(value);
        return;
    }
    if (score.Parts.empty()) throw std::runtime_error("notes need a voice");
    std::istringstream notes(Unfold(line));
    while (notes >> word) {
        // Bar lines are for the eye; they need spaces around them.
        if (word != "|") AddNote(score.Parts.back(), word);
    }
}

static Score ReadScore(std::string_view text) {
    Score score;
    std::istringstream lines{std::string(text)};
    std::string line;
    for (int number = 1; std::getline(lines, line); ++number) {
        try {
            ReadLine(score, line);
        } catch (const std::exception& error) {
            // Any fault in a line, from however deep, gets its number here, counted from 1.
            throw std::runtime_error("line " + std::to_string(number) + ": " + error.what());
        }
    }
    return score;
}

// How long a note can be heard well, in seconds. Noise and what slides, such as a drum, has no tone to rub with.
static double LengthOf(const Note& note, const Voice& voice, double beat) {
    // A length of 0 can never overlap by half a second, which takes such notes out of the
    // comparison in FindRubs.
    if (voice.Partials.empty() || std::abs(voice.Slide) > 1) return 0;
    // What rings out counts for one and a half decays at most, by when about a fifth of it is
    // left: a bell with a decay of 0.5 counts for 0.75 seconds.
    bool rings = voice.Partials[0].Life > 0 || voice.Sustain == 0;
    return rings ? std::min(note.Beats * beat, voice.Decay * 1.5) : note.Beats * beat;
}

std::string FindRubs(std::string_view text) {
    static const char* names[] = {"c", "c#", "d", "d#", "e", "f", "f#", "g", "g#", "a", "a#", "b"};
    Score score = ReadScore(text);
    double beat = 60 / score.Tempo;
    std::ostringstream rubs;
    auto compare = [&](const Note& a, const Voice& voiceA, const Note& b, const Voice& voiceB) {
        long keys[] = {std::lround(a.Key + voiceA.Shift), std::lround(b.Key + voiceB.Shift)};
        // A half tone apart, or that plus whole octaves: 1, 13 or 25. So c4 (60) rubs with c#4
        // (61) and with c#5 (73).
        if (std::abs(keys[0] - keys[1]) % 12 != 1) return;
        double start = std::max(a.Start, b.Start) * beat;
        double end = std::min(a.Start * beat + LengthOf(a, voiceA, beat), b.Start * beat + LengthOf(b, voiceB, beat));
        // Both are heard together for less than half a second, which passes.
        if (end - start < 0.5) return;
        rubs << "after " << start / beat << " beats:";
        // Undoes ReadKey: 61 % 12 is c#, and 61 / 12 - 1 is octave 4.
        for (long key : keys) rubs << ' ' << names[key % 12] << key / 12 - 1;
        rubs << '\n';
    };
    for (size_t i = 0; i < score.Parts.size(); ++i) {
        // Starts after i, so each pair of voices is compared once, and a voice never with itself.
        for (size_t k = i + 1; k < score.Parts.size(); ++k) {
            for (const Note& a : score.Parts[i].Notes) {
                for (const Note& b : score.Parts[k].Notes) compare(a, score.Parts[i].Sound, b, score.Parts[k].Sound);
            }
        }
    }
    return rubs.str();
}

// --- Playing --------------------------------------------------------------------------------------------------------

using Samples = std::vector<double>;

struct Noise {
    // Any start but 0 will do: from 0 these shifts would give 0 for ever.
    uint32_t State = 12345;
    double Next() {
        State ^= State << 13, State ^= State >> 17, State ^= State << 5;
        // From -1 to just below 1.
        return double(State) / 2147483648. - 1;
    }
};

// How much of a thing is left a sample later, when it fades with this length.
static double FadeOf(double seconds) { return std::exp(-1 / (std::max(seconds, 1e-4) * Rate)); }

// By how much the tone is higher at each sample. None: it doesn't bend.
static Samples BendsOf(const Voice& voice, double seconds, size_t count) {
    if (voice.Slide == 0 && voice.Vibrato == 0) return {};
    Samples bends(count);
    for (size_t i = 0; i < count; ++i) {
        // The vibrato swings 5.2 times a second and grows to its full width during the first third
        // of a second.
        double time = double(i) / Rate, wave = std::sin(2 * std::numbers::pi * 5.2 * time) * std::min(time * 3, 1.);
        // Twelve half tones double the tone, so a slide of 12 ends at 2 and stays there while the
        // note rings on.
        bends[i] = std::exp2((voice.Slide * std::min(time / seconds, 1.) + voice.Vibrato * wave) / 12);
    }
    return bends;
}

// Adds one sine wave. Where the tone doesn't bend, each sample is the last one turned a little further.
static void AddPartial(Samples& samples, const Partial& partial, const Voice& voice, double tone,
                       const Samples& bends) {
    double step = tone * partial.Ratio * 2 * std::numbers::pi / Rate, level = partial.Level;
    double fade = partial.Life > 0 ? FadeOf(voice.Decay * partial.Life) : 1;
    // A step of pi would be half the rate, above which a sine comes back as a lower tone. 2.8 is
    // about 19650 Hz.
    if (step > 2.8) return;  // too high for the rate
    if (bends.empty()) {
        // Sine and cosine are turned by one step and shrunk by the fade in a single
        // multiplication, which saves a call of sin for each sample.
        double sine = 0, cosine = partial.Level, turnSine = std::sin(step) * fade, turnCosine = std::cos(step) * fade;
        for (double& sample : samples) {
            sample += sine;
            // Kept aside, since the new cosine still needs the old sine.
            double next = sine * turnCosine + cosine * turnSine;
            cosine = cosine * turnCosine - sine * turnSine;
            sine = next;
        }
        return;
    }
    double phase = 0;
    for (size_t i = 0; i < samples.size(); ++i) {
        samples[i] += std::sin(phase) * level;
        // The phase is summed up, because the step changes: reckoned from the time instead, the
        // wave would jump at each bend.
        phase += step * bends[i];
        level *= fade;
    }
}

// One note, until it can't be heard any more.
static Samples PlayNote(const Voice& voice, const Note& note, double seconds) {
    double tone = 440 * std::exp2((note.Key + voice.Shift - 69) / 12);
    // Partials with a Life fade by themselves in AddPartial; a voice with Sustain 0 fades by its
    // envelope. Both ring on past the written length of the note.
    bool rings = !voice.Partials.empty() && voice.Partials[0].Life > 0, fades = rings || voice.Sustain == 0;
    // Seven times the fading length, down to about a thousandth. A held note lasts as written and
    // then releases.
    double length = fades ? voice.Attack + voice.Decay * 7 : seconds + voice.Release * 7;
    Samples samples(size_t(length * Rate));
    Samples bends = BendsOf(voice, seconds, samples.size());
    for (const Partial& partial : voice.Partials) AddPartial(samples, partial, voice, tone, bends);
    double decay = 1, release = 1, low = 0, lower = 0, rest = 0;
    double decayFade = FadeOf(voice.Decay), releaseFade = FadeOf(voice.Release);
    double below = 1 - std::exp(-2 * std::numbers::pi * voice.Below / Rate),
           above = 1 - std::exp(-2 * std::numbers::pi * voice.Above / Rate);
    // At least 1, so that the rise below never divides by zero.
    size_t attack = size_t(voice.Attack * Rate) + 1, held = size_t(seconds * Rate);
    Noise noise;
    for (size_t i = 0; i < samples.size(); ++i) {
        double value = voice.Partials.empty() ? noise.Next() : samples[i];
        if (i < attack) value *= double(i) / double(attack);
        if (!rings) {
            // Sinks from 1 to Sustain once the attack is over, and from the end of the note on
            // also towards 0.
            value *= (voice.Sustain + (1 - voice.Sustain) * decay) * release;
            if (i >= attack) decay *= decayFade;
            if (i >= held && !fades) release *= releaseFade;
        }
        if (voice.Below > 0) {  // two soft steps down
            low += (value - low) * below;
            lower += (low - lower) * below;
            value = lower;
        }
        // Follows the slow part of the sound, which is then taken away. With Above at 0 it never
        // moves, and the sound passes as it is.
        rest += (value - rest) * above;
        samples[i] = (value - rest) * voice.Volume;
    }
    return samples;
}

// A hall: echoes that grow denser and duller. Of a loop it is heard the second time round, as it goes on by then.
static void AddRoom(Samples& samples, double amount, bool loops, int side) {
    struct Echo {
        Samples Line;
        size_t At = 0;
        double Dull = 0;
        void Step() { At = At + 1 < Line.size() ? At + 1 : 0; }
    };
    std::vector<Echo> echoes;
    // Different lengths, so that the echoes don't fall together; 1557 samples are about 35 ms. The
    // other side has slightly longer ones, which makes the hall wide.
    for (int delay : {1557, 1617, 1491, 1422, 1277, 1356}) echoes.push_back({Samples(size_t(delay + side * 23)), 0, 0});
    std::vector<Echo> spread;
    for (int delay : {225, 556, 441}) spread.push_back({Samples(size_t(delay + side * 23)), 0, 0});
    // The echoes must hear the sound without the hall, and samples is overwritten below.
    Samples dry = samples;
    // For a loop, round 0 fills the echoes with its last three seconds. What it writes is replaced
    // by round 1.
    for (int round = loops ? 0 : 1; round < 2; ++round) {
        size_t lastEchoes = std::min(dry.size(), size_t(3 * Rate));  // all that the next round hears of this one
        for (size_t i = round == 0 ? dry.size() - lastEchoes : 0; i < dry.size(); ++i) {
            double wet = 0;
            for (Echo& echo : echoes) {
                double& past = echo.Line[echo.At];
                wet += past;
                echo.Dull += (past - echo.Dull) * 0.6;
                // Less than 1 goes back in, so the echoes die away, and each time round they lose
                // some of their height.
                past = dry[i] * 0.16 + echo.Dull * 0.8;
                echo.Step();
            }
            // These come one after the other, each smearing the echoes of the one before.
            for (Echo& echo : spread) {
                double& past = echo.Line[echo.At];
                double out = past - wet * 0.5;
                past = wet + past * 0.5;
                wet = out;
                echo.Step();
            }
            samples[i] = dry[i] + wet * amount;
        }
    }
}

static std::string WriteWave(const Samples& left, const Samples& right, double gain) {
    // Equal sides are written as one channel; the comparison is exact, so they have to be reckoned
    // in the same way.
    int channels = left == right ? 1 : 2;
    std::string samples;
    for (size_t i = 0; i < left.size(); ++i) {
        for (double value : {left[i], right[i]}) {
            auto whole = int16_t(std::lround(std::clamp(value * gain, -1., 1.) * 32767));
            // The low byte first, as WAV wants it; number does the same for the header.
            samples += {char(whole & 255), char(whole >> 8)};
            if (channels == 1) break;
        }
    }
    auto number = [](size_t value, int bytes) {
        std::string text;
        for (; bytes > 0; --bytes, value >>= 8) text += char(value & 255);
        return text;
    };
    size_t frame = size_t(channels) * 2, rate = size_t(Rate);
    // 36 is the header of 44 bytes without its first 8. Listen counts on this layout: 44 bytes,
    // and the channels at byte 22.
    return "RIFF" + number(36 + samples.size(), 4) + "WAVEfmt " + number(16, 4) + number(1, 2) +
           number(size_t(channels), 2) + number(rate, 4) + number(rate * frame, 4) + number(frame, 2) + number(16, 2) +
           "data" + number(samples.size(), 4) + samples;
}

std::string RenderScore(std::string_view text) {
    Score score = ReadScore(text);
    double beat = 60 / score.Tempo, end = 0;
    for (const Part& part : score.Parts) end = std::max(end, part.End);
    for (size_t i = 0; score.Loops && i < score.Parts.size(); ++i) {
        // All voices of a loop must end together, or one would fall silent before the seam. The
        // small allowance is for lengths such as thirds, which don't add up exactly.
        if (std::abs(score.Parts[i].End - end) < 1e-6) continue;
        std::ostringstream fault;
        fault << "voice " << i + 1 << " ends after " << score.Parts[i].End << " beats, not after " << end;
        throw std::runtime_error(fault.str());
    }
    size_t length = size_t(end * beat * Rate);
    if (length == 0) throw std::runtime_error("there are no notes");
    size_t tail = score.Loops ? 0 : size_t(3 * Rate);  // for what rings on
    Samples left(length + tail), right(length + tail);
    Noise hand;  // nobody plays like a clock
    for (const Part& part : score.Parts) {
        double angle = (part.Sound.Pan + 1) * std::numbers::pi / 4;  // as loud everywhere
        // The squares of both add up to 1, so the power is the same at any pan. In the middle both
        // take the same number, not sine and cosine, which may differ in the last digit and would
        // make two channels of one.
        double toLeft = std::cos(angle), toRight = part.Sound.Pan == 0 ? toLeft : std::sin(angle);
        std::map<std::pair<double, double>, Samples> played;  // music repeats itself
        for (const Note& note : part.Notes) {
            // Notes with the same key and length are reckoned once per voice. The strength isn't
            // part of the key, since it is applied while mixing.
            Samples& samples = played[{note.Key, note.Beats}];
            if (samples.empty()) samples = PlayNote(part.Sound, note, note.Beats * beat);
            // Up to 8 ms late and never early, and up to 12% louder or softer. Sounds that don't
            // loop are played exactly.
            double late = score.Loops ? (hand.Next() + 1) * 0.004 : 0, strength = note.Strength;
            if (score.Loops) strength *= 1 + hand.Next() * 0.12;
            size_t at = size_t((note.Start * beat + late) * Rate) % left.size();
            for (double value : samples) {
                left[at] += value * strength * toLeft;
                right[at] += value * strength * toRight;
                if (++at < left.size()) continue;
                if (!score.Loops) break;
                // What rings past the end of a loop goes on at its beginning, so that the seam
                // can't be heard.
                at = 0;
            }
        }
    }
    // Has to be found out before the hall is added. With the same echoes on both sides, equal
    // sides stay equal.
    bool wide = score.Loops || left != right;  // short sounds do with one channel
    if (score.Room > 0) {
        AddRoom(left, score.Room, score.Loops, 0);
        AddRoom(right, score.Room, score.Loops, wide ? 1 : 0);
    }
    // Not 0, as the volume is divided by it.
    double peak = 1e-9;
    for (const Samples* side : {&left, &right}) {
        for (double value : *side) peak = std::max(peak, std::abs(value));
    }
    if (!score.Loops) {  // ends where it can't be heard any more
        size_t heard = left.size();
        while (heard > 0 && std::max(std::abs(left[heard - 1]), std::abs(right[heard - 1])) < peak * 0.002) --heard;
        left.resize(heard);
        right.resize(heard);
        // The last 20 ms sink to 0, so that the cut makes no click.
        size_t fade = std::min(heard, size_t(Rate / 50));
        for (size_t i = 0; i < fade; ++i) {
            left[heard - 1 - i] *= double(i) / double(fade);
            right[heard - 1 - i] *= double(i) / double(fade);
        }
    }
    // The loudest sample ends up at the score's volume, so the volumes of the voices matter only
    // in relation to each other.
    return WriteWave(left, right, score.Volume / peak);
}
