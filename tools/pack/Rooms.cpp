/*
 * Generates the files of rooms from two tables and from the SVG drawings under art/. WriteRooms
 * starts one RoomMaker for each row of the table "room" and gives it the nodes of all rooms. Make
 * first reads and measures the drawings, then writes the templates node by node. On the way
 * AddNode collects the view's texts in _view and the furnished room in _furnished, so what is made
 * of these two has to be written after the last node. All output goes through Write, which leaves
 * out what the content has itself and notes the rest in a map that the rooms share.
 */
#include "Rooms.h"

#include <algorithm>
#include <pugixml.hpp>
#include <sstream>
#include <stdexcept>

#include "engine/data/Json.h"
#include "pictures/Shape.h"

namespace fs = std::filesystem;

namespace {

using Sources = std::map<std::string, fs::path>;

// The first node of a room gets order 10, the next 20. Around its own order a node also uses the
// one below and the two above, here 9 to 12, so the step must stay larger than that. Dirt lies on
// top as long as a room has fewer than 90 nodes.
constexpr int DirtOrder = 900, OrdersOfNode = 10;
// The space belongs to the path. The text serves twice: as the template that the file names, and
// as the beginning of the file's own name, which for room 3001 goes on with "03001.xml".
constexpr const char* CompletionEffect = "RoomRes/Templets/effect/ep_Common_ ConstructionCompleted";

template <class... T>
std::string Join(const T&... parts) {
    // A fresh stream writes a float with at most six significant digits, which is what all
    // coordinates here get.
    std::ostringstream text;
    (text << ... << parts);
    return text.str();
}

// For an attribute in single quotes: the project may lie in a folder of any name.
std::string Escaped(const std::string& text) {
    std::string escaped;
    for (char letter : text) {
        bool isMarkup = letter == '&' || letter == '<' || letter == '\'';
        // An apostrophe becomes &#39; and so can't end the attribute early.
        escaped += isMarkup ? Join("&#", int(letter), ';') : std::string(1, letter);
    }
    return escaped;
}

// One drawing of a room.
struct Piece : Shape {
    std::string Name;
    fs::path Source;
    std::string Effect;     // "ep_Glow 1026 380": a template, and where in the room it plays
    std::string Particles;  // what those of the effect do otherwise (meta/rooms/view/EffectVariants.h)
    std::string Motion;     // "Sway": clips of its own
    std::string Bubble;     // "229 648": where its place is offered, if not in the middle of each style
    std::string Turns;      // "650 420": a loose part that belongs to the style for good, and turns around this point
    bool IsBehind = false;  // such a part, behind the style
    std::string PartsBehind, PartsBefore;  // such parts of a style, as another drawing takes them in

    // An old style gets a template and its rows in the view, but no icon, and it isn't drawn into
    // the plan.
    bool IsOld() const { return Name.ends_with("_0"); }
    // Wider than nine tenths of the room: a wall or a floor, which would be a thin strip if its
    // icon showed the whole.
    bool IsSurface() const { return Seen.Width > RoomWidth * 0.9f; }
    float MiddleX() const { return Seen.X + Seen.Width / 2; }
    float MiddleY() const { return Seen.Y + Seen.Height / 2; }
    // In a drawing y grows downwards, so the foot has the largest y.
    float Foot() const { return Seen.Y + Seen.Height; }

    // The path is absolute because the drawing that takes this one in lies in another folder. SVG
    // paints in the order of the text, so the parts behind come first. Place and size are those of
    // Sheet, not of Seen.
    std::string Image() const {  // as another drawing takes it in
        return Join(PartsBehind, "<image href='", Escaped(fs::absolute(Source).string()), "' x='", Sheet.X, "' y='",
                    Sheet.Y, "' width='", Sheet.Width, "' height='", Sheet.Height, "'/>", PartsBefore);
    }

