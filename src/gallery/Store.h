#pragma once

#include <functional>
#include <string>

#include "engine/async/Routine.h"
#include "engine/scene/Component.h"
#include "engine/services/StoreStandIn.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/controls/Button.h"

namespace Gallery {

// Sells all products and offers that the game has, and makes the store fail.
class Store final : public Engine::Component {
public:
    void OnStart() override;
    void Fields(Engine::FieldReader& f) override;

private:
    using Fault = std::function<void(Engine::StoreStandIn& store)>;

    Engine::Routine Open();
    void ShowStatus();
    void AddProduct(const std::string& id);
    // Something happens to the store's answer after the player has paid for the next time.
    void SetFault(Fault fault);
    void Fail();
    void LoseAnswer();
    void Delay();
    void Repeat();
    void Refund();
    void WinBattle();
    void OfferMaterials();
    void BuyOffers();
    void ClaimGift();
    void WatchAd();
    void GetGift();

    Engine::TemplateOf<Engine::Button> button_;
    Engine::Ref<Engine::SceneObject> products_;
    Engine::Ref<Engine::Label> status_;
};

}  // namespace Gallery
