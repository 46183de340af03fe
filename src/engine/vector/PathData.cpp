/*
 * Turns the text of a path into contours whose pieces are all cubic curves. The loop in Read takes
 * a command letter, ReadArguments fills _values for it and Follow draws from them; lines,
 * quadratic curves and arcs are all rewritten as cubic segments and go through Add. The pen, the
 * last control point and the kind of the last command carry over from one command to the next, so
 * commands must be followed strictly in order.
 */
#include <array>
#include <cctype>

#include "engine/vector/Scanner.h"
#include "engine/vector/VectorScene.h"

namespace Vector {
namespace {

// Follows the commands of a path.
class PathReader {
public:
    explicit PathReader(std::string_view data) : _text(data) {}

    std::vector<Contour> Read() {
        while (char next = _text.Peek()) {
            if (std::isalpha(static_cast<unsigned char>(next))) {
                _text.Take(next);
                _command = next;
            } else if (Kind() == 'M') {
                // Further pairs after a move are lines: "M0 0 10 0" moves to (0, 0) and then draws
                // to (10, 0).
                _command = IsRelative() ? 'l' : 'L';
            } else if (Kind() == 'Z') {
                // Z takes no arguments, so repeating it for a stray number would consume nothing
                // and loop for ever.
                break;
            }
            // A bad or missing argument ends the reading, but the contours gathered before it are
            // kept.
            if (!ReadArguments()) break;
            Follow();
        }
        // A move that nothing was drawn from leaves an empty contour. Dropping it here means that
        // each contour flattens to at least two points, which the strokes count on.
        std::erase_if(_contours, [](const Contour& contour) { return contour.Segments.empty(); });
        return std::move(_contours);
    }

private:
    char Kind() const { return char(std::toupper(_command)); }
    bool IsRelative() const { return Kind() != _command; }
    Vec2 Point(size_t first) const { return Vec2{_values[first], _values[first + 1]} + (IsRelative() ? _pen : Vec2()); }

    bool ReadArguments() {
        constexpr std::string_view Kinds = "ZHVMLTQSCA";
        constexpr size_t Counts[] = {0, 1, 1, 2, 2, 2, 4, 4, 6, 7};
        size_t kind = Kinds.find(Kind());
        // The first command must be a move, because drawing and closing use _contours.back().
        if (kind == Kinds.npos || (_contours.empty() && Kind() != 'M')) return false;
        for (size_t i = 0; i < Counts[kind]; ++i) {
            // Flags are one digit each and may touch what follows: in "0110 10" the flags are 0
            // and 1 and the end point is (10, 10).
            bool isFlag = Kind() == 'A' && (i == 3 || i == 4);
            std::optional<float> value = isFlag ? _text.Flag() : _text.Number();
            if (!value) return false;
            _values[i] = *value;
        }
        return true;
    }

    void Follow() {
        switch (Kind()) {
            case 'M': MoveTo(Point(0)); break;
            case 'L': LineTo(Point(0)); break;
            case 'H': LineTo({_values[0] + (IsRelative() ? _pen.X : 0), _pen.Y}); break;
            case 'V': LineTo({_pen.X, _values[0] + (IsRelative() ? _pen.Y : 0)}); break;
            case 'C': CubicTo(Point(0), Point(2), Point(4)); break;
            case 'S': CubicTo(MirroredAfter("CS"), Point(0), Point(2)); break;
            case 'Q': QuadraticTo(Point(0), Point(2)); break;
            case 'T': QuadraticTo(MirroredAfter("QT"), Point(0)); break;
            case 'A': ArcTo({_values[0], _values[1]}, _values[2], _values[3] != 0, _values[4] != 0, Point(5)); break;
            default: Close();
        }
        _kindBefore = Kind();
    }

    // The control point that goes on smoothly from a curve of these kinds.
    Vec2 MirroredAfter(std::string_view kinds) const {
        // With the pen at (10, 0) and the last control at (8, 3) this gives (12, -3). After any
        // other kind of command it is the pen itself.
        return kinds.find(_kindBefore) == kinds.npos ? _pen : _pen * 2 - _control;
    }

