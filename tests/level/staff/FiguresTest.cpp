/*
 * Holds every character template against the names that a level looks up on it. A table pairs a
 * path prefix with a list of nodes and a list of animations; the loop makes a figure from each
 * .xml path under the prefix and asks it for every name. CHECK lets the loop go on after a miss,
 * so one run reports all the gaps.
 */
#include "TestGame.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "engine/data/Text.h"
#include "engine/motion/Figure.h"

TEST_CASE("every character has the nodes and animations that a level asks of it") {
    const std::string waiters =
        "idle run onehand onehand_run twohand twohand_run work catcher doubt doubt1 doubt2 "
        "bravo failure";
    std::string flying;
    // Gives " fly_idle fly_run ..." with a leading space, so the result can be put straight behind
    // the waiters' list in the table.
    for (auto& name : ReadWords(waiters)) flying += " fly_" + name;
    const std::string guestNodes = "Food Hat Hot_Spring NeedsIndicator Root/VIP Kite PetDogRoot PetCatRoot/Car_up";
    const std::string guests =
        "idle upset1 upset2 fear idle_without_bag idle_cat idle_dog walk walk_angry walk_fear walk_without_bag "
        "walk_hot walk_cat walk_dog walk_singleboard walk_doubleboard agravity hot_spring hot_spring_happy sit "
        "sit_happy sit_signal sitdown standup b_sit b_sitdown b_standup japan_sit japan_sitdown japan_standup happy "
        "angry talk signal eat ride signal_without_bag happy_without_bag";
    const struct {
        std::string Path, Nodes, Animations;
    } kinds[] = {
        {"Character/Waiter", "Think/Image Accelerate_TX RightHand LeftHand SyncHand", waiters + flying + " agravity"},
        {"Character/Receptionist", "Think/Image Accelerate_TX Kettle/KettleImage Kettle/Water",
         "idle1 run work talk photo doubt bravo1 failure agravity"},
        {"Character/Musician", "EffectRoot", "idle run work"},
        {"Character/man_", guestNodes, guests},
        {"Character/woman_", guestNodes, guests},
    };
    TestGame game;
    for (auto& kind : kinds) {
        int found = 0;
        for (auto& path : Content::Instance().PathsOf(".xml")) {
            // A prefix like Character/man_ takes in a whole family of figures; a new one is tested
            // as soon as its template exists.
            if (!LowerCase(path).starts_with(LowerCase(kind.Path))) continue;
            ++found;
            auto body = Content::Instance().FindTemplate(path)->Make();
            for (auto& node : ReadWords(kind.Nodes)) CHECK_MESSAGE(body->Find(node), path, " lacks ", node);
            for (auto& name : ReadWords(kind.Animations)) {
                CHECK_MESSAGE(body->Get<FigureGraphic>("Root")->Has(name), path, " can't ", name);
            }
        }
        // A prefix that matches no path would otherwise run no checks and pass.
        CHECK_MESSAGE(found > 0, kind.Path);
    }
}
