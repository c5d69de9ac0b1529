#pragma once

#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/RewardLook.h"

namespace Qarn {

// Shows something that the player owns, pays or gets: what it looks like, and what it is for.
class ItemViewDetailPopup final : public UI::TextMessagePopup {
public:
    void Init(const RewardItem& item, const RewardLook& look);
};

// A caller that has more to say can change the texts of the look.
ItemViewDetailPopup& OpenItemViewDetailPopup(const RewardItem& item, const RewardLook& look);

}  // namespace Qarn
