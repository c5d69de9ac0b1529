#pragma once

#include <string>

#include "clans/ClanEnums.h"
#include "engine/base/Event.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct ClanManagePlayerConfig {
    ClanPlayerRank myRank = ClanPlayerRank::Undefined;
    std::string userName, userId;
    ClanPlayerRank userRank = ClanPlayerRank::Undefined;
};

// Promotes, demotes or removes a member, after another question. Who opens it sends the requests.
class ClanManagePlayerPopup final : public CustomClosablePopup {
public:
    Engine::Event<ClanPlayerRank> ChangeRank;  // with the new rank
    Engine::Event<> Kick;

    void Init(const ClanManagePlayerConfig& config);
};

ClanManagePlayerPopup& OpenClanManagePlayerPopup(const ClanManagePlayerConfig& config);

}  // namespace Qarn
