#include "Proofreader.h"

#include <filesystem>
#include <fstream>
#include <map>
#include <regex>
#include <set>
#include <sstream>

#include "TestEngine.h"
#include "config/ConfigText.h"
#include "engine/data/Fields.h"
#include "engine/draw/Screen.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "guide/overlay/GuideOverlays.h"
#include "player/scene/CutSceneCtrl.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIRoot.h"

namespace Proofreader {
namespace {

// --- German in place ------------------------------------------------------------------------------------------------

struct TextRow {
    std::string Key, Value;
    FIELDS(TextRow, Key, Value)
};

// Finds the German for a finished English text, values and all.
class Phrasebook {
public:
    Phrasebook() {
        for (const char* table : {"Configs/LocaleConfig/locale_en", "Export/Configs/LocaleConfig/locale_loading_en"}) {
            Rows<TextRow> rows;
            ReadFields(LoadText(table), rows);
            for (auto& row : rows) Add(row->Key);
        }
        std::ranges::sort(_patterns, std::greater(), &Pattern::Letters);
    }

    std::string German(const Label& label) const {
        auto term = label.GetComponent<LocalizeGlyphraPanelo>();
        const std::string key = term ? term->GetTerm() : "";
        if (IsTextKey(key) && Localized(key) == label.Text()) return GermanOfKey(key);
        return German(label.Text());
    }

private:
    struct Pattern {
        std::vector<std::string> Words, Places;  // a place for a value between each two words
        std::string German;
        size_t Letters = 0;
    };

    static std::string GermanOfKey(const std::string& key) {
        return LocalizationManager::Instance().GetLocalizedString(key, "de");
    }

    void Add(const std::string& key) {
        static const std::regex place(R"(\{\d\}|%s)");
        std::string english = Localized(key);
        Pattern pattern{.German = GermanOfKey(key)};
        if (english.find_first_of("{%") == english.npos) {
            if (pattern.German.size() > _plain[english].size()) _plain[english] = pattern.German;
            return;
        }
        for (std::smatch match; std::regex_search(english, match, place); english = match.suffix().str()) {
            pattern.Words.push_back(match.prefix());
            pattern.Places.push_back(match.str());
        }
        pattern.Words.push_back(english);
        for (auto& words : pattern.Words) pattern.Letters += size_t(std::ranges::count_if(words, IsLetter));
        if (pattern.Letters > 1) _patterns.push_back(pattern);
    }

    static bool IsLetter(unsigned char c) { return std::isalpha(c); }

    std::string German(const std::string& english) const {
        if (auto plain = _plain.find(english); plain != _plain.end()) return plain->second;
        for (auto& pattern : _patterns) {
            if (auto german = Filled(pattern, english)) return *german;
        }
        return english;
    }

    std::optional<std::string> Filled(const Pattern& pattern, const std::string& english) const {
        if (!english.starts_with(pattern.Words.front()) || !english.ends_with(pattern.Words.back())) return {};
        std::string german = pattern.German;
        size_t from = pattern.Words.front().size();
        for (size_t i = 0; i < pattern.Places.size(); ++i) {
            const std::string &next = pattern.Words[i + 1], &place = pattern.Places[i];
            size_t to = i + 1 == pattern.Places.size() ? english.size() - next.size() : english.find(next, from);
            size_t at = german.find(place);
            if (to == english.npos || to < from || at == german.npos) return {};
            german.replace(at, place.size(), German(english.substr(from, to - from)));
            from = to + next.size();
        }
        return german;
    }

