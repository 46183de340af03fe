#include "ui/texts/LinkImageText.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <optional>

#include "app/platform/PlatformBridge.h"
#include "app/util/TextUtils.h"
#include "engine/data/Text.h"
#include "engine/data/Utf.h"
#include "engine/ui/Canvas.h"

namespace {

using Units = std::u16string_view;

struct Link {
    Units Address, Words;
    size_t Length = 0;  // of all that stood for it
};

size_t SkipWord(Units text, size_t at, Units others) {
    while (at < text.size() && (IsLetterOrDigit(text[at]) || others.find(text[at]) != Units::npos)) ++at;
    return at;
}

// A scheme, a host of two names or more, and perhaps a path.
std::optional<Link> ReadBareAddress(Units text) {
    if (!text.starts_with(u"http://") && !text.starts_with(u"https://")) return std::nullopt;
    size_t end = text.find(u'/') + 1;
    int names = 0;
    do {
        size_t nameEnd = SkipWord(text, end + 1, u"_-");
        if (nameEnd == end + 1) break;
        end = nameEnd;
        ++names;
    } while (text.substr(end).starts_with(u'.'));
    if (names < 2) return std::nullopt;
    if (text.substr(end).starts_with(u'/')) end = SkipWord(text, end, u"_-./?%&=");
    return Link{text.substr(0, end), text.substr(0, end), end};
}

std::optional<Link> ReadAnchor(Units text) {
    constexpr Units Opening = u"<a href=", Closing = u"</a>";
    if (!text.starts_with(Opening)) return std::nullopt;
    size_t tagEnd = text.find(u'>'), close = text.find(Closing, tagEnd);
    if (close == Units::npos) return std::nullopt;
    Units address = text.substr(Opening.size(), tagEnd - Opening.size());
    bool isQuoted = address.size() > 1 && address.front() == u'"' && address.back() == u'"';
    if (isQuoted) address = address.substr(1, address.size() - 2);
    return Link{address, text.substr(tagEnd + 1, close - tagEnd - 1), close + Closing.size()};
}

// A size could be any: an unseen character makes plain text of its tag.
std::string WithoutSizes(Units text) {
    std::string safe = ToUtf8(text);
    for (size_t at = 0; (at = safe.find("<size", at)) != safe.npos;) safe.insert(++at, "\u200b");
    return safe;
}

std::string Coloured(const std::string& words, unsigned rgb) {
    char tag[24];
    std::snprintf(tag, sizeof tag, "<color=#%06x>", rgb);
    return tag + words + "</color>";
}

constexpr unsigned LinkColour = 0x1f74d0;
constexpr unsigned LinkMark = 0x010000;  // the red of a colour whose green and blue are a link's number

std::optional<size_t> LinkNumber(const TextBlock::Glyph& glyph) {
    auto byte = [](float part) { return unsigned(std::lround(part * 255)); };
    if (!glyph.OwnColor || byte(glyph.Tint.R) << 16 != LinkMark) return std::nullopt;
    return byte(glyph.Tint.G) << 8 | byte(glyph.Tint.B);
}

}  // namespace

std::string LinkImageText::Shortened(std::string_view text) {
    constexpr size_t Longest = 6000;  // in 16-bit units
    std::u16string units = ToUtf16(text);
    return units.size() <= Longest ? ToUtf8(units) : ToUtf8(units.substr(0, Longest)) + "…";
}

void LinkImageText::SetText(std::string_view text, Links links) {
    const std::u16string all = ToUtf16(Shortened(text));
    std::string shown;
    _addresses.clear();
    _numbered.clear();
    auto addPlain = [&](Units plain) {
        shown += WithoutSizes(plain);
        _numbered += WithoutSizes(plain);
    };
    Units rest = all;
    for (size_t at = 0; at < rest.size();) {
        std::optional<Link> link = ReadAnchor(rest.substr(at));
        if (!link && links == Links::AlsoBareAddresses) link = ReadBareAddress(rest.substr(at));
        if (!link) {
            ++at;
            continue;
        }
        addPlain(rest.substr(0, at));
        if (std::string address = ToUtf8(link->Address); Ferrunkit::Utils::IsWebAddress(address)) {
            shown += Coloured(WithoutSizes(link->Words), LinkColour);
            _numbered += Coloured(WithoutSizes(link->Words), LinkMark | unsigned(_addresses.size()));
            _addresses.push_back(std::move(address));
        } else {
            addPlain(link->Words);
        }
        rest.remove_prefix(std::exchange(at, 0) + link->Length);
    }
    addPlain(rest);

    Label& label = *Host().Get<Label>();
    label.SetText(std::move(shown));
    label.TakesHits = !_addresses.empty();
}

std::string LinkImageText::AddressAt(Vec2 local) const {
    Rect area = Host().Area();
    Vec2 point(local.X - area.X, area.Top() - local.Y);
    const TextBlock block = Fonts::Set(_numbered, Host().Get<Label>()->Style(), area.Width);
    float size = block.Style.Size;
    auto distance = [&](const TextBlock::Glyph& glyph) {
        return (glyph.Pen + Vec2(0.3f, -0.35f) * size - point).Length();
    };
    auto nearest = std::ranges::min_element(block.Glyphs, {}, distance);
    if (nearest == block.Glyphs.end() || distance(*nearest) > size) return "";
    std::optional<size_t> number = LinkNumber(*nearest);
    return number && *number < _addresses.size() ? _addresses[*number] : "";
}

void LinkImageText::OnClick(PointerEvent& event) {
    std::string address = AddressAt(Host().GetAbove<Canvas>()->RootCanvas().ScreenToLocal(Host(), event.Position));
    if (!address.empty()) Ferrunkit::PlatformBridge::Instance().OpenPage(address);
}
