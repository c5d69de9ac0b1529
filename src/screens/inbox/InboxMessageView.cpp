/*
 * Draws one row of the inbox list, and the heading that a row shares with the opened message. Draw
 * copies the id, the flags and both dates out of the message, so that taps and DrawTimes work
 * later without it. The times are apart from the rest because they change with the clock: Draw
 * writes them once, and the inbox popup refreshes them each second.
 */
#include "screens/inbox/InboxMessageView.h"

#include <algorithm>
#include <cstddef>

#include "engine/base/EnumRows.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "inbox/InboxMessage.h"
#include "localization/FormatUtils.h"
#include "screens/inbox/InboxMessagePopup.h"
#include "screens/inbox/InboxPopup.h"
#include "shell/Game.h"
#include "shop/purchases/Rewardable.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Image, Engine::Label, Engine::SceneObject;

ENGINE_COMPONENT(InboxMessageView);

namespace {

// Rewards beyond this number are only counted, in the "More" label.
constexpr std::size_t ShownRewards = 3;

struct Picture {
    InboxMessageType type;
    const char* sprite;
};
constexpr Picture Pictures[] = {
    {InboxMessageType::Undefined, "ui/mail"},      {InboxMessageType::DailyGems, "ui/stamp_gems"},
    {InboxMessageType::DailyVip, "ui/stamp_vip"},  {InboxMessageType::AdminCommand, "ui/stamp_gift"},
    {InboxMessageType::GetSocial, "ui/mail"},      {InboxMessageType::Dev, "ui/stamp_news"},
    {InboxMessageType::ReferralReward, "ui/mail"}, {InboxMessageType::Offerwall, "ui/stamp_offers"},
};
// DrawHeading uses what it finds in the table without a check for the end, which is right only
// while each type has a row. A new InboxMessageType without one stops the build here.
static_assert(Engine::Enum::HasRowForEach(Pictures, &Picture::type));

}  // namespace

void DrawHeading(const InboxMessage& message, SceneObject& picture, SceneObject& title) {
    picture.Require<Image>().SetSprite(
        Engine::Sprite::Find(std::ranges::find(Pictures, message.type, &Picture::type)->sprite));
    const std::vector<std::string>& arguments = message.parameters.descriptionArgs;
    title.Require<Label>().SetKey({message.description}, {arguments.begin(), arguments.end()});
}

void InboxMessageView::OnCreate() {
    Object().Require<Button>().Clicked.Add(this, [this] { OpenInboxMessagePopup(messageId_); });
    Part<Button>("Read").Clicked.Add(this, [this] { OpenInboxMessagePopup(messageId_); });
    Part<Button>("Claim").Clicked.Add(this, [this] { ClaimMessages({messageId_}); });
}

void InboxMessageView::Draw(const InboxMessage& message) {
    // These three values stand for the whole look of a row. Whatever else is drawn, such as the
    // title or the gift, counts as fixed for an id, and a change in it alone doesn't redraw the
    // row.
    if (messageId_ == message.messageId && isRead_ == message.isRead && isClaimed_ == message.isClaimed) return;
    messageId_ = message.messageId;
    isRead_ = message.isRead;
    isClaimed_ = message.isClaimed;
    created_ = message.createdDate;
    // Without an expiry, the default date is stored. DrawTimes hides the label for a date that
    // isn't later than now.
    expiry_ = message.parameters.expiry.value_or(Engine::DateTime());

    DrawHeading(message, Part("Picture"), Part("Title"));
    const bool isGiftUnknown = message.HasGift() && !message.IsClaimable();  // the open message explains it
    const bool hasMore = !message.parameters.message.empty() || isGiftUnknown;
    // "Read" and "Claim" exclude each other. A gift that comes with a text is claimed from the
    // opened message, and one without a text straight from the row.
    Part("Read").SetActive(hasMore);
    Part("Claim").SetActive(!hasMore && message.IsClaimable());
    const bool isImportant = message.importance == InboxMessageImportance::High;
    // Only messages of high importance carry a mark, which changes from "New" to "Seen" once they
    // are read.
    Part("New").SetActive(isImportant && !isRead_);
    Part("Seen").SetActive(isImportant && isRead_);
    Object().Require<Engine::CanvasGroup>().SetAlpha(isRead_ ? 0.7f : 1);
    DrawRewards(message);
    DrawTimes();
}

void InboxMessageView::DrawRewards(const InboxMessage& message) {
    SceneObject& rewards = Part("Rewards");
    Brimwick::Extensions::DestroyChildrenImmediate(rewards);
    const RewardItemList gift = message.Gift();
    // With 5 rewards, 3 get a cell and the label says "+2". With 2 rewards, shown is 2 and the
    // label is hidden. As shown is never more than the size, the subtraction below can't wrap
    // around.
    const std::size_t shown = std::min(gift.size(), ShownRewards);
    for (std::size_t i = 0; i < shown; ++i) {
        Instantiate(Engine::Template::Require("ui/InboxReward"), &rewards)
            .Find("Item")
            ->Require<ResourceItemView>()
            .Init(gift[i], {.isShowAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
    }
    Part("More").SetActive(gift.size() > shown);
    Part<Label>("More").SetText("+" + std::to_string(gift.size() - shown));
}

void InboxMessageView::DrawTimes() {
    const Engine::DateTime now = Now();
    const Engine::TimeSpan age = std::max(now - created_, Engine::TimeSpan());  // the clock may have been ahead then
    Part<Label>("Sent").SetKey({"UI_INBOX_SENT"}, {FormatUtils::FormatTimeSpan(age, true)});
    // Once the date has passed, only the label goes. The row itself stays until the list finds
    // that its message is gone.
    const bool expires = expiry_ > now;
    Part("Expires").SetActive(expires);
    if (!expires) return;
    Part<Label>("Expires").SetKey({"UI_INBOX_EXPIRES"}, {FormatUtils::FormatTimeSpan(expiry_ - now, true)});
}

}  // namespace Qarn
