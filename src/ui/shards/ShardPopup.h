#pragma once

#include <optional>

#include "cards/FuseEvolveCardIdent.h"
#include "framework/events/Slot.h"
#include "shop/ShardShop.h"
#include "ui/popups/CustomClosablePopup.h"
#include "ui/purchases/Purchase.h"

namespace Qarn {

// A card that players forge from shards. It sells shards for gems: some each day while the assault runs, and then what
// is missing. When the assault is over, the player can exchange those that aren't enough for a card.
class ShardPopup final : public CustomClosablePopup {
public:
    void Init(const FuseEvolveCardIdent& card);

    void Fields(Engine::FieldReader& f) override;

private:
    void Draw();
    void DrawCard();
    void DrawOffer();
    // Returns whether there is something to say.
    bool DrawInfo(const ShardShop::GemOffer& offer);
    // Tells the player if there is nothing more today.
    std::optional<Purchase> ForSale();
    void Forge();
    void Convert();

    FuseEvolveCardIdent card_;
    Brimwick::Events::Slot evtSlot_;
};

ShardPopup& OpenShardPopup(const FuseEvolveCardIdent& card);

// Forges the card, if the player has enough shards. Lets the player exchange it if it is a duplicate.
void ForgeCard(const FuseEvolveCardIdent& card);

// Shows how many shards the player has, and how many a card takes, in a copy of ui/bars/IconBar.
void DrawShardBar(const Engine::SceneObject& bar, CardRarity rarity);

}  // namespace Qarn
