#pragma once
#include "events/common/offers/Offers.h"

// The two guides of a pass with tasks. Each begins when its window has come up.
namespace Passes {

class TaskPass;

Activity::Guide NoticeGuide(TaskPass& pass);
Activity::Guide MainGuide(TaskPass& pass);

}  // namespace Passes
