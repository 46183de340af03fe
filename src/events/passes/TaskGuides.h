#pragma once
#include "events/common/offers/Offers.h"

// The guide of a pass with tasks, which begins when its main window has come up.
namespace Passes {

class TaskPass;

Activity::Guide MainGuide(TaskPass& pass);

}  // namespace Passes
