/*
 * Marks each card among the rewards as new or duplicate, tilts it a little at random, and plays a
 * single sound for the whole loot on opening.
 */
#include "ui/rewards/GainedLootPopup.h"

#include "audio/AudioManager.h"
#include "engine/base/Chance.h"
#include "engine/base/Vectors.h"
#include "shell/Game.h"
#include "ui/cards/CardView.h"
#include "ui/cards/RewardCardView.h"

namespace Qarn {

ENGINE_COMPONENT(GainedLootPopup);

void GainedLootPopup::Init(const std::vector<GainedLootItemConfig>& loot) {
    constexpr float LargestTilt = 10;  // degrees
    for (const auto& [reward, isNew, isEquipped] : loot) {
        RewardCardView* card = AddReward(reward);
        // Without a card view there is nothing to mark or tilt.
        if (!card) continue;
        isNew ? card->SetNewCardBadge() : card->SetDuplicateBadge();
        // A duplicate never gets this text, even if its flag is set.
        if (isNew && isEquipped) card->SetEquippedText();
        card->GetCardView().Object().SetLocalRotation(
            Engine::RotationFromDegrees(Engine::Chance::Range(-LargestTilt, LargestTilt)));
    }
}

void GainedLootPopup::Open() {
    Audio().PlaySfx(SFX::NEW_CARD_COMMON);
    RewardsPopup::Open();
}

}  // namespace Qarn
