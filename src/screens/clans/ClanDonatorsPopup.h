#pragma once

#include "engine/templates/Template.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

class ClanPlayerDonation;

// Shows who has given the clan most this week, and the player's own place.
class ClanDonatorsPopup final : public CustomClosablePopup {
public:
    static constexpr std::size_t MAX_SHOW_PLAYER_AMOUNT = 5;

    void Init();

    void Fields(Engine::FieldReader& f) override;

private:
    void UpdateDonations();
    void DrawDonator(const ClanPlayerDonation& donation);

    Engine::Template donatorPrefab_;
};

ClanDonatorsPopup& OpenClanDonatorsPopup();

}  // namespace Qarn
