#pragma once
#include "app/states/HierarchicalStateMachine.h"

namespace SpecialOffer {

class SpecialOfferBundleTypeItem;

// What a type of offer goes through, a state a frame. Each start of the game: Init, LoadStorage if chains were saved,
// and Login, which is a condition. Each condition: CheckCondition, CreateBundleChain unless it is frozen, and Idle.
namespace TypeStates {

inline constexpr const char* Init = "InitState";
inline constexpr const char* LoadStorage = "LoadStorageState";
inline constexpr const char* Login = "LoginState";
inline constexpr const char* CheckCondition = "CheckConditionState";
inline constexpr const char* CreateBundleChain = "CreateBundleChainState";
inline constexpr const char* Idle = "IdleState";

HierarchicalStateMachine::States Make(SpecialOfferBundleTypeItem& type, HierarchicalStateMachine& machine);

}  // namespace TypeStates
}  // namespace SpecialOffer