    // Makes a part belong to this style, so that icon, plan and small picture show it too, and
    // widens Seen to hold both.
    void Take(const Piece& part) {
        (part.IsBehind ? PartsBehind : PartsBefore) += part.Image();
        // Right and foot are worked out before X and Y move, as they depend on them. With X 100
        // and width 50, a part at 80 with width 40 gives right 150, then X 80 and width 70.
        float right = std::max(Seen.X + Seen.Width, part.Seen.X + part.Seen.Width);
        float foot = std::max(Foot(), part.Foot());
        Seen.X = std::min(Seen.X, part.Seen.X);
        Seen.Y = std::min(Seen.Y, part.Seen.Y);
        Seen.Width = right - Seen.X;
        Seen.Height = foot - Seen.Y;
    }
};

// A way to the right and down in a room, as a template gives it: in units of the world, and upwards.
std::string Way(float right, float down) { return Join(right / 100, ' ', (0 - down) / 100); }
// A hundred pixels are one unit: a point 100 to the right of the middle and 50 below it gives "1
// -0.5". Way subtracts from 0 instead of changing the sign, so that the middle gives 0 and not -0.
std::string FromMiddle(float x, float y) { return Way(x - RoomWidth / 2, y - RoomHeight / 2); }
// The exact opposite of FromMiddle. A node placed with one and its child placed with the other
// cancel out, and the picture lies where it was drawn, while the node can turn or stretch around
// its own point.
std::string ToMiddle(float x, float y) { return Way(RoomWidth / 2 - x, RoomHeight / 2 - y); }

// The body goes in as it is: paths in it must have been through Escaped.
std::string Svg(float width, float height, const std::string& body) {
    return Join("<svg xmlns='http://www.w3.org/2000/svg' width='", width, "' height='", height, "'>", body, "</svg>");
}

// This part of the room, fitted into the middle of a box.
std::string Fit(const Box& part, const Box& into, const std::string& body) {
    // The smaller scale wins, so the whole part fits and keeps its proportions: 200 x 100 into 120
    // x 120 gives 0.6, thus 120 x 60. The transforms work from right to left: middle to the
    // origin, scale, then to the middle of the box. Nothing is cut off here.
    float scale = std::min(into.Width / part.Width, into.Height / part.Height);
    return Join("<g transform='translate(", into.X + into.Width / 2, ' ', into.Y + into.Height / 2, ") scale(", scale,
                ") translate(", -part.X - part.Width / 2, ' ', -part.Y - part.Height / 2, ")'>", body, "</g>");
}

// The id is the same each time, so one drawing can hold one such clip.
std::string Rounded(const Box& box, const std::string& body) {
    return Join("<clipPath id='c'><rect x='", box.X, "' y='", box.Y, "' width='", box.Width, "' height='", box.Height,
                "' rx='18'/></clipPath><g clip-path='url(#c)'>", body, "</g>");
}

// The whole piece in the middle of a square; of walls and floors their middle part.
std::string DrawIcon(const Piece& piece) {
    if (!piece.IsSurface()) return Svg(128, 128, Fit(piece.Seen, {4, 4, 120, 120}, piece.Image()));
    const Box tile{6, 6, 116, 116};
    // A square as high as the surface, around its middle. The picture reaches out of it on both
    // sides, and Rounded cuts that off.
    float side = piece.Seen.Height;
    return Svg(
        128, 128,
        Rounded(tile, Fit({piece.MiddleX() - side / 2, piece.Seen.Y, side, side}, tile, piece.Image())) +
            "<rect x='6' y='6' width='116' height='116' rx='18' fill='none' stroke='#D9AE78' stroke-width='4'/>");
}

// The weights are negative, so light and dark change places: black becomes white, and white
// becomes a blue of about 0.15, 0.44, 0.78. Without sRGB the filter would reckon in linear light
// and give other colours. The two frames have fixed sizes and don't follow RoomWidth and
// RoomHeight.
std::string DrawPlan(const std::string& room) {
    return Svg(RoomWidth, RoomHeight,
               "<filter id='plan' color-interpolation-filters='sRGB'><feColorMatrix values='-.25 -.5 -.1 0 1 "
               "-.17 -.34 -.07 0 1.02 -.07 -.14 -.03 0 1.02 0 0 0 1 0'/></filter><g filter='url(#plan)'>" +
                   room +
                   "</g><g fill='none' stroke='#fff'>"
                   "<rect x='24' y='24' width='1577' height='918' rx='10' stroke-width='5' stroke-opacity='0.8'/>"
                   "<rect x='36' y='36' width='1553' height='894' rx='6' stroke-width='2' stroke-opacity='0.6'/></g>");
}

// The part of the room that is shown, 1100 x 825, has the proportions of the card, 4 to 3, so it
// fills the card without a gap.
std::string DrawSmallPicture(const std::string& room) {
    const Box card{0, 0, 200, 150};
    return Svg(card.Width, card.Height,
               Rounded(card, Fit({250, 60, 1100, 825}, card, room)) +
                   "<rect x='2.5' y='2.5' width='195' height='145' rx='18' fill='none' stroke='#FFFBF0' "
                   "stroke-width='5'/>");
}

Json Vector(float x, float y, float z = 0) { return Json::Object({{"x", x}, {"y", y}, {"z", z}}); }

// The effect that a style carries, placed from its foot.
Json EffectsOf(const Piece& style) {
    std::string name;
    // The middle of the style holds if the text names a template without a place, since reading at
    // the end of a stream leaves x and y as they are.
    float x = style.MiddleX(), y = style.MiddleY();
    std::istringstream(style.Effect) >> name >> x >> y;
    if (name.empty()) return Json::Array();
    // In world units from the foot, upwards: with the middle at 1000 and the foot at 500, "ep_Glow
    // 1026 380" lands at 0.26, 1.2. The path has to be the objectName below, and so has that of
    // the particles.
    Json place = Json::Object({{"path", "ep_idle"},
                               {"active", true},
                               {"pos", Vector((x - style.MiddleX()) / 100, (style.Foot() - y) / 100)},
                               {"scale", Vector(1, 1, 1)}});
    Json effect =
        Json::Object({{"templetName", name}, {"objectName", "ep_idle"}, {"transformVariants", Json::Array({place})}});
    if (!style.Particles.empty()) {
        Json particles = Json::Object({{"path", "ep_idle"}, {"json", style.Particles}});
        effect.Set("particleSystemVariants", Json::Array({particles}));
    }
    return Json::Array({effect});
}

// Writes all that one room needs.
class RoomMaker {
public:
    // Row, sources and made are kept as references and must outlive the maker.
    RoomMaker(const Json& row, const Sources& sources, const fs::path& cache, Sources& made)
        : _row(row), _res(Join(row["RoomRes_id"].Int())), _sources(sources), _cache(cache), _made(made) {}

