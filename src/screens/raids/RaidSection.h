#pragma once

#include <cstdint>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "map/RaidIds.h"
#include "ui/kit/MenuSection.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

namespace GameConfigs {
struct LibRaid;
}

// A page of the raid screen: the grades of the raid that runs now, or of the next one.
class RaidSection final : public MenuSection {
public:
    // Null while the server's time is unknown.
    const GameConfigs::LibRaid* Raid() const;
    // The player looks at the page, and it shows another raid now.
    Engine::Event<> RaidChanged;

    // The page is marked until the player has seen it.
    int CountBadge() const override;
    void Refresh() override;
    void RecycleItems() override;

    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    // What the items show. They are made anew when it changes.
    struct Shown {
        const GameConfigs::LibRaid* raid = nullptr;
        std::int32_t generation = 0;
        bool isOpen = false;
        std::int32_t resetCost = 0;       // falls at midnight, when players get new resets
        std::int32_t claimedRewards = 0;  // they are handed over on this screen, too
        bool operator==(const Shown&) const = default;
    };

    void RefreshLater();
    void RedrawMenu();
    void PopulateItems();
    void DrawTime() const;
    // Tells the player if the raid that they see has ended or hasn't begun.
    bool CheckOpen() const;
    void HandleStartRaidGrade(RaidGradeKey key);
    std::optional<Purchase> OfferReset(RaidGradeKey key);

    RaidTier tier_ = RaidTier::Generic;
    Shown shown_;
};

}  // namespace Qarn
