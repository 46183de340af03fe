/*
 * Runs the content check on the tables and fails with the faults it lists.
 */
#include "TestEngine.h"
#include "config/ContentCheck.h"

TEST_CASE("the tables shipped with the game have no faults") {
    TestEngine engine;
    std::string faults;
    for (const std::string& fault : ContentCheck::Instance().Run()) faults += fault + "\n";
    CHECK(faults == "");
}
