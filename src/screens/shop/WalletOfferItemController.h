#pragma once

#include <string>
#include <vector>

#include "cards/CardBaseId.h"
#include "cards/CardRarity.h"
#include "cards/ChestId.h"
#include "cards/rewards/RewardItem.h"
#include "engine/scene/Component.h"

namespace Qarn {

// The tile of the gift for players who link their wallet. The template says what they get.
class WalletOfferItemController final : public Engine::Component {
public:
    void Init();

    void Fields(Engine::FieldReader& f) override;

private:
    RewardItemList Rewards() const;
    void ShowRewards() const;

    std::vector<CardBaseId> cardId_;
    std::vector<CardRarity> cardRarity_;  // as many as cards
    std::vector<ChestId> chestId_;
    std::vector<std::string> productId_;  // of the store
};

}  // namespace Qarn
