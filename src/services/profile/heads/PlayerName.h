#pragma once
#include <string>
#include <string_view>

class Label;

// Names are what strangers have typed: of any script and length, with markup, line ends or marks that turn the text
// round.
namespace PlayerName {

// One short line of what can be seen; a stand-in when nothing is left. Markup is still in it.
std::string Clean(std::string_view name);

bool IsSeen(std::string_view name);  // whether anything is left

// The clean name, markup as plain text. It shrinks as far as the label allows, and then ends in an ellipsis.
void Show(Label& label, std::string_view name);
void ShowLine(Label& label, std::string_view line);  // the same for a title, which may be longer, or empty

}  // namespace PlayerName