    void Make(const Json& nodes) {
        // Taken from the nodes of all rooms, and before any style is written, as WriteStyle looks
        // there for parts that have to wait. The comma closes each entry.
        for (const Json& node : nodes) _partsToCome += node["partShowByOtherNode"].Text() + ',';
        ReadPieces();
        if (_pieces.empty()) return;  // only announced so far
        // Checked here because the [] below would quietly add an empty piece.
        if (!_pieces.contains("background")) throw std::runtime_error("art/" + _res + " has no background.svg");
        WriteTemplate("room2d_Room" + _res, "", Sprite("background", "background", 0));
        WriteDirt();
        _furnished = _pieces["background"].Image();
        int order = 0;
        for (const Json& node : nodes) {
            // The order grows with the nodes of this room alone; those of others don't use any up.
            if (node["Nod_Room_ID"] == _row["id"]) AddNode(node, order += OrdersOfNode);
        }
        for (auto& [kind, list] : _view) {
            Write(Join("RoomRes/Configs/Room/Room", _res, '/', kind, ".json"), Json::Object({{"nodes", list}}).Write());
        }
        Write(Join("RoomRes/Textures/Blueprint/Room", _res, "/Room", _res, "_Complete.svg"), DrawPlan(_furnished));
        if (std::string icon = _row["icon"].Text(); !icon.empty()) {
            Write("art/WorldRoomIcon/" + icon + ".svg", DrawSmallPicture(_furnished));
        }
        Write(Join(CompletionEffect, 0, _row["id"].Int(), ".xml"),
              Join("<Completed template='", CompletionEffect, "'/>"));
    }

private:
    void ReadPieces() {
        std::vector<Picture> pictures;
        for (auto& [name, path] : _sources) {
            if (name.starts_with("art/" + _res + '/')) pictures.push_back(DescribePicture(path, RoomFineness));
        }
        RenderPictures(pictures, _cache / "drawings");
        for (Picture& picture : pictures) {
            pugi::xml_document drawing;
            drawing.load_string(picture.Drawing.c_str());
            auto svg = drawing.child("svg");
            // An attribute that is missing reads as empty text, so a drawing without any of these
            // is a plain piece. For data-behind any text counts, whatever it says.
            auto said = [&](const char* name) { return std::string(svg.attribute(name).value()); };
            // The values follow the order of the fields in Piece, with its base Shape first. A new
            // field there needs its place here.
            _pieces[picture.Name] = {MeasureShape(picture, _cache / "shapes"),
                                     picture.Name,
                                     picture.Source,
                                     said("data-effect"),
                                     said("data-particles"),
                                     said("data-motion"),
                                     said("data-bubble"),
                                     said("data-turns"),
                                     !said("data-behind").empty()};
        }
        // A second pass, as a part needs its style to be in the map: "300105_1+light" goes to
        // "300105_1". If there is no such style, at() throws.
        for (auto& [name, part] : _pieces) {
            if (!part.Turns.empty()) _pieces.at(name.substr(0, name.find('+'))).Take(part);
        }
    }

