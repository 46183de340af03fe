/*
 * Tells new players from old ones and says whether adverts are off. Init runs as a start step and
 * copies the saved tag into UserTag, which IsNewUser reads; the advert answers are worked out anew
 * at each call.
 */
#include "player/progress/HotelPlayerModel.h"

#include "app/core/DebugUtil.h"
#include "app/core/StartStep.h"
#include "config/core/HotelConst.h"
#include "engine/scene/Node.h"
#include "net/remoteconfig/ChangeableConfig.h"
#include "player/progress/HotelMapModel.h"
#include "save/Save.h"

static const Registered<StartStep> NAMELESS{{"HotelPlayerModel", [] { HotelPlayerModel::Instance().Init(); }}};

void HotelPlayerModel::Init() {
    Saved<int>& tag = Save::Hotel().StorageUserTag.UserTag;
    // Judged just while the tag is Default, so a new player stays new however many levels follow.
    if (tag == int(::UserTag::Default)) {
        bool hasPlayed = HotelMapModel::Instance().GetLatestLevelId() > HotelConst::MinLevelId;
        tag = int(hasPlayed ? ::UserTag::OldUser : ::UserTag::NewUser);
    }
    UserTag = ::UserTag(int(tag));
}

static bool IsInNoAdsTrial() {
    auto& trials = Ferrunkit::Asset::ChangeableConfig::Instance();
    return trials.IsTargetPlayer() && trials.GetGroups() == "CloseAd_A";
}

bool HotelPlayerModel::ForbidAD() const {
    auto& trials = Ferrunkit::Asset::ChangeableConfig::Instance();
    Ferrunkit::DebugUtil::Log("免广告AB分组:是否目标用户:{0},分组ID:{1}", trials.IsTargetPlayer(), trials.GetGroups());
    return IsInNoAdsTrial() && Save::Common().RevenueUSDCents != 0;
}
// Shown to trial players until they have paid something; from then on ForbidAD is true.
bool HotelPlayerModel::CheckShowForbidADTag() const { return IsInNoAdsTrial() && !ForbidAD(); }

void HotelPlayerModel::SetNoAdActive(const Node& parent, std::string_view path, bool mayShow) const {
    // A badge that is there is also switched off when the answer is no; a parent without one is
    // left alone.
    if (auto badge = parent.Find(path)) badge->SetActive(mayShow && CheckShowForbidADTag());
}
