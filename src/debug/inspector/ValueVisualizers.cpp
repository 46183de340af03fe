/*
 * Shows single values, most of them in fields that can be edited: numbers, texts, enumerations,
 * dates and spans. A visualizer copies the value out of its box, hands it to a field of the GUI
 * and passes the answer to ApplyValueIfNotEqual, whose result tells the caller about a change.
 * Input that cannot be read gives back the old value and so counts as no change.
 * RegisterValueVisualizers ties each visualizer to a type, a special case or a mark; they keep no
 * state of their own, so one instance serves many values.
 */
#include <algorithm>
#include <cstdio>
#include <ctime>

#include "debug/inspector/Inspector.h"
#include "debug/inspector/NumberText.h"
#include "debug/inspector/Visualizers.h"
#include "engine/data/Format.h"
#include "engine/data/Text.h"
#include "engine/scene/Clock.h"

namespace DataInspector {
namespace {

class PrimitiveVisualizer : public VisualizerBase {
    bool InspectSelf(Inspector& inspector, const std::string& name, Boxed& value) const override {
        // A null has no content, and As would throw on it.
        if (!value.IsNull()) {
            return EditAsOneOf<bool, char, int8_t, uint8_t, int16_t, uint16_t, int32_t, uint32_t, int64_t, uint64_t,
                               float, double>(inspector.Gui, name, value);
        }
        inspector.Gui.LabelField(name, "null");
        return false;
    }

    template <class... T>
    static bool EditAsOneOf(GUITools& gui, const std::string& name, Boxed& value) {
        // Tries the types in turn and stops at the first change. The comparison of types guards
        // As, which accepts only the exact type.
        return ((value.Type == &TypeOf<T>() && ApplyValueIfNotEqual(value, Edit(gui, name, value.As<T>()))) || ...);
    }

    // What is too large for a short number loses its high bits.
    template <class T>
    static T Edit(GUITools& gui, const std::string& name, T value) {
        if constexpr (std::is_same_v<T, bool>) {
            return gui.Toggle(name, value);
        } else if constexpr (std::is_same_v<T, char>) {
            // Only the first byte typed counts, so "ab" gives 'a'; an emptied field keeps the old
            // character.
            std::string text = gui.TextField(name, std::string(1, value));
            return text.empty() ? value : text[0];
        } else if constexpr (std::is_same_v<T, float>) {
            return gui.FloatField(name, value);
        } else if constexpr (std::is_same_v<T, double>) {
            return gui.DoubleField(name, value);
        } else if constexpr (sizeof(T) == 8) {
            // Edited as text, which has room for the whole range of uint64_t too. What is no
            // number leaves the value alone.
            return ToNumber<T>(gui.TextField(name, NumberText(value))).value_or(value);
        } else if constexpr (std::is_same_v<T, uint32_t>) {
            // The upper half of the range, such as 4'000'000'000, does not fit an int.
            return T(gui.LongField(name, value));
        } else {
            // For example, 300 entered for a uint8_t becomes 44.
            return T(gui.IntField(name, value));
        }
    }
};

class StringVisualizer : public VisualizerBase {
    bool HasCustomCreator() const override { return true; }
    // The new text keeps the type that was asked for, so one that may be null remains so.
    Boxed CustomCreateInstance(const TypeInfo& type) const override { return {&type, std::string()}; }

    bool InspectSelf(Inspector& inspector, const std::string& name, Boxed& value) const override {
        if (!value.IsNull()) return ApplyValueIfNotEqual(value, inspector.Gui.TextField(name, value.As<std::string>()));
        inspector.Gui.LabelField(name, "null");
        return false;
    }
};

// Only shows the name.
class EnumVisualizer : public VisualizerBase {
    bool InspectSelf(Inspector& inspector, const std::string& name, Boxed& value) const override {
        if (value.IsNull()) return false;
        const auto& names = value.Type->EnumNames;
        int64_t number = value.As<int64_t>();
        // A negative number becomes huge as size_t, so one comparison catches both ends. With
        // three names, 1 shows the second, while 5 and -1 show as numbers.
        inspector.Gui.LabelField(name, size_t(number) < names.size() ? names[size_t(number)] : NumberText(number));
        return false;
    }
};

// --- Times ----------------------------------------------------------------------------------------------------------

constexpr int64_t Second = DateTime::TicksPerSecond, Minute = 60 * Second, Hour = 60 * Minute, Day = 24 * Hour;

// The main line edits a date to the second, the child "Ticks" to the tick. Both end in SetTicks,
// which keeps the kind and the range.
class DateTimeVisualizer : public VisualizerBase {
    // In the order of DateTime::Kinds, whose values are the indices.
    static constexpr const char* KindNames[] = {"Unspecified", "Utc", "Local"};

