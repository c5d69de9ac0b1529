/*
 * Colours the sparks behind a reward and starts or stops them: a card gives the colour of its
 * rarity, gems give pink and all else gives gold.
 */
#include "ui/rewards/RewardEffect.h"

#include "cards/CardUtils.h"
#include "cards/rewards/RewardItem.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/scene/SceneObject.h"

namespace Qarn {

using Engine::Color;

ENGINE_COMPONENT(RewardEffect);

void RewardEffect::Init(const RewardItem& reward) {
    constexpr Color Pink{1, 0.73f, 0.82f, 1}, Gold{1, 0.91f, 0.54f, 1};
    // The kind of id decides whether this is a card, not the type; get_if gives null for another
    // kind.
    const auto* card = std::get_if<FuseEvolveCardIdent>(&reward.id);
    const Color color = card                                  ? CardUtils::GetRarityColor(card->rarity)
                        : reward.type == RewardItemType::GEMS ? Pink
                                                              : Gold;
    auto& sparks = Object().Require<Engine::ParticleSystem>();
    sparks.settings.colors = {{1, 1, 1, 1}, color, {color.r, color.g, color.b, 0}};
    sparks.Play();
}

void RewardEffect::Stop() { Object().Require<Engine::ParticleSystem>().Stop(); }

}  // namespace Qarn