    // Leaves out parts of what it finds: "300105_" gives the styles of that node, "300105_1+" the
    // parts of that style. They come in the order of text, so "_10" stands before "_2". The
    // pointers lead into _pieces, from which nothing may be removed meanwhile.
    std::vector<const Piece*> PiecesLike(const std::string& start) const {
        std::vector<const Piece*> found;
        for (auto& [name, piece] : _pieces) {
            if (name.starts_with(start) && name.find('+', start.size()) == name.npos) found.push_back(&piece);
        }
        return found;
    }

    void Write(const std::string& name, const std::string& text) {
        // The content's own file goes first, and then the name isn't in the answer either.
        if (_sources.contains(name)) return;
        fs::path file = _made[name] = _cache / "rooms" / name;
        // A file that already holds this text isn't written again, but it has been noted in _made
        // all the same.
        if (!fs::exists(file) || ReadWhole(file) != text) WriteWhole(file, text);
    }

    // The attributes must begin with a space, as they follow another one directly. The same goes
    // for the last argument of Sprite.
    void WriteTemplate(const std::string& name, const std::string& attributes, const std::string& children) {
        Write(Join("RoomRes/Templets/Room/Room", _res, '/', name, ".xml"),
              Join("<Node name='", name, "' world='yes'", attributes, ">\n", children, "</Node>\n"));
    }

    std::string Sprite(const std::string& name, const std::string& piece, int order, const std::string& more = "") {
        return Join("<Node name='", name, "' sprite='", _res, '/', piece, "' order='", order, "'", more, "/>\n");
    }

    void WriteDirt() {
        std::string heaps;
        for (const Piece* dirt : PiecesLike("dirt_")) heaps += Sprite(dirt->Name, dirt->Name, DirtOrder);
        if (heaps.empty()) return;
        WriteTemplate("room2d_Room" + _res + "_clean", " clips='RoomRes/Animations/Clean'",
                      heaps + "<Sweep template='RoomRes/Templets/effect/Sweep'/>\n");
    }

    static std::string Touch(const Piece& piece) {
        std::string boxes;
        for (const Box& box : piece.Solid) {
            // Four numbers for each box: left, bottom, width and height in world units. The bottom
            // is Y plus the height, since the world counts upwards.
            boxes += Join(FromMiddle(box.X, box.Y + box.Height), ' ', box.Width / 100, ' ', box.Height / 100, ' ');
        }
        return " touch='" + boxes + "'";
    }

    // Its parts stand on the style's foot, so that they squash and stretch from there: "01" is the drawing itself, "02"
    // holds those that can be switched.
    void WriteStyle(const Piece& style, int order, bool dissolves) {
        std::string foot = FromMiddle(style.MiddleX(), style.Foot());
        std::string back = " at='" + ToMiddle(style.MiddleX(), style.Foot()) + "'";
        std::string body =
            "<Node name='01' at='" + foot + "'>\n" + Sprite("01", style.Name, order, back + Touch(style));
        // One above the drawing and one below the loose parts, which are at order + 2.
        if (dissolves) body += Join("<last order='", order + 1, "'", back, "/>\n");
        // The sparkle sits half the height above the foot, 1.48 for a style 296 high, while its
        // area is given in pixels.
        body += Join("<ep_sparkle template='RoomRes/Templets/effect/ep_Sparkle' active='no' at='",
                     Way(0, -style.Seen.Height / 2), "' particles='area=", style.Seen.Width, ':', style.Seen.Height,
                     "'/>\n</Node>\n");
        std::string parts;
        for (const Piece* part : PiecesLike(style.Name + '+')) {
            std::string name = part->Name.substr(style.Name.size() + 1);
            // A turning part gets a node of its own at its point, measured from the foot, and its
            // picture is shifted back inside. Turning the node then turns the picture around that
            // point. It is there from the start, so the question below whether it has yet to come
            // is skipped.
            if (!part->Turns.empty()) {
                float x = 0, y = 0;
                std::istringstream(part->Turns) >> x >> y;
                parts += Join("<Node name='", name, "' at='", Way(x - style.MiddleX(), y - style.Foot()), "'>\n",
                              Sprite("picture", part->Name, part->IsBehind ? order - 1 : order + 2,
                                     " at='" + ToMiddle(x, y) + "'" + Touch(*part)),
                              "</Node>\n");
                continue;
            }
            // Looks for an entry such as "02/light#300105,": the node is what stands before the
            // first "_" of the style. The comma keeps 300105 from matching 3001051. Such a part
            // starts switched off.
            bool comes = _partsToCome.find(Join("02/", name, '#', style.Name.substr(0, style.Name.find('_')), ',')) !=
                         std::string::npos;
            parts += Sprite(name, part->Name, order + 2, back + Touch(*part) + (comes ? " active='no'" : ""));
        }
        if (!parts.empty()) body += "<Node name='02' at='" + foot + "'>\n" + parts + "</Node>\n";
        WriteTemplate(style.Name, "", body);
    }

