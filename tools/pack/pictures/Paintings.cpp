#include "Paintings.h"

#include <algorithm>
#include <array>
#include <iomanip>
#include <pugixml.hpp>
#include <set>
#include <sstream>

#include "Patchwork.h"
#include "Picture.h"

namespace fs = std::filesystem;

static constexpr int PatchFineness = 2;  // patches are found at this size, so that their lines come out smooth
static constexpr const char* InkColor = "#40304c";

// --- What the shapes of a drawing are for ---------------------------------------------------------------------------

namespace {
// Makes two things of a drawing: one in which each paintable shape has a flat colour of its own, and its ink.
class ShapeSorter {
public:
    explicit ShapeSorter(const std::string& drawing) {
        _document.load_string(drawing.c_str());
        _original.reset(_document);
        pugi::xml_node svg = _document.child("svg");
        Set(svg, "shape-rendering", "crispEdges");
        SortChildren(svg, {});
    }

    std::string Flat() const {
        std::ostringstream text;
        _document.save(text);
        return text.str();
    }
    std::string Ink() const { return _ink.str(); }

private:
    struct Inherited {
        bool HasFill = true, HasStroke = false, IsDetail = false, IsInk = false;
        float StrokeWidth = 1;
        int SharedLabel = 0;
        std::string Transform;
        int Depth = 0;
    };

    static void Set(pugi::xml_node element, const char* name, const std::string& value) {
        element.remove_attribute(name);
        element.append_attribute(name) = value.c_str();
    }

    // From its style, or else its attribute; "" when it says nothing.
    static std::string Property(pugi::xml_node element, const std::string& name) {
        std::string style = std::string(";") + element.attribute("style").value();
        std::erase(style, ' ');
        size_t at = style.find(';' + name + ':');
        if (at == style.npos) return element.attribute(name.c_str()).value();
        at += name.size() + 2;
        return style.substr(at, style.find(';', at) - at);
    }

    Inherited Inherit(Inherited state, pugi::xml_node element) {
        if (auto fill = Property(element, "fill"); !fill.empty()) state.HasFill = fill != "none";
        if (auto stroke = Property(element, "stroke"); !stroke.empty()) state.HasStroke = stroke != "none";
        if (auto width = Property(element, "stroke-width"); !width.empty()) state.StrokeWidth = std::stof(width);
        if (auto opacity = Property(element, "opacity"); !opacity.empty()) state.IsDetail |= std::stof(opacity) < 1;
        std::string_view role = element.attribute("class").value();
        state.IsDetail |= role == "detail";
        state.IsInk |= role == "ink";
        if (role == "one") state.SharedLabel = ++_labels;
        if (auto transform = element.attribute("transform")) state.Transform += std::string(transform.value()) + ' ';
        if (++state.Depth > 100) throw std::runtime_error("a shape uses itself");
        return state;
    }

    // Each use of a shape is one of its own.
    void PutInPlace(pugi::xml_node use) {
        std::string id = use.attribute("href").as_string(use.attribute("xlink:href").as_string("#")) + 1;
        pugi::xml_node used =
            _original.find_node([&](pugi::xml_node node) { return id == node.attribute("id").value(); });
        if (!used) throw std::runtime_error("nothing has the id " + id);
        use.set_name("g");
        Set(use, "transform",
            std::string(use.attribute("transform").value()) + " translate(" + use.attribute("x").as_string("0") + ' ' +
                use.attribute("y").as_string("0") + ')');
        use.append_copy(used).remove_attribute("id");
    }

    void SortChildren(pugi::xml_node parent, const Inherited& outer) {
        static const std::set<std::string_view> shapes{"path", "rect",     "circle", "ellipse",
                                                       "line", "polyline", "polygon"};
        for (pugi::xml_node element : parent.children()) {
            if (std::string_view(element.name()) == "use") PutInPlace(element);
            Inherited state = Inherit(outer, element);
            if (std::string_view(element.name()) == "g") SortChildren(element, state);
            if (!shapes.contains(element.name())) continue;
            if (state.IsInk) AddInk(element, state);
            Flatten(element, state);
        }
    }

    void Flatten(pugi::xml_node shape, const Inherited& state) {
        constexpr float NarrowestBand = 14;
        auto paint = [&](bool isThere) {
            if (!isThere || state.IsDetail || state.IsInk) return std::string("none");
            std::ostringstream color;
            color << '#' << std::hex << std::setfill('0') << std::setw(6)
                  << (state.SharedLabel ? state.SharedLabel : ++_labels);
            return color.str();
        };
        std::string fill = paint(state.HasFill), stroke = paint(state.HasStroke && state.StrokeWidth >= NarrowestBand);
        Set(shape, "style",
            "fill:" + fill + ";stroke:" + stroke + ";stroke-width:" + std::to_string(state.StrokeWidth));
    }