    bool HasChildren() const override { return true; }

    std::string GetLabelPostfix(const Boxed& value) const override {
        return std::string(" ") + KindNames[value.As<DateTime>().Kind];
    }

    bool InspectSelf(Inspector& inspector, const std::string& name, Boxed& value) const override {
        DateTime date = value.As<DateTime>();
        // A millisecond has 10'000 ticks, and the formatter counts milliseconds from 1970.
        std::string shown = FormatDate({(date.Ticks - DateTime::CTIME_BEGIN) / (Second / 1000)}, "yyyy-MM-dd HH:mm:ss");
        std::string edited = inspector.Gui.Widgets.Edit(name, shown);
        // The texts are compared, not the ticks: the text has no fractions of a second, and
        // reading it back unedited would cut them off.
        return edited != shown && SetTicks(value, ParseDateTime(edited).value_or(date.Ticks));
    }

    bool InspectChildren(Inspector& inspector, const std::string&, Boxed& value) const override {
        DateTime date = value.As<DateTime>();
        inspector.Gui.LabelField("Unix Time Stamp", ToUnixTimestampString(date));
        int64_t ticks = inspector.Gui.LongField("Ticks", date.Ticks);
        inspector.Gui.LabelField("Kind", KindNames[date.Kind]);
        return SetTicks(value, ticks);
    }

    static bool SetTicks(Boxed& value, int64_t ticks) {
        // Out of range, the old date stays and no change is reported.
        if (ticks < 0 || ticks > DateTime::LastTick) return false;
        return ApplyValueIfNotEqual(value, DateTime{ticks, value.As<DateTime>().Kind});
    }

    static std::optional<int64_t> ParseDateTime(const std::string& text) {
        std::tm parts{};
        const char* end = strptime(text.c_str(), "%Y-%m-%d %H:%M:%S", &parts);
        // The text must match up to its very end, so "2024-05-01 10:00:00x" is refused.
        if (!end || *end) return std::nullopt;
        // timegm applies no time zone, just as the display applies none. "1970-01-01 00:00:01"
        // becomes CTIME_BEGIN plus 10'000'000 ticks.
        return timegm(&parts) * Second + DateTime::CTIME_BEGIN;
    }

    static std::string ToUnixTimestampString(DateTime date) {
        // Any date not marked Utc counts as local, an Unspecified one too. At 120 zone minutes,
        // two hours are taken off.
        int64_t zone = date.Kind == DateTime::Utc ? 0 : Clock::Instance().ZoneMinutes() * Minute;
        int64_t since1970 = date.Ticks - zone - DateTime::CTIME_BEGIN;
        if (since1970 < 0) return "[Bad date: Under 1970 UTC]";
        // Later dates all show the largest unsigned number of 32 bits.
        return NumberText(std::min<int64_t>(since1970 / Second, UINT32_MAX));
    }
};

// As [-][days.]hh:mm:ss[.fffffff]
class TimeSpanVisualizer : public VisualizerBase {
    bool InspectSelf(Inspector& inspector, const std::string& name, Boxed& value) const override {
        TimeSpan span = value.As<TimeSpan>();
        return ApplyValueIfNotEqual(value, ParseTimeSpan(inspector.Gui.TextField(name, Write(span))).value_or(span));
    }

