#pragma once

#include <optional>

#include "cards/rewards/RewardItem.h"
#include "engine/tween/Tween.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct Purchase;
namespace GameConfigs {
class LibRewardItemBranch;
struct LibScavengeLevel;
}  // namespace GameConfigs

// What lies at a place and what it can have for the player, who searches it here.
class ScavengeDetailPopup final : public CustomClosablePopup {
public:
    void Init(const GameConfigs::LibScavengeLevel& level);

    // The buttons of the popup
    void Scavenge();
    void TellVipLevel();

    // While the loot still falls out, this only ends the waiting.
    void Close() override;
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

protected:
    void HandlePopupClosed() override;

private:
    void SetLootRow(const Engine::SceneObject& row, const GameConfigs::LibRewardItemBranch& branch) const;
    void Draw() const;
    std::optional<Purchase> OfferReset();
    void ShowLoot(const RewardItemList& loot);

    const GameConfigs::LibScavengeLevel* level_ = nullptr;
    Engine::Tween falling_;  // of the loot
};

ScavengeDetailPopup& OpenScavengeDetailPopup(const GameConfigs::LibScavengeLevel& level);

}  // namespace Qarn