    std::map<std::string, std::string> _plain;
    std::vector<Pattern> _patterns;  // the wordiest first
};

// --- What looks wrong -----------------------------------------------------------------------------------------------

using Faults = std::vector<std::string>;

Rect OnScreen(const Node& node, const Rect& area) {
    Canvas& canvas = node.GetAbove<Canvas>()->RootCanvas();
    Vec2 a = canvas.LocalToScreen(node, area.Min()), b = canvas.LocalToScreen(node, area.Max());
    return {std::min(a.X, b.X), std::min(a.Y, b.Y), std::abs(a.X - b.X), std::abs(a.Y - b.Y)};
}

float Opacity(const Graphic& graphic) {
    float alpha = graphic.Tint.A;
    for (Ref<Node> node = graphic.Host(); node; node = node->Parent()) {
        if (auto group = node->Get<CanvasGroup>()) alpha *= group->Alpha;
    }
    return alpha;
}

bool IsSeen(const Graphic& graphic) {
    Node& node = graphic.Host();
    if (!graphic.OnCanvas() || Opacity(graphic) < 0.5f) return false;
    Rect place = OnScreen(node, {node.Area().Center().X, node.Area().Center().Y, 1, 1});
    auto mask = node.GetAbove<Mask>();
    return place.Width > 0.05f && (!mask || OnScreen(mask->Host(), mask->Host().Area()).Overlaps(place));
}

// Lists and maps go on beyond the screen.
bool LeavesScreen(const Node& node, const Rect& place) {
    constexpr float Slack = 3;
    if (node.GetAbove<Mask>() || node.GetAbove<ScrollRect>()) return false;
    Vec2 screen = Screen::Instance().Size();
    return place.X < -Slack || place.Y < -Slack || place.Right() > screen.X + Slack || place.Top() > screen.Y + Slack;
}

// The text at the size to which it shrinks.
TextBlock AsSet(const Label& label) {
    Vec2 room = label.Host().Size();
    for (TextStyle style = label.Style();; style.Size -= 1) {
        TextBlock block = Fonts::Set(label.Text(), style, label.Wrap ? room.X : 0, label.Across, label.RichText);
        bool fits = block.Size.X <= room.X + 0.1f && block.Size.Y <= room.Y + 0.1f;
        if (fits || label.SmallestFit <= 0 || style.Size <= label.SmallestFit) return block;
    }
}

// Where its letters are on the screen: lines have some air above and below.
Rect InkOf(const Label& label, const TextBlock& block) {
    float across = label.Across == Align::Left ? 0 : label.Across == Align::Center ? 0.5f : 1;
    float up = label.Down == VerticalAlign::Bottom ? 0 : label.Down == VerticalAlign::Middle ? 0.5f : 1;
    Rect area = label.Host().Area();
    Vec2 rest = area.Size() - block.Size;
    float air = std::max(block.Size.Y / float(block.LineWidths.size()) - block.Style.Size * 0.7f, 0.f) / 2;
    return OnScreen(label.Host(),
                    {area.X + rest.X * across, area.Y + rest.Y * up + air, block.Size.X, block.Size.Y - 2 * air});
}

bool BreaksWord(const Label& label, const TextBlock& block) {
    if (!label.Wrap || block.LineWidths.size() < 2) return false;
    static const std::regex tagsAndHyphens("<[^>]*>|-");
    std::istringstream words(std::regex_replace(label.Text(), tagsAndHyphens, " "));
    for (std::string word; words >> word;) {
        if (Fonts::Set(word, block.Style).Size.X > label.Host().Size().X + 1) return true;
    }
    return false;
}

float Lightness(const Color& color) { return 0.3f * color.R + 0.59f * color.G + 0.11f * color.B; }

// An outline parts the letters from what is behind them only if it is much lighter or darker than they are.
bool MeltsIntoOutline(const Label& label) {
    const TextStyle& style = label.Style();
    return style.Outline > 0 && style.OutlineColor.A > 0.5f &&
           std::abs(Lightness(label.Tint) - Lightness(style.OutlineColor)) < 0.2f;
}

const char* FaultOf(const Label& label, const TextBlock& block) {
    constexpr float SmallestLegible = 13, Slack = 6;
    static const std::regex unfinished(R"(\{\d\}|%s|%\{|&key|\b[A-Za-z]+_\w+_\w+|\bUI_)");
    Vec2 over = block.Size - label.Host().Size();
    if (std::regex_search(label.Text(), unfinished)) return "unfinished";
    if (over.X > Slack || (block.LineWidths.size() > 1 && over.Y > block.Style.Size / 2)) return "overflows";
    if (BreaksWord(label, block)) return "breaks a word";
    if (block.Style.Size < SmallestLegible) return "tiny";
    if (MeltsIntoOutline(label)) return "hard to read";
    return LeavesScreen(label.Host(), InkOf(label, block)) ? "off the screen" : nullptr;
}

std::string Told(const Node& node, const Node& window) {
    std::string told = node.Path().substr(window.Path().size());
    if (auto label = node.Get<Label>()) told += " \"" + label->Text() + '"';
    std::ranges::replace(told, '\n', ' ');
    return told;
}

using Inks = std::vector<std::pair<Ref<Node>, Rect>>;

// Words that stand on the edge of a button below them.
void FindCrowdsOver(const Node& button, const Rect& place, const Inks& inks, const Node& window, Faults& faults) {
    constexpr float LeastGap = 7, MostOverlap = 3;
    for (auto& [label, ink] : inks) {
        float gap = ink.Y - place.Top();
        float shared = std::min(ink.Right(), place.Right()) - std::max(ink.X, place.X);
        if (gap < -MostOverlap || gap >= LeastGap || shared < std::min(ink.Width, place.Width) / 2) continue;
        if (!label->Path().starts_with(button.Path() + "/"))
            faults.push_back("crowds: " + Told(*label, window) + " " + Told(button, window));
    }
}

Inks ReadLabels(const Node& window, Faults& faults) {
    Inks read;
    for (auto& label : window.GetAll<Label>(false)) {
        if (label->Text().empty() || !IsSeen(*label)) continue;
        Node& node = label->Host();
        TextBlock block = AsSet(*label);
        if (block.Glyphs.empty()) continue;
        if (const char* fault = FaultOf(*label, block)) faults.push_back(fault + (": " + Told(node, window)));
        Rect ink = InkOf(*label, block);
        for (auto& [other, place] : read) {
            if (place.Overlaps(ink)) faults.push_back("overlaps: " + Told(node, window) + " " + Told(*other, window));
        }
        read.emplace_back(node, ink);
    }
    return read;
}

}  // namespace

Faults FaultsOf(const Node& window) {
    Faults faults;
    Inks inks = ReadLabels(window, faults);
    for (auto& image : window.GetAll<Image>(false)) {
        Node& node = image->Host();
        if (!IsSeen(*image)) continue;
        bool isBlank = !image->Picture() && image->Tint == Color() && node.Size().X > 0;
        if (isBlank) faults.push_back("no picture: " + Told(node, window));
        Vec2 middle = OnScreen(node, node.Area()).Center();
        if (!node.Get<Control>()) continue;
        if (LeavesScreen(node, {middle.X, middle.Y, 0, 0})) faults.push_back("out of reach: " + Told(node, window));
        if (node.Get<Button>()) FindCrowdsOver(node, OnScreen(node, node.Area()), inks, window, faults);
    }
    return faults;
}

// --- The sitting ----------------------------------------------------------------------------------------------------

namespace {

// Watches one game for windows of which the folder has no proofs yet.
class Reader {
public:
    Reader(TestEngine& engine, std::string folder) : _engine(engine), _folder(std::move(folder)) {}