    void AddNode(const Json& row, int order) {
        int id = row["id"].Int();
        bool dissolves = row["changeType"].Int() == 1, isFurnished = false;
        Json base = Json::Array(), offsets = base, old = base, motions = base;
        const std::vector<const Piece*> styles = PiecesLike(Join(id, '_'));
        // The first style that names a place for the bubble decides for all styles of the node. If
        // none does, each uses its own middle.
        auto placed = std::ranges::find_if(styles, [](const Piece* style) { return !style->Bubble.empty(); });
        for (const Piece* style : styles) {
            const std::string& name = style->Name;
            WriteStyle(*style, order, dissolves);
            float x = style->MiddleX(), y = style->MiddleY();
            if (placed != styles.end()) std::istringstream((*placed)->Bubble) >> x >> y;
            // Upwards from the middle of the room like the templates, but in pixels, not in
            // hundreds of them.
            Json middle = Vector(x - RoomWidth / 2, RoomHeight / 2 - y);
            base.Add(Json::Object({{"id", name}}));
            offsets.Add(Json::Object({{"id", name}, {"pos", Json::Array({Json::Object({{"value", middle}})})}}));
            old.Add(Json::Object({{"id", name}, {"isOld", style->IsOld()}}));
            motions.Add(Json::Object(
                {{"id", name}, {"controller", dissolves ? "Surface" : style->Motion}, {"effects", EffectsOf(*style)}}));
            if (style->IsOld()) continue;
            // Only what follows the last "#" names the icon. Without a "#", rfind gives npos, and
            // one more is 0: the whole name.
            Write("art/Icon" + _res + '/' + name.substr(name.rfind('#') + 1) + "_2d_256.svg", DrawIcon(*style));
            // True from the first style on that isn't old, so just one style per node gets into
            // the picture. Later nodes are painted over earlier ones.
            if (!std::exchange(isFurnished, true)) _furnished += style->Image();
        }
        _view["Base"].Add(Json::Object({{"id", id}, {"renderQueue", order}, {"items", base}}));
        _view["Offset"].Add(Json::Object({{"id", id}, {"items", offsets}}));
        _view["OldFur"].Add(Json::Object({{"id", id}, {"items", old}}));
        _view["Anim"].Add(Json::Object({{"id", id}, {"items", motions}}));
    }

    const Json& _row;
    std::string _res;
    const Sources& _sources;
    fs::path _cache;
    Sources& _made;
    std::map<std::string, Piece> _pieces;
    std::map<std::string, Json> _view;  // the nodes of each of its texts
    std::string _furnished;             // a drawing of it with the first style of each node
    std::string _partsToCome;           // loose parts that other nodes bring: "02/light#300105,"
};

// A table that isn't there gives an empty Json; one that can't be parsed stops the work with its
// path in the message.
Json ReadRows(const Sources& sources, const std::string& table) {
    auto source = sources.find("Configs/home/" + table + ".json");
    if (source == sources.end()) return {};
    std::string error;
    Json rows = Json::Parse(ReadWhole(source->second), &error);
    if (!error.empty()) throw std::runtime_error(source->first + ": " + error);
    return rows;
}

}  // namespace

Sources WriteRooms(const Sources& sources, const fs::path& cache) {
    Sources made;
    Json rooms = ReadRows(sources, "room"), nodes = ReadRows(sources, "room_node");
    for (const Json& room : rooms) RoomMaker(room, sources, cache, made).Make(nodes);
    return made;
}
