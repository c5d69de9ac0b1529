#pragma once

#include <cstdint>
#include <vector>

#include "audio/SFXUtils.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "engine/templates/Template.h"
#include "engine/tween/Tween.h"
#include "ui/cards/CardView.h"

namespace Qarn {

// Component of ui/CardCell, a card of the collection, with a sign if the player can upgrade it now.
class UpgradableCardView final : public PoolableObject {
public:
    ENGINE_NESTED_ENUM(UpgradeOption, std::int32_t, LevelUp, RankUp, NoUpgrade)

    Engine::Event<UpgradableCardView&> Clicked;

    CardView& GetCardView() const { return *cardView_; }

    // Shows what the player can do with the card now.
    void DrawUpgradeIcon();
    void ShowUpgradeIcon(UpgradeOption option);
    void ShowMaxIcon(bool isMaxed);

    // Without its button, touches reach what is behind the card.
    void EnableButton(bool enabled);
    // Marks a card that the player hasn't seen yet, until it is tapped.
    void ShowBlueBadge(bool isNew);

    // Uncovers a new card: a grey copy fades away after the delay, with a sound and a flash of light. `time` is how
    // much of this has already passed when the card scrolls into view.
    void PlayReveal(float delay, SFX sound, float time = 0);
    // Jumps to the end, without the sound.
    void KillAnimation();

    void ResetToPool() override;
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    Engine::Ref<CardView> cardView_;
    Engine::Ref<Engine::SceneObject> levelUpIcon_, rankUpIcon_, maxIcon_, blueBadge_;
    Engine::Ref<Engine::SceneObject> flash_, grayCardHolder_;
    Engine::TemplateOf<CardView> grayCard_;
    std::vector<Engine::Tween> tweens_;
    Engine::Tween sound_;
};

}  // namespace Qarn