    void operator()() {
        if (!UIRoot::HasInstance() || IsCovered() || LocalizationManager::Instance().GetCurrentLocale() != "en") return;
        for (auto& node : UIRoot::Instance().mRoot->Children()) {
            auto window = node && node->IsActive() ? node->Get<UIWindow>() : nullptr;
            if (!window || window->GetComponent<UIMask>() || !_met.insert(window->WindowName).second) continue;
            std::string name = window->WindowName;
            std::ranges::replace(name, '/', '.');
            std::string file = _folder + "/" + name;
            if (!name.empty() && !std::filesystem::exists(file + ".txt") && ComesToRest(node)) Prove(node, file);
        }
    }

private:
    struct Shape {
        const char* Name;
        int Width;
    };
    static constexpr int Height = 450;
    static constexpr Shape Shapes[] = {{"4x3", 600}, {"16x9", 800}, {"21x9", 1050}};

    static bool IsCovered() { return UIRoot::Instance().mUILoading->IsActive() || CutSceneCtrl::IsPlaying(); }

    // Changes while texts come, move or fade.
    static float Posture(const Node& window) {
        float sum = 0;
        for (auto& label : window.GetAll<Label>(false)) {
            if (!IsSeen(*label)) continue;
            Rect place = OnScreen(label->Host(), label->Host().Area());
            sum += place.X + place.Y + 100 * Opacity(*label) + float(label->Text().size());
        }
        return sum;
    }