    static std::string Write(TimeSpan span) {
        int64_t ticks = std::abs(span.Ticks);
        std::string text = span.Ticks < 0 ? "-" : "";
        if (ticks >= Day) text += Format("{0}.", ticks / Day);
        // 93'784 seconds come out as 1.02:03:04, with the day written by the line above.
        text += Format("{0:D2}:{1:D2}:{2:D2}", ticks % Day / Hour, ticks % Hour / Minute, ticks % Minute / Second);
        // A tick is the seventh decimal of a second, so half a second is written .5000000 and
        // nothing is lost when it is read back.
        if (ticks % Second != 0) text += Format(".{0:D7}", ticks % Second);
        return text;
    }

    static std::optional<TimeSpan> ParseTimeSpan(std::string text) {
        // The sign is kept apart because it applies to the whole span; in -00:00:01 the leading
        // number is zero and could not carry it.
        bool isNegative = text.starts_with('-');
        if (isNegative) text.erase(0, 1);
        // A dot before the first colon ends the days. Without one, zero days are put in front:
        // "01:02:03.5" becomes "0.01:02:03.5", and one format fits both.
        if (text.find('.') > text.find(':')) text.insert(0, "0.");
        unsigned days = 0, hours = 0, minutes = 0, seconds = 0;
        char fraction[8] = "";
        int read = 0;
        // The first %n notes the end of the seconds, the second the end of a fraction if there is
        // one. If reading stops earlier, read stays 0.
        std::sscanf(text.c_str(), "%7u.%2u:%2u:%2u%n.%7[0-9]%n", &days, &hours, &minutes, &seconds, &read, fraction,
                    &read);
        // Anything left over makes the lengths differ. The limit on days also keeps the sum below
        // within an int64_t.
        if (size_t(read) != text.size() || days > 9'999'999 || hours > 23 || minutes > 59 || seconds > 59)
            return std::nullopt;
        // Filled up to seven digits, "5" becomes 5000000 ticks, half a second; no fraction gives
        // zero.
        int64_t rest = *ToNumber<int64_t>((fraction + std::string(7, '0')).substr(0, 7));
        int64_t ticks = days * Day + hours * Hour + minutes * Minute + seconds * Second + rest;
        return TimeSpan{isNegative ? -ticks : ticks};
    }
};

// Seconds since 1970, in an int.
class UnixTimeStampVisualizer : public VisualizerBase {
    bool HasChildren() const override { return true; }

    std::string GetLabelPostfix(const Boxed&) const override {
        // tzname holds the zone's names only after tzset has run.
        tzset();
        return Format(" [{0}]", tzname[0]);
    }

    bool InspectSelf(Inspector& inspector, const std::string&, Boxed& value) const override {
        // The 60LL makes the whole sum 64 bits wide; in an int, the milliseconds would overflow.
        Date local{(value.As<int>() + Clock::Instance().ZoneMinutes() * 60LL) * 1000};
        inspector.Gui.Widgets.Label(FormatDate(local, "MM/dd/yyyy HH:mm:ss"), 0);
        return false;
    }

    bool InspectChildren(Inspector& inspector, const std::string&, Boxed& value) const override {
        // Edits the stored seconds themselves, without the zone shift of the line above it on
        // screen.
        return ApplyValueIfNotEqual(value, inspector.Gui.IntField("Unix Time Stamp", value.As<int>()));
    }
};

}  // namespace

void RegisterValueVisualizers(Inspector& inspector) {
    using enum Inspector::SpecialVisualizer;
    inspector.SetSpecialVisualizer(PrimitiveAndNull, std::make_shared<PrimitiveVisualizer>());
    inspector.SetSpecialVisualizer(Enum, std::make_shared<EnumVisualizer>());
    inspector.SetVisualizer(Types::String, std::make_shared<StringVisualizer>());
    inspector.SetVisualizer(Types::DateTime, std::make_shared<DateTimeVisualizer>());
    inspector.SetVisualizer(Types::TimeSpan, std::make_shared<TimeSpanVisualizer>());
    // Chosen by the mark on a field, not by type. The field must be an int, since the visualizer
    // reads exactly that.
    inspector.SetVisualizer(UnixTimestampAttribute, std::make_shared<UnixTimeStampVisualizer>());
}

}  // namespace DataInspector
