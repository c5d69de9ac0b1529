#pragma once

#include <string>

#include "framework/events/Slot.h"
#include "ui/popups/CustomClosablePopup.h"

namespace Qarn {

struct AwardedContent;
namespace GameConfigs {
struct LibGemsAnnuity;
}

// Explains what a subscription for gems brings: now, each day, and in all.
class ShopGemsAnnuityAwardedContentInfoPopup final : public CustomClosablePopup {
public:
    void Init(const AwardedContent& content);
};

// Offers a subscription again that has ended.
class ShopGemsAnnuityRenewalPopup final : public CustomClosablePopup {
public:
    void Init(const GameConfigs::LibGemsAnnuity& annuity);

    void OnCreate() override;

private:
    std::string productId_;
    Brimwick::Events::Slot evtSlot_;
};

void OpenShopGemsAnnuityAwardedContentInfoPopup(const AwardedContent& content);
ShopGemsAnnuityRenewalPopup& OpenShopGemsAnnuityRenewalPopup(const GameConfigs::LibGemsAnnuity& annuity);

}  // namespace Qarn
