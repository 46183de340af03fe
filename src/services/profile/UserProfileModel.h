#pragma once
#include <optional>
#include <string>

#include "app/core/Manager.h"
#include "engine/draw/Sprite.h"
#include "services/profile/ProfileLook.h"
#include "ui/tasks/TaskEntity.h"

class Image;

// The player as others see them: a nickname, a portrait and a frame, and those that are there to choose from. It also
// lends looks to made-up rivals. To show a head, see PlayerHead.
class UserProfileModel : public Manager<UserProfileModel>, public TaskSystem::ITask {
public:
    static constexpr const char* TypeName = "UserProfileModel";
    static constexpr int NotSupportPortraitItemID = 6001, NotSupportFrameItemID = 6002;  // stand in for unknown ids
    static constexpr const char* DefaultNamePrefix = "Boss#";
    static constexpr const char *PortraitUnlockCheck = "PortraitUnlockCheck",
                                *HeadFrameUnlockCheck = "HeadFrameUnlockCheck";
    using enum LookKind;

    bool ChecksAtHome = true;  // false: what has been earned stays locked, and no chest tells of it

    void Init();
    void Dispose() { _behaviour.StopListenBehaviour(); }
    UserBehaviourModel& BehaviourModel() { return _behaviour; }
    std::vector<TaskSystem::TaskEntity> FillTasks() override;

    std::string GetNickName() const;
    void SetNickName(const std::string& nickName);  // any but an empty one
    bool IsProfileUnlocked() const;
    bool TryUnlockPortraitModel();  // true: it has been unlocked now

    // --- Portraits and frames alike ---------------------------------------------------------------------------------
    bool IsUnlocked(LookKind kind, int id) const;
    int UnlockedCount(LookKind kind) const;
    void Unlock(LookKind kind, int id, bool withUnlockBi);
    bool UnlockEarned(LookKind kind);  // true: there were some, and a chest shows them
    int Current(LookKind kind) const;  // 0: none
    void Choose(LookKind kind, int id);
    static SpritePtr GetSprite(LookKind kind, int id, Image* image = nullptr);  // an image that is given shows it

    bool IsPortraitUnlocked(int portraitId) const { return IsUnlocked(Portrait, portraitId); }
    bool IsFrameUnlocked(int frameId) const { return IsUnlocked(Frame, frameId); }
    void UnlockPortrait(int portraitId, bool withUnlockBi) { Unlock(Portrait, portraitId, withUnlockBi); }
    void UnlockFrame(int frameId, bool withUnlockBi) { Unlock(Frame, frameId, withUnlockBi); }
    int GetCurPortraitId() const { return Current(Portrait); }
    int GetCurFrameId() const { return Current(Frame); }
    void SetCurPortrait(int portraitId) { Choose(Portrait, portraitId); }
    void SetCurFrame(int frameId) { Choose(Frame, frameId); }
    static SpritePtr GetPortraitSprite(int id, Image* image = nullptr) { return GetSprite(Portrait, id, image); }
    static SpritePtr GetFrameSprite(int id, Image* image = nullptr) { return GetSprite(Frame, id, image); }
    SpritePtr GetCurPortraitSprite(Image* image = nullptr) const { return GetPortraitSprite(Current(Portrait), image); }
    SpritePtr GetCurFrameSprite(Image* image = nullptr) const { return GetFrameSprite(Current(Frame), image); }
    static void CreatHeadPortrait(Node& root, int headId, int frameId);

    // --- Rivals: 0 when the table is empty --------------------------------------------------------------------------
    static int RandomPortraitId();
    static int GetRandomFrameId(std::optional<int> seed = {});
    static int GetFakePortraitFrameId(int baseSeed, bool isCoverNewest);  // the same for the same seed

    // --- Cheats -----------------------------------------------------------------------------------------------------
    void DebugUnlockPortraitModel() { OpenProfile(); }
    void DebugResetPortaintData() { Reset(Portrait); }
    void DebugResetFrameData() { Reset(Frame); }

private:
    void OpenProfile();
    void GrantDefaults(LookKind kind);
    void Reset(LookKind kind);

    UserBehaviourModel _behaviour;
};
