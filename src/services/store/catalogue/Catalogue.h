#pragma once
#include "engine/core/Singleton.h"

namespace Store {

// What the shop has on offer.
class Model : public Singleton<Model> {
public:
    void RequestActivityInfosFromServer();  // its sales
    bool HasDiscount() const;
    bool CanClaimFree() const;
};

}  // namespace Store
