/*
 * Sets up new messages by their type and tells what gift is left in them. A gift is either a list
 * of rewards or a product of the shop, which is looked up by its id when needed. The Fields()
 * methods name what is stored in the save.
 */
#include "inbox/InboxMessage.h"

#include "data/json/JsonFields.h"
#include "shell/Game.h"
#include "shop/purchases/Rewardable.h"

namespace Qarn {

namespace {

// 0 stands for a message that doesn't expire.
int DaysUntilExpiry(InboxMessageType type) {
    return type == InboxMessageType::DailyVip ? 1 : type == InboxMessageType::Offerwall ? 30 : 0;
}

}  // namespace

InboxMessage::InboxMessage(InboxMessageType messageType) : createdDate(Now()), type(messageType) {
    const bool isRoutine = type == InboxMessageType::DailyGems || type == InboxMessageType::DailyVip;
    importance = isRoutine ? InboxMessageImportance::Low : InboxMessageImportance::High;
    // For 0 days the expiry stays empty, and IsExpired() is then false at any time. A DailyVip
    // message expires 24 hours after its creation.
    if (const int days = DaysUntilExpiry(type)) parameters.expiry = createdDate + Engine::TimeSpan::FromDays(days);
}

RewardItemList InboxMessage::Gift() const {
    if (isClaimed) return {};
    // The list goes before the product if a message has both.
    if (rewardList) return *rewardList;
    const auto product = Rewardable::Of(parameters.productId);
    return product ? product->rewards : RewardItemList();
}

bool InboxMessage::IsClaimable() const {
    return HasGift() && (parameters.productId.empty() || Rewardable::Of(parameters.productId));
}

void InboxMessage::Fields(JsonFields& f) {
    f("MessageId", messageId)("Created", createdDate)("Description", description)("Type", type);
    f("Importance", importance)("IsClaimed", isClaimed)("IsRead", isRead);
    f("RewardItemList", rewardList)("Params", parameters);
}

void InboxMessage::Parameters::Fields(JsonFields& f) {
    f.OmitEmpty("DescriptionArgs", descriptionArgs).OmitEmpty("ForceClaim", forceClaimMessage)("Expiry", expiry);
    f.OmitEmpty("AdminCommandType", adminCommandType).OmitEmpty("ProductId", productId).OmitEmpty("Message", message);
}

}  // namespace Qarn