    void AddInk(pugi::xml_node shape, const Inherited& state) {
        pugi::xml_document own;
        pugi::xml_node copy = own.append_copy(shape);
        for (const char* name : {"class", "style", "transform"}) copy.remove_attribute(name);
        if (!state.Transform.empty()) Set(copy, "transform", state.Transform);
        Set(copy, "fill", state.HasFill ? InkColor : "none");
        if (state.HasStroke) copy.remove_attribute("stroke");
        if (!state.HasStroke) Set(copy, "stroke", "none");
        copy.print(_ink);
    }

    pugi::xml_document _document, _original;
    std::ostringstream _ink;
    int _labels = 0;
};

using Rgb = std::array<int, 3>;

// The fields of a message of Protocol Buffers: the packer does without the schemas, so that it is built before them.
struct Message {
    std::string Bytes;

    void Varint(uint32_t number) {
        for (; number > 0x7f; number >>= 7) Bytes += char(number | 0x80);
        Bytes += char(number);
    }
    void Add(uint32_t field, int number) {
        Varint(field * 8);
        Varint(uint32_t(number));
    }
    void Add(uint32_t field, const Message& inner) {
        Varint(field * 8 + 2);
        Varint(uint32_t(inner.Bytes.size()));
        Bytes += inner.Bytes;
    }
};
}  // namespace

// --- The files ------------------------------------------------------------------------------------------------------

static std::string LineArtOf(const Patchwork& patchwork, const std::string& ink, const Pixels& size) {
    std::ostringstream svg;
    svg << "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" << size.Width << "\" height=\"" << size.Height
        << "\" fill=\"none\" stroke=\"" << InkColor
        << "\" stroke-width=\"3\" stroke-linecap=\"round\" stroke-linejoin=\"round\">\n"
        << std::fixed << std::setprecision(1);
    for (const std::vector<Vec2>& seam : patchwork.Seams()) {
        svg << "<path d=\"M";
        for (Vec2 point : seam) svg << ' ' << point.X / PatchFineness << ',' << point.Y / PatchFineness;
        svg << "\"/>\n";
    }
    return svg.str() + ink + "</svg>\n";
}

// A region's id is its place among the patches, from 1.
static Pixels RegionsImageOf(const Patchwork& patchwork, Pixels image) {
    for (int y = 0; y < image.Height; ++y) {
        for (int x = 0; x < image.Width; ++x) {
            int id = patchwork.At(x * PatchFineness, y * PatchFineness) + 1;
            std::ranges::copy(std::array{uint8_t(id >> 16), uint8_t(id >> 8), uint8_t(id), uint8_t(255)},
                              image.At(x, y));
        }
    }
    return image;
}

static std::vector<Rgb> MeanColorsOf(const Patchwork& patchwork, const Pixels& colored) {
    std::vector<std::array<int64_t, 4>> sums(patchwork.Patches().size());
    for (int y = 0; y < colored.Height; ++y) {
        for (int x = 0; x < colored.Width; ++x) {
            auto& sum = sums[size_t(patchwork.At(x * PatchFineness, y * PatchFineness))];
            for (size_t channel = 0; channel < 3; ++channel) sum[channel] += colored.At(x, y)[channel];
            ++sum[3];
        }
    }
    std::vector<Rgb> means;
    for (auto [red, green, blue, count] : sums)
        means.push_back({int(red / count), int(green / count), int(blue / count)});
    return means;
}

// Colours that look alike share a number.
static int PlaceInPalette(std::vector<Rgb>& palette, const Rgb& color) {
    constexpr double Alike = 36;
    auto difference = [&](const Rgb& to) { return std::hypot(to[0] - color[0], to[1] - color[1], to[2] - color[2]); };
    auto nearest = std::ranges::min_element(palette, {}, difference);
    if (nearest == palette.end() || difference(*nearest) > Alike) nearest = palette.insert(palette.end(), color);
    return int(nearest - palette.begin());
}

