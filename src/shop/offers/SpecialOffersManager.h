#pragma once

#include <optional>

#include "cards/FuseEvolveCardIdent.h"
#include "cards/rewards/RewardItem.h"
#include "engine/base/Event.h"
#include "engine/base/Ref.h"
#include "framework/events/Slot.h"
#include "save/SpecialOffersSaveData.h"
#include "shell/ScreenEvents.h"

namespace Qarn {

class GameManager;

// Makes special offers to the player, for a limited time: at most one in each slot. When an offer has ended, most slots
// wait for a while.
class SpecialOffersManager final : public Engine::WeakTarget {
public:
    explicit SpecialOffersManager(GameManager& game);

    // Raised for a new offer, so that the lobby can show it.
    Engine::Event<SpecialOfferSlot> Offered;

    void EraseExpiredOffers();
    // Makes an offer after a won battle, when the player enters the lobby.
    void ProcessOffers();
    // The player has found a new card: offers what its second rank takes.
    void ProcessCardOffer(const FuseEvolveCardIdent& card);
    // Offers materials the next time that the home screen opens. The player has looked at their cards, and may lack
    // some.
    void SetShouldGenerateMaterialSpecialOffer() { shouldOfferMaterials_ = true; }
    void TryGenerateMaterialOffer();
    // Makes an offer to players who may leave the game.
    void TryGenerateChurningOffer();

    // Gives the player what they have paid with gems, and returns it.
    static RewardItemList GiveGoods(const SpecialOfferContent& offer);
    // Tells the statistics if it was an offer for players who may leave.
    static void ReportBought(const SpecialOfferContent& offer);

private:
    using LibSpecialOfferItem = GameConfigs::LibSpecialOfferItem;

    void HandleSceneLoaded(const GameStateSceneLoadedEvent& event);
    // Returns false if there is no content.
    bool FillSlot(SpecialOfferSlot slot, std::optional<SpecialOfferContent> content);
    bool CreateDrawnOffer(SpecialOfferSlot slot);
    bool CreateAvatarSlotOffer(SpecialOfferSlot slot);
    std::optional<SpecialOfferContent> SelectCardContent(const FuseEvolveCardIdent& card) const;
    std::optional<SpecialOfferContent> SelectCardContentFromPool() const;

    static bool IsItemViable(const LibSpecialOfferItem& item);

    GameManager& game_;
    Brimwick::Events::Slot slot_;
    bool shouldOfferMaterials_ = false;
};

}  // namespace Qarn
