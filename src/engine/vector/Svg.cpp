/*
 * Reads SVG text into a tree of scene nodes. ReadElement goes down the elements and hands each
 * child its own copy of the inherited paint, opacity and transform, which Inherit has updated from
 * the element. Every basic shape is first written as path text by PathOf, so that ParsePath is the
 * one way to contours. ShapeOf then moves these by the whole chain of transforms, which leaves all
 * points in the coordinates outside the root element.
 */
#include <pugixml.hpp>
#include <sstream>
#include <string>

#include "engine/data/Text.h"
#include "engine/vector/Scanner.h"
#include "engine/vector/VectorScene.h"

namespace Vector {
namespace {
// What an element takes over from those around it.
struct Inherited {
    Shape Pen;  // without contours
    // Opacity multiplies from level to level, while the other two are replaced by an element that
    // sets its own.
    float Opacity = 1, FillOpacity = 1, StrokeOpacity = 1;
    Affine Place;
};
}  // namespace

// --- Attributes -----------------------------------------------------------------------------------------------------

static std::string_view WithoutBlanks(std::string_view text) {
    // For text of blanks alone the search finds nothing and the minimum removes everything; below,
    // npos + 1 then wraps to 0 and the result is empty.
    text.remove_prefix(std::min(text.find_first_not_of(' '), text.size()));
    return text.substr(0, text.find_last_not_of(' ') + 1);
}

// From the element's style, or else from its attribute of that name; "" when it says nothing.
static std::string_view PropertyOf(pugi::xml_node element, const char* name) {
    // Goes through "name: value" entries parted by semicolons. The minimum covers a last entry
    // with no semicolon behind it. The returned view points into the document, so it must not
    // outlive it.
    for (std::string_view style = element.attribute("style").value(); !style.empty();) {
        std::string_view entry = style.substr(0, style.find(';'));
        style.remove_prefix(std::min(entry.size() + 1, style.size()));
        size_t colon = entry.find(':');
        if (colon == entry.npos || WithoutBlanks(entry.substr(0, colon)) != name) continue;
        return WithoutBlanks(entry.substr(colon + 1));
    }
    return element.attribute(name).value();
}

// The fallback serves for a property that is absent and also for one the scanner refuses, such as
// a number beyond a million.
static float NumberOf(pugi::xml_node element, const char* name, float otherwise = 0) {
    return Scanner(PropertyOf(element, name)).Number().value_or(otherwise);
}

// A paint that is not understood counts as not given and leaves the inherited one. "none" is a
// colour with alpha 0, which the tessellation skips.
static Color PaintOf(pugi::xml_node element, const char* name, const Color& otherwise) {
    std::string_view text = PropertyOf(element, name);
    if (text == "none") return {0, 0, 0, 0};
    if (text == "black") return {0, 0, 0, 1};
    if (text == "white") return {1, 1, 1, 1};
    if (text.starts_with("rgb(")) {
        Scanner channels(text.substr(4));
        auto next = [&] { return channels.Number().value_or(0) / 255; };
        // Values in braces are worked out from left to right, so the channels are read in order:
        // "rgb(255, 0, 51)" gives 1, 0 and 0.2.
        return {next(), next(), next(), 1};
    }
    if (!text.starts_with('#') || (text.size() != 4 && text.size() != 7)) return otherwise;
    if (text.size() == 7) return ToColor(text).value_or(otherwise);
    // The short form doubles each digit: "#f80" is read as "#ff8800".
    return ToColor(std::string{'#', text[1], text[1], text[2], text[2], text[3], text[3]}).value_or(otherwise);
}

static Affine Shift(float x, float y) { return {.Origin = {x, y}}; }

static Affine OneTransform(std::string_view name, Scanner arguments) {
    auto next = [&](float otherwise = 0) { return arguments.Number().value_or(otherwise); };
    float first = next();
    if (name == "translate") return Shift(first, next());
    // With one argument it scales both ways alike: "scale(2)" takes 2 for Y as well.
    if (name == "scale") return {.AxisX = {first, 0}, .AxisY = {0, next(first)}};
    if (name == "skewX") return {.AxisY = {std::tan(first * ToRadians), 1}};
    if (name == "skewY") return {.AxisX = {1, std::tan(first * ToRadians)}};
    if (name == "matrix") return {.AxisX = {first, next()}, .AxisY = {next(), next()}, .Origin = {next(), next()}};
    if (name != "rotate") return {};
    Vec2 pivot{next(), next()};
    // Read from the right: the pivot goes to the origin, the turn is made there, and the pivot is
    // put back. The point at the pivot stays where it is.
    return Affine::Make(pivot, Quat::Euler({0, 0, first}), {1, 1, 1}) * Shift(-pivot.X, -pivot.Y);
}

static Affine TransformOf(pugi::xml_node element) {
    Affine all;
    for (Scanner text(element.attribute("transform").value()); text.Peek();) {
        std::string_view name = WithoutBlanks(text.TakeUpTo('('));
        // The last transform in the list acts on a point first: "translate(10,0) scale(2)" takes
        // (1, 0) to (2, 0) and then to (12, 0).
        all = all * OneTransform(name, Scanner(text.TakeUpTo(')')));
    }
    return all;
}

// Works on its own copy of the state, so nothing an element sets reaches its siblings.
static Inherited Inherit(Inherited state, pugi::xml_node element) {
    Shape& pen = state.Pen;
    pen.Fill = PaintOf(element, "fill", pen.Fill);
    pen.Stroke = PaintOf(element, "stroke", pen.Stroke);
    pen.StrokeWidth = NumberOf(element, "stroke-width", pen.StrokeWidth);
    if (auto rule = PropertyOf(element, "fill-rule"); !rule.empty()) pen.IsEvenOdd = rule == "evenodd";
    if (auto cap = PropertyOf(element, "stroke-linecap"); !cap.empty()) pen.HasRoundCaps = cap == "round";
    // A group at 0.5 that holds an element at 0.5 leaves that element at 0.25.
    state.Opacity *= Clamp01(NumberOf(element, "opacity", 1));
    state.FillOpacity = Clamp01(NumberOf(element, "fill-opacity", state.FillOpacity));
    state.StrokeOpacity = Clamp01(NumberOf(element, "stroke-opacity", state.StrokeOpacity));
    state.Place = state.Place * TransformOf(element);
    return state;
}

// --- Elements -------------------------------------------------------------------------------------------------------

// The path of a rectangle with round corners: all of an ellipse when they are half its size.
static std::string RoundedPath(const Rect& box, Vec2 corner) {
    if (box.Width <= 0 || box.Height <= 0) return "";
    // Corners can take at most half of each side, so the straight parts never have a negative
    // length.
    corner = {std::clamp(corner.X, 0.f, box.Width / 2), std::clamp(corner.Y, 0.f, box.Height / 2)};
    Vec2 straight = box.Size() - corner * 2;
    std::ostringstream path;
    // One side and the corner after it, going clockwise on the screen. A circle of radius 5 around
    // the origin has no straight parts: it starts with "M0 -5a5 5 0 0 1 5 5" and goes on with
    // three more arcs.
    auto sideAndCorner = [&](Vec2 side, Vec2 turn) {
        if (side != Vec2()) path << 'l' << side.X << ' ' << side.Y;
        if (corner == Vec2()) return;
        path << 'a' << corner.X << ' ' << corner.Y << " 0 0 1 " << turn.X * corner.X << ' ' << turn.Y * corner.Y;
    };
    path << 'M' << box.X + corner.X << ' ' << box.Y;
    sideAndCorner({straight.X, 0}, {1, 1});
    sideAndCorner({0, straight.Y}, {-1, 1});
    sideAndCorner({-straight.X, 0}, {-1, -1});
    sideAndCorner({0, -straight.Y}, {1, -1});
    return path.str() + 'z';
}

static std::string PathOf(pugi::xml_node element) {
    std::string_view kind = element.name();
    // The blank at the end keeps neighbouring values apart. A missing coordinate reads as 0, while
    // a missing "d" or "points" becomes a lone 0 that yields no contour.
    auto text = [&](const char* name) { return std::string(element.attribute(name).as_string("0")) + ' '; };
    auto number = [&](const char* name, float otherwise = 0) { return NumberOf(element, name, otherwise); };
    if (kind == "path") return text("d");
    if (kind == "polyline") return 'M' + text("points");
    if (kind == "polygon") return 'M' + text("points") + 'z';
    if (kind == "line") return 'M' + text("x1") + text("y1") + text("x2") + text("y2");
    // Each radius falls back on the other and then on "r", so a circle gets both from "r" and a
    // rectangle with only "rx" has even corners.
    Vec2 radius{number("rx", number("ry", number("r"))), number("ry", number("rx", number("r")))};
    if (kind == "rect") return RoundedPath({number("x"), number("y"), number("width"), number("height")}, radius);
    if (kind != "circle" && kind != "ellipse") return "";
    return RoundedPath({number("cx") - radius.X, number("cy") - radius.Y, radius.X * 2, radius.Y * 2}, radius);
}

// False when the point comes to lie too far out to be meant.
static bool MovePoint(Vec2& point, const Affine& place) {
    constexpr float Farthest = 1e5f;
    point = place.Point(point).Flat();
    // Comparing this way round also turns away a coordinate that is not a number.
    return std::abs(point.X) <= Farthest && std::abs(point.Y) <= Farthest;
}

// Stops at the first point that fails and leaves the contour half moved, so the caller has to drop
// it whole.
static bool MoveContour(Contour& contour, const Affine& place) {
    auto moveSegment = [&](Segment& segment) {
        return MovePoint(segment.Control1, place) && MovePoint(segment.Control2, place) && MovePoint(segment.To, place);
    };
    return MovePoint(contour.From, place) && std::ranges::all_of(contour.Segments, moveSegment);
}

static Shape ShapeOf(pugi::xml_node element, const Inherited& state) {
    constexpr float WidestStroke = 1e4f;
    Shape shape = state.Pen;
    shape.Fill.A *= state.Opacity * state.FillOpacity;
    shape.Stroke.A *= state.Opacity * state.StrokeOpacity;
    const Affine& place = state.Place;
    // The root of the determinant is the mean scale: a transform that scales by 2 and by 8 makes
    // the stroke 4 times as wide.
    shape.StrokeWidth *= std::sqrt(std::abs(place.AxisX.X * place.AxisY.Y - place.AxisX.Y * place.AxisY.X));
    // Written with a negation so that a width that is not a number also becomes 0, which means no
    // stroke.
    if (!(shape.StrokeWidth <= WidestStroke)) shape.StrokeWidth = 0;
    for (Contour& contour : ParsePath(PathOf(element))) {
        if (MoveContour(contour, place)) shape.Contours.push_back(std::move(contour));
    }
    return shape;
}

static SceneNode ReadElement(pugi::xml_node element, const Inherited& outer, int depth) {
    constexpr int Deepest = 64;
    SceneNode node;
    // An empty node here cuts off everything below the element too, and the depth limit keeps the
    // recursion bounded.
    if (depth > Deepest || PropertyOf(element, "display") == "none") return node;
    Inherited state = Inherit(outer, element);
    std::string_view kind = element.name();
    // Only these kinds are entered, so shapes inside others, such as "defs", are not drawn where
    // they stand.
    if (kind == "svg" || kind == "g" || kind == "a") {
        for (pugi::xml_node child : element.children()) node.Children.push_back(ReadElement(child, state, depth + 1));
    } else if (Shape shape = ShapeOf(element, state); !shape.Contours.empty()) {
        node.Shapes.push_back(std::move(shape));
    }
    return node;
}

SceneNode ParseSvg(std::string_view text) {
    pugi::xml_document document;
    document.load_buffer(text.data(), text.size());  // keeps what comes before a fault
    // Without an "svg" element the handle is null, its name is empty, and the result is a node
    // with nothing in it.
    return ReadElement(document.child("svg"), {}, 0);
}

}  // namespace Vector
