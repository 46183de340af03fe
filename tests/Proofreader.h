#pragma once
#include <functional>
#include <string>
#include <vector>

class Node;
struct TestEngine;

// With HOTEL_PROOFS=folder, each window that a test opens is photographed there once: in English and German, at 4:3,
// 16:9 and 21:9. Beside its pictures, a text tells what looks wrong in them. It lets the game run on until the window
// is at rest, so a test that counts on the time may fail meanwhile.
namespace Proofreader {

std::function<void()> AfterFramesOf(TestEngine& engine);  // none when nobody has asked for proofs
std::vector<std::string> FaultsOf(const Node& window);    // as it stands now, a line each

}  // namespace Proofreader
