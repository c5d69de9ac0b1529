#pragma once

#include <cstddef>
#include <cstdint>
#include <string>
#include <vector>

#include "clans/ClanQuests.h"
#include "engine/templates/Template.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

// Says what a task asks for, and who has done most for it.
class ClanQuestsTaskDetailsPopup final : public CustomClosablePopup {
public:
    struct Contributor {
        std::string username;
        std::int64_t value = 0;
        bool isSelf = false;

        friend bool operator==(const Contributor&, const Contributor&) = default;
    };
    static constexpr std::size_t MAX_CONTRIBUTORS = 5;

    // The first ones who have done something, the best first. If the player comes later, "-" and their own line follow.
    static std::vector<Contributor> ListContributors(const ClanQuests& quests, std::size_t row, std::size_t slot);

    // Without quests, it only says what there is to do.
    void Init(const ClanQuestsSetupSlot& slot, const ClanQuests* quests, std::size_t row, std::size_t index);

    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Template contributorPrefab_;
};

ClanQuestsTaskDetailsPopup& OpenClanQuestsTaskDetailsPopup(const ClanQuestsSetupSlot& slot,
                                                           const ClanQuests* quests = nullptr, std::size_t row = 0,
                                                           std::size_t index = 0);

}  // namespace Qarn
