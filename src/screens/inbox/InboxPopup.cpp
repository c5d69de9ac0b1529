/*
 * Lists the player's messages and claims or deletes many of them at once. A change of the inbox
 * only sets isOutdated_; the next update compares rows_, which is keyed by message id, with the
 * save, keeps the rows of messages that remain and destroys the others. New rows follow a few at a
 * time in the order of messages_, with rowCount_ as the position reached. ClaimMessages also
 * serves single rows and the opened message, and shows what was claimed one display after the
 * other.
 */
#include "screens/inbox/InboxPopup.h"

#include <algorithm>
#include <functional>
#include <utility>

#include "engine/templates/FieldReader.h"
#include "engine/ui/controls/Button.h"
#include "inbox/InboxManager.h"
#include "network/AccountEvents.h"
#include "save/PlayerSaveData.h"
#include "screens/inbox/InboxMessageView.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "ui/kit/EachSecond.h"
#include "ui/purchases/PurchaseMessages.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Button;

ENGINE_COMPONENT(InboxPopup);

namespace {

const InboxSaveData::Messages& Messages() { return PlayerSave().GetInboxSaveData().InboxMessages(); }

// They look like other rewards. Only a subscription has to explain itself.
void ShowProducts(std::vector<Rewardable> products) {
    // Ends the chain. Each call shows the first product and leaves the rest to showNext, so 3
    // products take 3 displays and a fourth call that returns here.
    if (products.empty()) return;
    const Rewardable first = std::move(products.front());
    products.erase(products.begin());
    // The callback owns the remaining products, because it may run after this function has
    // returned.
    const auto showNext = [products = std::move(products)] { ShowProducts(products); };
    if (first.annuity) return PurchaseMessages::ShowProduct(first, showNext);
    ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(first.rewards, showNext);
}

}  // namespace

void ClaimMessages(const std::vector<std::string>& ids) {
    const GlobalNotifier::Hold hold;  // until the popup has frozen the bars that the rewards fly to
    const auto [rewards, products] = InboxManager::ClaimRewards(ids);
    if (rewards.empty()) return ShowProducts(products);
    // The callback gets its own copy of the products, since the local result is gone when this
    // function returns.
    ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(
        rewards, [products = products] { ShowProducts(products); });
}

void InboxPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    // Only a flag is set, so several changes between two updates cost a single Draw.
    evtSlot_.SubscribeOn(InboxMessagesModifiedEvent::Name,
                         [this](const Brimwick::Events::Event&) { isOutdated_ = true; });
    Part<Button>("ClaimAll").Clicked.Add(this, [] { ClaimMessages(InboxManager::ClaimableMessages()); });
    Part<Button>("DeleteRead").Clicked.Add(this, &InboxPopup::DeleteRead);
}

void InboxPopup::Open() {
    CustomClosablePopup::Open();
    UI::EachSecond(*this, [this] { DrawTimes(); });
    Draw();
}

void InboxPopup::OnUpdate(float) {
    if (!IsOpen()) return;  // its messages may be gone
    if (isOutdated_) Draw();
    AddRows();
}

void InboxPopup::Draw() {
    isOutdated_ = false;
    if (!GameManager::PlayerSave()) return;  // somebody only looks at the popup
    // These pointers lead into the save and are used only within this call. What has to last is
    // kept as ids in messages_.
    std::vector<const InboxMessage*> messages;
    for (const auto& [id, message] : Messages()) messages.push_back(&message);
    // Messages of the same date keep the order in which the inbox lists them.
    std::ranges::stable_sort(messages, std::greater(), &InboxMessage::createdDate);
    messages_.clear();
    for (const InboxMessage* message : messages) messages_.push_back(message->messageId);
    // AddRows starts again from the top, because rows that already exist may need a new position
    // too.
    rowCount_ = 0;

    // The predicate does the work as well: it redraws a row whose message exists, and destroys the
    // object of one whose message is gone before its entry is erased.
    std::erase_if(rows_, [](const auto& row) {
        const InboxMessage* message = Messages().Find(row.first);
        if (message) {
            row.second->Draw(*message);
        } else {
            DestroyNow(row.second->Object());
        }
        return !message;
    });
    AddRows();
    Part("Empty").SetActive(messages.empty());
    Part("Postman").SetActive(messages.size() == 1);  // a second one would cover the face
    Part("ClaimAll").SetActive(!InboxManager::ClaimableMessages().empty());
    Part("DeleteRead").SetActive(!InboxManager::DeletableMessages().empty());
}

// The player sees only the first rows. The others follow in the next frames, so that a full inbox opens at once.
void InboxPopup::AddRows() {
    constexpr int RowsPerFrame = 5;
    // Only rows that are made count towards the limit; existing ones just get their position.
    // Opened with 12 messages and no rows, the popup makes 5 in Draw, then 5 and 2 in the next two
    // updates.
    for (int added = 0; rowCount_ < messages_.size() && added < RowsPerFrame; ++rowCount_) {
        const std::string& id = messages_[rowCount_];
        // For a new id, this adds an empty reference, which the branch below fills.
        Engine::Ref<InboxMessageView>& row = rows_[id];
        if (!row) {
            row = &Instantiate(messagePrefab_, &Part("List/Items")).Require<InboxMessageView>();
            row->Draw(Messages().At(id));
            ++added;
        }
        row->Object().SetSiblingIndex(static_cast<int>(rowCount_));
    }
}

void InboxPopup::DrawTimes() {
    for (const auto& [id, row] : rows_) row->DrawTimes();
}

void InboxPopup::DeleteRead() {
    // Nothing is deleted until the tooltip reports that the player has confirmed.
    if (!UI::TooltipManager::Instance()->ConfirmToolTip(Part<Button>("DeleteRead"))) return;
    PlayerSave().GetInboxSaveData().RemoveMessages(InboxManager::DeletableMessages());
}

void InboxPopup::Fields(Engine::FieldReader& f) { f("messagePrefab", messagePrefab_); }

}  // namespace Qarn