// A ByNumberRegionFile (proto/color/color_common.proto).
static std::string RegionFileOf(const Patchwork& patchwork, const Pixels& colored) {
    std::vector<Rgb> means = MeanColorsOf(patchwork, colored), palette;
    Message regions;
    for (int id = 1; const Patchwork::Patch& patch : patchwork.Patches()) {
        constexpr int F = PatchFineness;
        int left = patch.Left / F, top = patch.Top / F, right = (patch.Right + F - 1) / F,
            bottom = (patch.Bottom + F - 1) / F;
        int color = PlaceInPalette(palette, means[size_t(id - 1)]);
        Message region;
        for (uint32_t field = 1; int value : {id++, patch.CenterX / F, patch.CenterY / F, patch.Radius / F, left, top,
                                              right - left, bottom - top, color, patch.Area / (F * F)}) {
            region.Add(field++, value);
        }
        regions.Add(2, region);
    }
    Message colors, file;
    for (auto [red, green, blue] : palette) colors.Varint(uint32_t(red | green << 8 | blue << 16));
    file.Add(1, colors);
    file.Bytes += regions.Bytes;
    file.Add(3, colored.Width);
    file.Add(4, colored.Height);
    return file.Bytes;
}

static std::string RenderedPng(Picture picture, std::string drawing, float scale, const fs::path& folder) {
    picture.Hash = HashOf(drawing + std::to_string(scale));
    picture.Drawing = std::move(drawing);
    picture.Scale = scale;
    std::vector<Picture> one{std::move(picture)};
    RenderPictures(one, folder);
    std::string png = ReadWhole(one[0].File);
    fs::remove(one[0].File);
    return png;
}

// The ".data" comes last: where it is, all the others are.
static void WritePainting(const Picture& picture, const fs::path& to) try {
    constexpr int SmallestRadius = 7;
    constexpr float ThumbnailWidth = 256;
    ShapeSorter shapes(picture.Drawing);
    Patchwork patchwork(Pixels::Decode(RenderedPng(picture, shapes.Flat(), PatchFineness, to)),
                        SmallestRadius * PatchFineness);
    std::string png = RenderedPng(picture, picture.Drawing, 1, to);
    Pixels colored = Pixels::Decode(png);
    std::string lineArt = LineArtOf(patchwork, shapes.Ink(), colored);
    WriteWhole(to / "picture.colored", png);
    WriteWhole(to / "picture.color", RenderedPng(picture, picture.Drawing, ThumbnailWidth / picture.Width, to));
    WriteWhole(to / "picture.svg", lineArt);
    WriteWhole(to / "picture.origin", RenderedPng(picture, lineArt, 1, to));
    WriteWhole(to / "picture.region", RegionsImageOf(patchwork, colored).EncodePng());
    WriteWhole(to / "picture.data", RegionFileOf(patchwork, colored));
} catch (const std::exception& error) {
    throw std::runtime_error(picture.Source.string() + ": " + error.what());
}

static Picture DescribePainting(const fs::path& source) {
    Picture picture = DescribePicture(source, 1);
    if (std::fmod(picture.Width, 2) != 0 || std::fmod(picture.Height, 2) != 0 || picture.Height > picture.Width) {
        throw std::runtime_error(source.string() +
                                 ": width and height must be even, and it mustn't be taller than wide");
    }
    return picture;
}

std::map<std::string, fs::path> WritePaintings(std::map<std::string, fs::path>& sources, const fs::path& cache) {
    constexpr std::pair<const char*, const char*> Kinds[] = {{"ColorRes", ".svg"},       {"ColorRes", ".data"},
                                                             {"ColorRes", ".region"},    {"ColorRes", ".colored"},
                                                             {"ColorOrigin", ".origin"}, {"ColorThumbnails", ".color"}};
    auto isPainting = [](const auto& source) { return source.first.starts_with("Color/Drawings/"); };
    std::map<std::string, fs::path> files;
    std::set<fs::path> used;
    std::vector<std::pair<Picture, fs::path>> due;
    for (const auto& source : sources) {
        if (!isPainting(source)) continue;
        Picture picture = DescribePainting(source.second);
        fs::path folder = cache / HashOf("2" + picture.Hash);  // the number changes with this code
        if (used.insert(folder).second && !fs::exists(folder / "picture.data")) due.emplace_back(picture, folder);
        for (auto [kind, ending] : Kinds) {
            fs::path path = fs::path("Color") / kind / picture.Name / (picture.Name + ending);
            files[path.generic_string()] = folder / (std::string("picture") + ending);
        }
    }
    DoAll(due.size(), [&](size_t i) { WritePainting(due[i].first, due[i].second); });
    std::erase_if(sources, isPainting);

    fs::create_directories(cache);
    for (const fs::path& folder : std::vector<fs::path>(fs::directory_iterator(cache), {})) {
        if (!used.contains(folder)) fs::remove_all(folder);
    }
    return files;
}
