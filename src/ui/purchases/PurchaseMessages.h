#pragma once

#include <functional>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/services/StoreStandIn.h"
#include "framework/events/Slot.h"
#include "shop/purchases/IAPManager.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

class GemsAnnuityEndedEvent;
class VipLevelUpEvent;

// Tells the player what becomes of purchases and what they bring. A battle isn't interrupted.
class PurchaseMessages final : public Engine::WeakTarget {
public:
    explicit PurchaseMessages(IAPManager& purchases);

    // Shows a product that the player has just got. `onFinished` is called when they have seen it.
    static void ShowProduct(const Rewardable& product, const Engine::Delegate<void()>& onFinished);
    // Stands in for the store's own. Returns whether the player pays.
    static Engine::Promise<bool> ShowPaymentSheet(const Engine::Store::Product& product);

private:
    using Message = std::function<void()>;

    // Calls the function after the battle, if there is one.
    void Show(Message message);
    void ShowWaiting();
    void SetBusy(bool isBusy);
    void ShowProblem(PurchaseProblem problem);
    void ShowAwarded(const Rewardable& product);
    void ShowVipLevelUp(const VipLevelUpEvent& event);
    void ShowAnnuityEnded(const GemsAnnuityEndedEvent& event);

    Engine::Ref<UI::BlockingTextMessagePopup> busyPopup_;
    bool isBattleRunning_ = false;
    std::vector<Message> waiting_;
    Brimwick::Events::Slot slot_;
};

}  // namespace Qarn
