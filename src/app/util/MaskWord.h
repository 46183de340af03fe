#pragma once
#include <string>
#include <vector>

namespace Ferrunkit {

// Words that players may not use in their names. They are found anywhere in a text, in whatever case.
class MaskWord {
public:
    static void SetWords(const std::vector<std::string>& words);  // beside those that are set already
    static bool Check(std::string_view text);                     // true: it has none of them
    static std::string Format(std::string_view text, char mask = '*');
};

}  // namespace Ferrunkit
