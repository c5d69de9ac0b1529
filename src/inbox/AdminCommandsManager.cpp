/*
 * Queues the server's commands, turns them into inbox messages and remembers how far it has got.
 * AddAdminCommands() filters and sorts them, and ProcessAdminCommands() later empties the queue
 * and reports each applied number to the save. Commands that can't be read are stored there as
 * text, and Initialize() tries them again. Global and personal commands have separate numbers
 * throughout.
 */
#include "inbox/AdminCommandsManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstddef>
#include <string>
#include <utility>

#include "analytics/AnalyticsManager.h"
#include "data/json/JsonText.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"

namespace Qarn {

namespace {

PlayerSaveTracker& Tracker() { return PlayerSave().GetPlayerTracker(); }

// With 7 as the saved number, 8 is new, while 7 and 6 are not.
bool IsNew(const AdminCommand& command) {
    return command.sequenceNumber >
           (command.isGlobal ? Tracker().GlobalAdminCommandSeq() : Tracker().AdminCommandSeq());
}

// Tells the statistics, once, how long the player took to link a wallet.
void ReportWalletLink() {
    PlayerSaveTracker& tracker = Tracker();
    // The flag is in the save and is set before the event is sent, so further gifts of this kind
    // send nothing.
    if (tracker.WalletLinkRewardReceived()) return;
    tracker.SetWalletLinkRewardReceived(true);
    const Engine::TimeSpan time = tracker.TotalGameTimeSpan();
    GameManager::Instance()->AnalyticsManager()->SendEvent(
        "WalletLink",
        {{"AvatarLevel", std::to_string(AvatarLevel())},
         {"Day", std::to_string(tracker.DaysSinceInstall())},
         {"GameTime", fmt::format("{:02}h:{:02}m:{:02}s", time.Hours(), time.Minutes(), time.Seconds())}},
        ProviderId::AnalyticsSdk);
}

void AddToInbox(const AdminCommand& command) {
    if (command.customAttribute == "WalletLinked") ReportWalletLink();
    InboxMessage message(InboxMessageType::AdminCommand);
    message.description = "APP_UI_ADMIN_COMMAND_POPUP_TEXT";
    message.parameters.adminCommandType = command.type;
    if (command.type == AdminCommandType::GIVE_IAP) {
        message.parameters.productId = command.productIdentifier;
    } else {
        // Rewards() is empty for a currency that can't be given, and the message is added all the
        // same.
        message.rewardList = command.Rewards();
    }
    PlayerSave().GetInboxSaveData().AddMessage(std::move(message));
}

}  // namespace

void AdminCommandsManager::Initialize() {
    waiting_.clear();
    const GlobalNotifier::Hold hold;
    std::vector<std::string> unreadable = Tracker().UnreadableAdminCommands();
    // The condition also does the work: a text that can be read now goes into the inbox and leaves
    // the list. There is no check with IsNew(), because the number was already reported when the
    // text was stored.
    const std::size_t known = std::erase_if(unreadable, [](const std::string& text) {
        const AdminCommand command = AdminCommand::Read(ParseJson(text));
        if (command.unreadable.empty()) AddToInbox(command);
        return command.unreadable.empty();
    });
    if (known > 0) Tracker().SetUnreadableAdminCommands(std::move(unreadable));
}

void AdminCommandsManager::AddAdminCommands(const std::vector<AdminCommand>& commands) {
    const std::size_t oldCount = waiting_.size();
    for (const AdminCommand& command : commands) {
        // The server can repeat a command before the first copy is applied. The saved number
        // doesn't show that yet, so the queue is searched too.
        const bool isWaiting = std::ranges::any_of(waiting_, [&](const AdminCommand& other) {
            return other.isGlobal == command.isGlobal && other.sequenceNumber == command.sequenceNumber;
        });
        if (!isWaiting && IsNew(command)) waiting_.push_back(command);
    }
    if (waiting_.size() == oldCount) return;
    // Order matters: once 9 is reported, IsNew() would turn down an 8 of the same kind.
    std::ranges::stable_sort(waiting_, {}, &AdminCommand::sequenceNumber);
    CommandsAdded();
}

void AdminCommandsManager::ProcessAdminCommands() {
    // The queue is emptied before the loop, so commands that arrive during it go into a new list
    // and don't disturb this one.
    for (const AdminCommand& command : std::exchange(waiting_, {})) {
        if (!IsNew(command)) continue;
        const GlobalNotifier::Hold hold;
        if (command.unreadable.empty()) {
            AddToInbox(command);
        } else {
            std::vector<std::string> unreadable = Tracker().UnreadableAdminCommands();
            unreadable.push_back(command.unreadable);
            Tracker().SetUnreadableAdminCommands(std::move(unreadable));
        }
        // A command that can't be read is reported as well. Its text is in the save by now, and
        // the server's next copy of it counts as old.
        if (command.isGlobal) {
            Tracker().GlobalAdminCommandSeqReport(command.sequenceNumber);
        } else {
            Tracker().AdminCommandSeqReport(command.sequenceNumber);
        }
    }
}

}  // namespace Qarn
