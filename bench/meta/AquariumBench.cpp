#include "Bench.h"
#include "Drawing.h"
#include "meta/aquarium/TestAquarium.h"

// The first tank with as many fish as it holds, and all its decorations.
struct FullTank : TestAquarium {
    FullTank() : TestAquarium({.Prepare = &GrantOneOfEach}) {
        Enter();
        Aquarium().AddItem(Clown, LagoonCapacity);
        Run(8);
    }
};

static const bool NAMELESS = CompareDrawing<FullTank>("a whole frame of a full tank", 1.5);
