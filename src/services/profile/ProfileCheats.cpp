/*
 * Adds a cheat tab that unlocks, resets and selects portraits and frames by calling
 * UserProfileModel.
 */
#include "services/profile/UserProfileModel.h"
#include "ui/cheats/Cheat.h"

// Replaces the refusal of a bad number with a message that speaks of the ID.
static int TypedId(const CheatInput& input) try { return input.Number(); } catch (const CheatRefused&) {
    throw CheatRefused("输入了错误的ID");
}

static std::vector<DebugCfg> GetUserProfileCfgs() {
    using enum CheatPanel;
    // This is the address of Instance, not the object, so the model is first fetched when a cheat
    // runs, not when the list is built.
    constexpr auto profile = &UserProfileModel::Instance;
    return {
        {"解锁用户信息功能", "Unlock the profile", [](auto&) { profile().DebugUnlockPortraitModel(); }, Closes},
        {"解锁指定ID的头像", "Unlock a portrait (1: id)", [](auto& in) { profile().UnlockPortrait(TypedId(in), true); },
         Closes},
        {"解锁指定ID的头像框", "Unlock a frame (1: id)", [](auto& in) { profile().UnlockFrame(TypedId(in), true); },
         Closes},
        {"重置头像数据", "Reset the portraits", [](auto&) { profile().DebugResetPortaintData(); }},
        {"重置头像框数据", "Reset the frames", [](auto&) { profile().DebugResetFrameData(); }},
        {"设置头像ID", "Set the portrait (1: id)", [](auto& in) { profile().SetCurPortrait(in.Number()); }},
        {"设置头像框ID", "Set the frame (1: id)", [](auto& in) { profile().SetCurFrame(in.Number()); }},
    };
}

static const Registered<CheatTab> NAMELESS{{59, "头像昵称", "Profile", &GetUserProfileCfgs}};