    // False when it has gone before. Some windows never rest: they get three seconds.
    bool ComesToRest(const Ref<Node>& window) {
        constexpr int Patience = 150, Rest = 32;
        float before = 0;
        for (int frame = 0, still = 0; frame < Patience && still < Rest; ++frame) {
            _engine.Frame(TestEngine::Step);
            if (!window || !window->IsActive()) return false;
            float now = Posture(*window);
            still = std::abs(now - std::exchange(before, now)) < 0.5f && now != 0 ? still + 1 : 0;
        }
        return true;
    }

    void Reshape(int width, int height) {
        constexpr double NoTime = 1e-5;
        Screen::Instance().Resize(width, height);
        for (int i = 0; i < 3; ++i) _engine.Frame(NoTime);
    }

    void Prove(const Ref<Node>& window, const std::string& file) {
        std::map<std::string, std::string> formsByFault;
        auto look = [&](const std::string& form) {
            Layout::RebuildAll();
            std::ofstream(file + "-" + form + ".jpg", std::ios::binary) << Screen::Instance().Shot().EncodeJpeg();
            for (auto& fault : FaultsOf(*window)) formsByFault[fault] += " " + form;
        };
        auto hidden = HideWhatCovers(*window);
        Screen& screen = Screen::Instance();
        const int width = screen.Width, height = screen.Height;
        const Rect safeArea = screen.SafeArea;
        for (const Shape& shape : Shapes) {
            Reshape(shape.Width, Height);
            if (!window) break;
            look(std::string("en-") + shape.Name);
            auto english = PutIntoGerman(*window);
            look(std::string("de-") + shape.Name);
            for (auto& [label, text] : english) label->SetText(text);
        }
        Reshape(width, height);
        screen.SafeArea = safeArea;
        for (auto& [group, alpha] : hidden) {
            if (group) group->Alpha = alpha;
        }
        if (!window) return;
        std::ofstream report(file + ".txt");
        for (auto& [fault, forms] : formsByFault) report << fault << " in" << forms << '\n';
    }

    // Guides and windows that have come over it meanwhile; the counters along the top belong to the picture.
    static std::vector<std::pair<Ref<CanvasGroup>, float>> HideWhatCovers(const Node& window) {
        std::vector<std::pair<Ref<CanvasGroup>, float>> hidden;
        auto layers = UIRoot::Instance().mRoot->Children();
        for (auto& guide : World::Instance().StayingRoot().GetAll<GuideOverlays>()) layers.push_back(guide->Host());
        for (auto& node : layers) {
            auto other = node->Get<UIWindow>();
            if (other && other->WindowName.ends_with("UICurrencyGroup")) continue;
            if (node->GetAbove<Canvas>()->Order() <= window.GetAbove<Canvas>()->Order()) continue;
            auto& group = node->GetOrAdd<CanvasGroup>();
            hidden.emplace_back(group, std::exchange(group.Alpha, 0));
        }
        return hidden;
    }

    static std::vector<std::pair<Ref<Label>, std::string>> PutIntoGerman(const Node& window) {
        static const Phrasebook phrasebook;
        std::vector<std::pair<Ref<Label>, std::string>> english;
        for (auto& label : window.GetAll<Label>(false)) {
            english.emplace_back(label, label->Text());
            label->SetText(phrasebook.German(*label));
        }
        return english;
    }

    TestEngine& _engine;
    std::string _folder;
    std::set<std::string> _met;
};

}  // namespace

std::function<void()> AfterFramesOf(TestEngine& engine) {
    const char* folder = std::getenv("HOTEL_PROOFS");
    if (!folder) return nullptr;
    std::filesystem::create_directories(folder);
    return Reader(engine, folder);
}

}  // namespace Proofreader
