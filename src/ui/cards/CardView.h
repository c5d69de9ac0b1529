#pragma once

#include <array>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

#include "cards/Card.h"
#include "engine/base/Enum.h"
#include "engine/base/Event.h"
#include "framework/presentation/SpriteProvider.h"
#include "shell/pooling/PoolableObject.h"

namespace Engine {
class Image;
class Label;
}  // namespace Engine

namespace Qarn {

struct AffinityFactors;

// Component of ui/Card, the face of a card: its picture, with marks for its rarity, group and affinity. The rarer a
// card is, the more its frame has, and from rare cards on a gleam runs over it.
class CardView final : public PoolableObject {
public:
    // What is shown with the card. Rewards and cards in battle have no score. In battle they have no stars either, and
    // leave touches to the BattleTouchHandler. Reward and Preview have light behind precious cards.
    ENGINE_NESTED_ENUM(ViewOption, std::int32_t, Reward, Score, Battle, Preview)

    static constexpr int MAX_STARS = 4;

    Engine::Event<CardView&> Clicked, LongPressed;

    // Keeps a copy of the card. After an upgrade it has to be shown again.
    void Init(const Card& card, ViewOption viewOption);
    // Shows a card of unknown rarity.
    void Init(const FuseEvolveCardBaseDescriptor& base);
    // Throws if no card is shown, or one without a rarity.
    const Card& GetCard() const { return card_.value(); }

    // Shows how a level changes the score of the card.
    void SetAffinityFactors(const AffinityFactors& factors);
    void SetGlow(bool on);
    void SetGrey(bool on);
    // Shows crystals around a borrowed card.
    void SetShard(bool isShard);
    // If not, only its parents react to touches, such as a button around the card.
    void SetTakesTouches(bool takes);

    // The names of sprites. Cards without a rarity have their own.
    static std::string GetCardFrameSpriteName(CardRarity rarity);
    static std::string GetCardAffinityIconBaseSpriteName(CardRarity rarity);

    // Forgets the card, all handlers, and whatever was changed since.
    void ResetCard();
    void ResetToPool() override;
    void OnCreate() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void DrawBase(const FuseEvolveCardBaseDescriptor& base, CardRarity rarity);
    void ShowModifier(std::int32_t value);
    void ShowHalo(CardRarity rarity);
    void UpdateMaterials();

    std::optional<Card> card_;
    CardRarity rarity_ = CardRarity::UNDEFINED;
    bool isGrey_ = false;

    std::shared_ptr<const Brimwick::SpriteProvider> cardSpriteSheet_;
    Engine::Ref<Engine::Image> cardImage_, cardFrameImage_, cardGroupImage_;
    Engine::Ref<Engine::Image> affinityIconImage_, affinityIconBaseImage_, scoreBanner_, shardGfx_;
    Engine::Ref<Engine::Label> scoreBannerLabel_, affinityValueText_;
    std::vector<Engine::Ref<Engine::Image>> cardStars_;
    Engine::Ref<Engine::SceneObject> cardGlow_, halo_;
};

}  // namespace Qarn
