#pragma once
#include <string_view>

#include "engine/core/Singleton.h"

class Node;

enum class UserTag { Default, OldUser, NewUser };

// What kind of player this is: new or old, and whether in the trial in which any purchase ends the adverts.
class HotelPlayerModel : public Singleton<HotelPlayerModel> {
public:
    void Init();  // decides the tag, once for a save
    ::UserTag UserTag = ::UserTag::Default;
    bool IsNewUser() const { return UserTag == ::UserTag::NewUser; }

    bool ForbidAD() const;              // no adverts between levels
    bool CheckShowForbidADTag() const;  // offers promise that
    void SetNoAdActive(const Node& parent, std::string_view path, bool mayShow = true) const;  // the badge that does
};
