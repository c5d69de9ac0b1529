/*
 * Creates inbox messages from the server's news and the game's own gifts, and pays out what they
 * hold. The messages are in the player's save, and the functions here work on that without state
 * of their own. News is asked for from the last saved number onwards, and that number is raised
 * once an answer has been added. Claiming gives the gift first and then marks the message, which
 * may delete it.
 */
#include "inbox/InboxManager.h"

#include <algorithm>
#include <exception>
#include <functional>
#include <iterator>
#include <utility>

#include "cards/rewards/RewardsGiver.h"
#include "data/json/StringEnumMapper.h"
#include "engine/base/Ref.h"
#include "framework/Logging.h"
#include "inbox/InboxMessageData.h"
#include "localization/LocalizationManager.h"
#include "network/AccountManager.h"
#include "network/DefaultApiServer.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/purchases/IAPManager.h"

namespace Qarn {

using Brimwick::Logging;

namespace {

InboxSaveData& Inbox() { return PlayerSave().GetInboxSaveData(); }

template <class Condition>
std::vector<std::string> FindMessages(Condition condition) {
    // Collects ids instead of pointers, so that callers can remove messages afterwards without
    // disturbing the search.
    std::vector<std::string> ids;
    for (const auto& [id, message] : Inbox().InboxMessages()) {
        // invoke() takes lambdas as well as pointers to member functions, such as
        // &InboxMessage::IsClaimable.
        if (std::invoke(condition, message)) ids.push_back(id);
    }
    return ids;
}

}  // namespace

void InboxManager::Initialize() {
    // Friends once sent each other gold. Players from that time get the last of it.
    PlayerSaveTracker& tracker = PlayerSave().GetPlayerTracker();
    // This flag in the save makes it a single gift, though Initialize() runs at each login.
    if (!tracker.FinalFriendGoldReceived()) {
        const GlobalNotifier::Hold hold;
        InboxMessage gift(InboxMessageType::Dev);
        gift.description = "INBOX_MESSAGE_FINAL_FRIEND_GOLD";
        gift.rewardList = RewardItemList{{RewardItemType::GOLD, FINAL_FRIEND_GOLD_GIFT_AMOUNT, {}}};
        Inbox().AddMessage(std::move(gift));
        tracker.SetFinalFriendGoldRewarded();
    }
}

Engine::Promise<> InboxManager::QueryInboxMessagesFromServer() {
    // Held as a Ref, because the save can be gone when the answer arrives. It is tested again
    // after the wait.
    const Engine::Ref<PlayerSaveData> save(GameManager::PlayerSave());
    if (!save) co_return;
    const Json answer =
        co_await GameManager::Instance()->ApiServer()->GetInboxMessages(save->GetPlayerTracker().DevMessageSeq());
    // Another player may have logged in meanwhile.
    if (save && save.Get() == GameManager::PlayerSave() && AccountManager::CanChangePlayerSave()) AddNews(answer);
}

void InboxManager::AddNews(const Json& answer) {
    const GlobalNotifier::Hold hold;
    PlayerSaveTracker& tracker = PlayerSave().GetPlayerTracker();
    // The saved number stays as it is during the loop, and only this copy rises. With 4 saved and
    // an answer of 6 and then 5, both are added, and 6 is reported at the end.
    std::int32_t newest = tracker.DevMessageSeq();
    for (const Json& json : answer.Values()) {
        try {
            const SkipUnknownNames newLanguages;
            InboxMessageData news;
            news.Load(json);
            if (news.seqNumber <= tracker.DevMessageSeq()) continue;  // two answers can have the same
            const GameLanguage language = LocalizationManager::Instance().GetCurrentLanguage();
            InboxMessage message(InboxMessageType::Dev);
            message.description = news.GetTitle(language);
            message.parameters.message = news.GetMessage(language);
            Inbox().AddMessage(std::move(message));
            newest = std::max(newest, news.seqNumber);
        } catch (const std::exception& error) {
            // Caught inside the loop, so one broken message doesn't keep the others out.
            Logging::LogErrorFormat("Failed to parse Inbox Message data from server: {0}", error.what());
        }
    }
    if (newest != tracker.DevMessageSeq()) tracker.DevMessageSeqReport(newest);
}

void InboxManager::CheckMessages() {
    const Engine::DateTime now = Now();
    // RemoveMessages() does nothing for an empty list, so the call every second triggers no event
    // unless something has expired.
    Inbox().RemoveMessages(FindMessages([now](const InboxMessage& message) { return message.IsExpired(now); }));
}

void InboxManager::AddMessage(InboxMessageType type, RewardItemList rewards) {
    InboxMessage message(type);
    if (type == InboxMessageType::Offerwall) {
        message.description = "APP_UI_OFFERWALL_CREDIT_RECEIVED_TEXT";
        std::int32_t gems = 0;
        // The text names only the gems. Rewards of 50 gems, 10 gold and 20 gems give "70", while
        // the message still holds all three.
        for (const RewardItem& reward : rewards) gems += reward.type == RewardItemType::GEMS ? reward.count : 0;
        message.parameters.descriptionArgs = {std::to_string(gems)};
    } else if (type == InboxMessageType::DailyVip) {
        message.description = "UI_DASHBOARDSCENE_VIP_DAILY_GIFTS_TEXT";
    } else {
        message.description = "APP_UI_ADMIN_COMMAND_POPUP_TEXT";
    }
    message.rewardList = std::move(rewards);
    Inbox().AddMessage(std::move(message));
}

void InboxManager::AddMessage(std::string title, RewardItemList rewards) {
    // This type makes the message important and gives it no expiry date.
    InboxMessage message(InboxMessageType::AdminCommand);
    message.description = std::move(title);
    message.rewardList = std::move(rewards);
    Inbox().AddMessage(std::move(message));
}

void InboxManager::AddMessage(const GemsDelivery& delivery, RewardItemList rewards) {
    const auto& [days, daysLeft, totalDays, length] = delivery;
    // A player who has prolonged the subscription has several packages of `length` days. The texts name the package,
    // and the days in it.
    const std::int32_t packages = totalDays / length;
    // The days being paid still count as remaining. With a length of 30, 60 days in total, 3 paid
    // now and 40 left, this is 2 - 42 / 30 = 1, the first package. The - 1 keeps a full package in
    // its place: with exactly 30 days remaining, 29 / 30 is 0, which gives package 2.
    const std::int32_t package = packages - (daysLeft + days - 1) / length;
    // Counted from 1 within the package. In the same example 60 - 43 = 17 days are already paid,
    // and (17 + 31) % 30 gives day 18. The last day of a package comes out as 0, which the next
    // line turns into `length`.
    std::int32_t firstDay = (totalDays - (daysLeft + days) + length + 1) % length;
    if (firstDay == 0) firstDay = length;

    const bool isSingle = days == 1;
    InboxMessage message(InboxMessageType::DailyGems);
    // The order has to fit the placeholders of the two texts. The example gives 1, 2, 18, 20, 30;
    // for a single day the fourth, the last day paid, is left out.
    std::vector<std::int32_t> arguments{package, packages, firstDay};
    if (!isSingle) arguments.push_back(days + firstDay - 1);
    arguments.push_back(length);
    for (const std::int32_t argument : arguments) {
        message.parameters.descriptionArgs.push_back(std::to_string(argument));
    }
    message.description =
        isSingle ? "INBOX_MESSAGE_GEMS_DESCRIPTION_SINGLE" : "INBOX_MESSAGE_GEMS_DESCRIPTION_MULTIPLE";
    message.parameters.forceClaimMessage = isSingle
                                               ? "UI_DASHBOARDSCENE_STORE_SUBSCRIPTION_GEMS_DELIVERY_TEXT_SINGLE"
                                               : "UI_DASHBOARDSCENE_STORE_SUBSCRIPTION_GEMS_DELIVERY_TEXT_MULTIPLE";
    message.rewardList = std::move(rewards);
    Inbox().AddMessage(std::move(message));
}

std::int32_t InboxManager::UnreadMessageCount() {
    return static_cast<std::int32_t>(
        std::ranges::count_if(Inbox().InboxMessages(), [](const auto& entry) { return !entry.second.isRead; }));
}

bool InboxManager::HasUnreadImportantMessage() {
    return std::ranges::any_of(Inbox().InboxMessages(), [](const auto& entry) {
        return !entry.second.isRead && entry.second.importance == InboxMessageImportance::High;
    });
}

InboxManager::Gifts InboxManager::ClaimRewards(const std::vector<std::string>& messageIds) {
    const GlobalNotifier::Hold hold;
    Gifts gifts;
    for (const std::string& id : messageIds) {
        const InboxMessage* message = Inbox().GetMessage(id);
        // Also covers an id that is in the list twice: after the first round the message is
        // deleted or claimed, so nothing is given again.
        if (!message || !message->HasGift()) continue;
        if (!message->parameters.productId.empty()) {
            const auto product = Rewardable::Of(message->parameters.productId);
            // The message stays unclaimed, so a version of the game that knows the product can
            // still give it.
            if (!product) continue;
            GameManager::Instance()->IAPManager()->AwardGiftedItem(*product);
            gifts.products.push_back(*product);
        }
        if (message->rewardList) {
            std::ranges::copy(RewardsGiver::GiveRewards(*message->rewardList), std::back_inserter(gifts.rewards));
        }
        // Comes last, because it can delete the message that `message` points to.
        Inbox().MarkMessageAsClaimed(id);
    }
    return gifts;
}

std::vector<std::string> InboxManager::ClaimableMessages() { return FindMessages(&InboxMessage::IsClaimable); }
std::vector<std::string> InboxManager::DeletableMessages() { return FindMessages(&InboxMessage::IsDeletable); }

}  // namespace Qarn
