#include <map>
#include <regex>

#include "TestGame.h"
#include "engine/content/Content.h"
#include "engine/data/Text.h"
#include "engine/motion/Particles.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "services/content/DownloadUtils.h"

// A window class that is found for a template, whatever the case of its path.
static const WindowClass* FindClass(const std::string& path) {
    std::string name = path.substr(path.rfind('/') + 1) + "controller";
    const WindowClass* byName = nullptr;
    for (auto& row : Registered<WindowClass>::All()) {
        std::string known = LowerCase(row.Name);
        if (known == path) return &row;
        if (known == name) byName = &row;
    }
    return byName;
}

// A speck's size is a factor: one that is given in units covers the screen. Only a flash may.
static bool HasOnlySmallSpecks(const Node& made) {
    constexpr float Largest = 4;
    return std::ranges::all_of(made.GetAll<Particles>(), [](const Ref<Particles>& particles) {
        return particles->Size.To <= Largest || particles->Host().Name == "Flash";
    });
}

static bool TakesHitsAt(const Node& node, Vec3 place) {
    auto graphic = node.Get<Graphic>();
    return graphic && graphic->TakesHits && node.Area().Contains(node.ToLocal(place).Flat());
}

// What looks like a button, but lies beyond the edge of all that might take its clicks. Round ones are medals, and
// crosses marks.
static std::string DeadButtons(const Node& window) {
    std::string dead;
    for (auto& image : window.GetAll<Image>()) {
        const std::string name = image->Picture() ? image->Picture()->Name : "";
        const bool isMark = name.starts_with("button_round") || name == "button_close";
        if (image->TakesHits || isMark || !name.starts_with("button_")) continue;
        Node& node = image->Host();
        const Vec3 middle = node.ToWorld(node.Area().Center());
        bool isTaken = false;
        for (Ref<Node> above = node.Parent(); above && above.Get() != &window && !isTaken; above = above->Parent()) {
            isTaken = std::ranges::any_of(above->GetAll<Graphic>(),
                                          [&](auto& graphic) { return TakesHitsAt(graphic->Host(), middle); });
            if (above->Get<Graphic>() && above->Get<Graphic>()->TakesHits) break;
        }
        if (!isTaken) dead += node.Path() + "; ";
    }
    return dead;
}

TEST_CASE("every template can be made, and every window has a template with the parts that its class asks for") {
    TestGame game;
    RoutineHandle fetching = Routines::Start(DownloadUtils::DownloadRes(nullptr, 21));  // the hotel that isn't shipped
    REQUIRE(game.WaitUntil([&] { return !fetching.Running(); }));
    for (int world = 2; world <= 5; ++world) {
        auto files = Gameplay::SubSystems::LevelResVisiter::Instance().GetWorldNeedDownloadRes(world);
        fetching = Routines::Start(DownloadUtils::DownloadRes(nullptr, files.value()));
        REQUIRE(game.WaitUntil([&] { return !fetching.Running(); }));
    }
    std::set<const WindowClass*> shown;
    for (std::string path : Content::Instance().PathsOf(".xml")) {
        path = LowerCase(path);
        CAPTURE(path);
        if (path.ends_with("styles")) continue;
        auto source = Content::Instance().FindTemplate(path);
        REQUIRE(source);
        CHECK(HasOnlySmallSpecks(*source->Make()));
        if (path.find("ui/eventlooks/") != path.npos) continue;  // styles, whatever their names
        size_t folderEnd = path.find("ui/");
        const WindowClass* window = folderEnd == path.npos ? nullptr : FindClass(path.substr(folderEnd + 3));
        if (!window) continue;  // a cell, or an effect
        shown.insert(window);
        auto opened =
            UIRoot::Instance().CreateWindow(path.substr(folderEnd + 3), UIWindowType::PopupTip, {window->Make});
        if (!opened) continue;
        Layout::RebuildAll();
        CHECK(DeadButtons(opened->Host()) == "");
        opened->Host().DestroyNow();
    }
    for (auto& window : Registered<WindowClass>::All()) {
        if (window.Name == "TwoController") continue;  // that of another test
        CHECK_MESSAGE(shown.contains(&window), std::string(window.Name) << " has no template");
    }
}

namespace {

// The windows that the sources open by a text, or by a constant that stands for one.
class Openings {
public:
    struct Opening {
        std::string File, Path;
        bool NamesItsClass;
    };

    static std::vector<Opening> Find() {
        Openings openings;
        for (auto& entry : std::filesystem::recursive_directory_iterator(ProjectFolder() / "src")) {
            if (entry.is_regular_file()) openings.Read(entry.path());
        }
        std::vector<Opening> found;
        for (Opening& opening : openings._found) {
            opening.Path = openings.Resolve(opening);
            if (!opening.Path.empty()) found.push_back(opening);
        }
        return found;
    }

private:
    void Read(const std::filesystem::path& source) {
        static const std::regex constant(R"re((\w+) = "([\w/]+)";)re");
        static const std::regex call(R"re(Open(?:Window|WindowCtrlLayer|Map)(<[\w:]+>)?\(("[\w/]+"|[\w:]+)[,)])re");
        std::ifstream text(source);
        for (std::string line; std::getline(text, line);) {
            std::smatch match;
            if (line.find(" = \"") != line.npos && std::regex_search(line, match, constant)) {
                _constants[source.stem().string() + "::" + match.str(1)] = match[2];
            }
            if (line.find("Open") == line.npos) continue;
            if (std::regex_search(line, match, call)) _found.push_back({source.stem(), match[2], match[1].matched});
        }
    }

    // "" for what is known only while the game runs.
    std::string Resolve(const Opening& opening) {
        const std::string& name = opening.Path;
        if (name.starts_with('"')) return name.substr(1, name.size() - 2);
        return _constants[name.find("::") == name.npos ? opening.File + "::" + name : name];
    }

    std::vector<Opening> _found;
    std::map<std::string, std::string> _constants;  // by file and name
};

}  // namespace

TEST_CASE("every window that the code opens has a template and a class") {
    TestEngine engine;
    auto openings = Openings::Find();
    CHECK(openings.size() > 10);
    for (auto& opening : openings) {
        INFO(opening.File << " opens " << opening.Path);
        CHECK(UIRoot::LoadTemplet(opening.Path));
        CHECK((opening.NamesItsClass || FindClass(LowerCase(opening.Path))));
    }
}
