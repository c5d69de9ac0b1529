#pragma once

#include <cstdint>

#include "audio/SFXUtils.h"
#include "cards/chests/ChestOpener.h"
#include "engine/base/Event.h"
#include "engine/scene/Component.h"
#include "engine/tween/Tween.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"

namespace Engine {
class FigureGraphic;
}

namespace Qarn {

// Component of screens/Shop/ChestOpening, which opens chests and shows what was in them. The player has the rewards
// before anything is shown, so the screen can be left at any time.
class NewestChestLock final : public Engine::Component {
public:
    static constexpr std::int32_t MAXIMUM_CHESTS_TO_UNLOCK_PER_OPEN = 10;

    // Raised with the kind of chests that were opened, or UNDEFINED if none were.
    Engine::Event<ChestId> Closed;

    // Shows the chest, and opens it if it is the only one of its kind. Otherwise the player says how many.
    void Enter(ChestId id);
    // Shows what the player has chosen from a chest.
    void DisplayReward(ChestId id, const ChestOpener::Loot& loot);
    // Does nothing while a chest opens.
    void Close();

    void OnCreate() override;
    void OnDisable() override;

private:
    void Prepare(ChestId id);
    void Open(std::int32_t count);
    void SetLoot(const ChestOpener::Loot& loot);
    // How precious the best reward is.
    int LastStep() const;
    void ShowOpenChest();
    void PlayOpening();
    void ShowLight(int step);
    void SetLightColor(int step) const;
    void ShowLoot();
    void PlayCardSFX();
    void Boom();
    void Spin(float part);
    Engine::Routine RevealMultipleItems();
    void ShowExchanged(SFX sound);
    void ShowName();
    void Finish();
    void HandleFullScreenButtonClicked();
    void SetXChestsButton();
    bool IsSingle() const { return loot_.size() == 1; }
    Engine::FigureGraphic& Chest() const;

    ChestId chestIdToOpen_ = ChestId::UNDEFINED;
    std::vector<GainedLootItemConfig> loot_;  // what is shown, new cards last
    RewardItemList exchanged_;
    Engine::Sequence opening_;
    bool hasOpened_ = false, isBusy_ = false, fastForward_ = false, canChooseMore_ = true;
};

}  // namespace Qarn