    void MoveTo(Vec2 to) { _contours.push_back({.From = _pen = to}); }
    void LineTo(Vec2 to) { Add({_pen, to, to, true}); }
    void CubicTo(Vec2 control1, Vec2 control2, Vec2 to) { Add({control1, _control = control2, to}); }
    void QuadraticTo(Vec2 control, Vec2 to) {
        _control = control;
        // The cubic form of the same curve: from (0, 0) by (3, 3) to (6, 0) the controls become
        // (2, 2) and (4, 2).
        Add({Lerp(_pen, control, 2.f / 3), Lerp(to, control, 2.f / 3), to});
    }

    void Add(const Segment& segment) {
        // Drawing that goes on after a Z starts a new contour where the closed one began, since
        // Close has brought the pen back there.
        if (_contours.back().IsClosed) MoveTo(_pen);
        _contours.back().Segments.push_back(segment);
        _pen = segment.To;
    }

    void Close() {
        if (_pen != _contours.back().From) LineTo(_contours.back().From);
        _contours.back().IsClosed = true;
    }

    // Worked out on the unit circle that the ellipse is made from: one curve for each quarter of a turn.
    void ArcTo(Vec2 radius, float degrees, bool isLarge, bool isClockwise, Vec2 to) {
        constexpr float Tiny = 1e-4f;
        radius = {std::abs(radius.X), std::abs(radius.Y)};
        if (radius.X < Tiny || radius.Y < Tiny) return LineTo(to);
        Vec2 middle = Lerp(_pen, to, 0.5f);
        // Centred on the middle of the chord, so on the unit circle the arc runs from start to
        // -start and half the chord is the length of start.
        Affine ellipse = Affine::Make(middle, Quat::Euler({0, 0, degrees}), {radius.X, radius.Y, 1});
        Vec2 start = ellipse.Inverse().Point(_pen).Flat();
        float halfChord = start.Length();
        if (!std::isfinite(halfChord) || halfChord < Tiny) return LineTo(to);
        if (halfChord > 1) {  // too small to reach: it grows
            // With radius 5 and ends 20 apart, half the chord is 2; both radii double to 10 and
            // the arc is half a turn.
            ellipse = ellipse * Affine::Make({}, {}, {halfChord, halfChord, 1});
            start = start / halfChord;
            halfChord = 1;
        }
        float side = isLarge == isClockwise ? -1.f : 1.f;
        Vec2 center = Vec2{start.Y, -start.X} * (side * std::sqrt(1 - halfChord * halfChord) / halfChord);
        float shortWay = 2 * std::asin(halfChord);
        float sweep = (isLarge ? 2 * Pi - shortWay : shortWay) * (isClockwise ? 1.f : -1.f);
        // Taking off Tiny keeps a quarter turn that rounding made slightly longer from being cut
        // in two.
        int pieces = std::max(1, int(std::ceil(std::abs(sweep) / (Pi / 2) - Tiny)));
        float step = sweep / float(pieces), handle = 4.f / 3 * std::tan(step / 4);
        auto pointAt = [&](float angle, float along) {
            Vec2 out{std::cos(angle), std::sin(angle)};
            return ellipse.Point(center + out + Vec2{-out.Y, out.X} * along).Flat();
        };
        float angle = std::atan2(start.Y - center.Y, start.X - center.X);
        for (int piece = 1; piece <= pieces; ++piece, angle += step) {
            // The last piece ends on the given point itself, so rounding does not move the pen.
            Add({pointAt(angle, handle), pointAt(angle + step, -handle),
                 piece == pieces ? to : pointAt(angle + step, 0)});
        }
    }

    Scanner _text;
    char _command = ' ', _kindBefore = ' ';
    std::array<float, 7> _values{};
    Vec2 _pen, _control;
    std::vector<Contour> _contours;
};

}  // namespace

std::vector<Contour> ParsePath(std::string_view data) { return PathReader(data).Read(); }

}  // namespace Vector
