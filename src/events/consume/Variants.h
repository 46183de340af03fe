#pragma once
#include "events/consume/Model.h"

namespace EventConsume::Currency {

// Its tasks are diamonds and coins.
struct Model : Activity::ModelBase<Model, EventConsume::Model> {
    static constexpr const char* TypeName = "EventConsume.Currency.Model";
    Model();
};

}  // namespace EventConsume::Currency

namespace EventConsume::Booster {

// Its tasks are boosters.
struct Model : Activity::ModelBase<Model, EventConsume::Model> {
    static constexpr const char* TypeName = "EventConsume.Booster.Model";
    Model();
};

}  // namespace EventConsume::Booster
