#pragma once
#include <set>
#include <string>

// The windows that the monkey is to meet.
namespace WindowList {

std::string NameOf(const std::string& path);  // under which a window's template is listed
std::set<std::string> All();
std::set<std::string> InReach();  // all but those for which a table gives a reason

}  // namespace WindowList
