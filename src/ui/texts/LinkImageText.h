#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/ui/Pointer.h"

// Lets a label that is set from its top left show a text from outside, with links that open in the browser:
// <a href=https://example.org>words</a>. Only http and https are followed; of other markup, bold and colours count.
class LinkImageText : public Component, public TakesClick {
public:
    enum class Links { Marked, AlsoBareAddresses };

    void SetText(std::string_view text, Links links = Links::Marked);
    const std::vector<std::string>& Addresses() const { return _addresses; }  // of its links, in their order
    std::string AddressAt(Vec2 local) const;                                  // "" beside the links
    void OnClick(PointerEvent& event) override;

    static std::string Shortened(std::string_view text);  // to what a label can set without holding up the frame

private:
    std::vector<std::string> _addresses;
    std::string _numbered;  // the text with each link's number for its colour, which tells whose a glyph is
};
