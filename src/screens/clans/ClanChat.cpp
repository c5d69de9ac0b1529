/*
 * Shows a clan's messages and material requests as one list in order of time, and sends what the
 * player writes, asks for or gives. Changes in the clan manager lead to UpdateMessages, which
 * lists the entries again, removes items without an entry and creates the newest missing ones.
 * OnUpdate creates the rest over the next frames, then scrolls once to the marker of new messages.
 * The map of items, keyed by identifier, decides what is new. Entries point into the manager's
 * lists, so they are listed again at each update. OnEnable has to reset the flags and the marker
 * before the first update reads them.
 */
#include "screens/clans/ClanChat.h"

#include <fmt/format.h>

#include <algorithm>
#include <unordered_set>
#include <utility>

#include "audio/AudioManager.h"
#include "clans/ClanConstants.h"
#include "clans/ClanEvents.h"
#include "clans/ClanGifts.h"
#include "clans/ClanManager.h"
#include "engine/base/Text.h"
#include "engine/text/Label.h"
#include "engine/text/Language.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/controls/TextInput.h"
#include "engine/ui/layout/Layout.h"
#include "localization/FormatUtils.h"
#include "network/AccountManager.h"
#include "notifications/BadgeUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/clanquests/ClanQuestsWaitingPeriodPopup.h"
#include "screens/clans/ClanDonatorsPopup.h"
#include "shell/Game.h"
#include "shell/utils/StringExtensions.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/RedBadge.h"
#include "ui/kit/UIUtils.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using Engine::Button, Engine::Label;

ENGINE_COMPONENT(ClanChat);

static ClanSaveData& Save() { return PlayerSave().GetClanSaveData(); }

void ClanChat::OnCreate() {
    Part<Button>("Members").Clicked.Add(this, [this] { SwitchView(View::INFO); });
    Part<Button>("Helpers").Clicked.Add(this, [] { OpenClanDonatorsPopup(); });
    Part<Button>("Quests").Clicked.Add(this, &ClanChat::CbClanQuest);
    Part<Button>("Ask").Clicked.Add(this, &ClanChat::CbRequest);
    // The touch has ended the edit, which sends the line. What is still there couldn't be sent before.
    Part<Button>("Send").Clicked.Add(this, [this] {
        auto& line = Part<Engine::TextInput>("Write");
        line.Text().empty() ? line.Focus() : CbNewChatLine(line.Text());
    });
    // A cancelled edit leaves its text in the field without sending it.
    Part<Engine::TextInput>("Write").EditEnded.Add(this, [this](const std::string& text, bool isCancelled) {
        if (!isCancelled) CbNewChatLine(text);
    });
    UI::EachSecond(*this, [this] { EachSecond(); });
    if (!GameManager::Instance() || !GameManager::Instance()->ClanManager()) return;  // where all templates are shown
    // News are translated when their items are created.
    Engine::Language::Changed().Add(this, [this] {
        // With the map empty, UpdateMessages takes each entry as missing and creates its item in
        // the new language. A hidden panel waits for OnEnable to do so.
        for (const auto& [id, item] : items_) {
            if (item) DestroyNow(item->Object());
        }
        items_.clear();
        if (Object().IsActive()) UpdateMessages();
    });
    // A hidden panel can skip these events, since OnEnable lists everything again.
    for (auto* event : {&Clans().ClanMessagesUpdated, &Clans().ClanResourceRequestsUpdated}) {
        event->Add(this, [this] {
            if (Object().IsActive()) UpdateMessages();
        });
    }
    for (auto* event : {&Clans().ClanPlayersUpdated, &Clans().ClanSummaryUpdated}) {
        event->Add(this, [this] {
            if (Object().IsActive()) DrawBadges();
        });
    }
}

void ClanChat::OnEnable() {
    if (!GameManager::PlayerSave()) return;
    // The first update after opening has no reading position to keep, and the player's old lines
    // mustn't count as just written.
    hasRefreshed_ = hasScrolledToNewMessages_ = false;
    marker_.reset();
    // The save is brought up to date first: the items look there for gifts already given, and the
    // request button for the time to wait.
    Save().CorrectTimes();
    Save().GiftsExpireBefore(Now().UnixSeconds());
    Save().UpdateDailyQuotas();
    UpdateMessages();
    UpdateRequestButton();
    DrawBadges();
}

// --- Messages

std::vector<ClanChat::Entry> ClanChat::ListEntries() {
    std::vector<Entry> entries;
    for (const ClanMessage& message : Clans().ClanMessages()) {
        // Types without a template are left out here, so CreateItem can rely on having one.
        if (!ClanChatItem::TemplateFor(message)) continue;
        // The name is part of the identifier, so that entries of two senders with the same stamp
        // get an item each.
        entries.push_back({message.nanostamp, fmt::format("{}_{}", message.nanostamp, message.senderName), &message});
    }
    for (const ClanResourceRequest& request : Clans().ClanResourceRequests()) {
        const std::string identifier = fmt::format("{}_{}", request.nanostamp, request.senderName);
        // What is complete is shown once.
        const bool isFilled = request.count >= request.max;
        // A filled request stays as long as its item exists, even after MarkAsSeen has counted it.
        // If requests are seen up to 500, a filled one of 400 without an item is skipped, while
        // one of 600 is still listed.
        if (isFilled && !items_.contains(identifier) &&
            request.nanostamp <= Save().TimestampHasSeenFilledRequestsUpto()) {
            continue;
        }
        entries.push_back({request.nanostamp, identifier, nullptr, &request});
    }
    // Stable, so that a message stays before a request with the same stamp. The marker's search
    // and MarkAsSeen need this order.
    std::ranges::stable_sort(entries, {}, &Entry::nanostamp);
    return entries;
}

// How far the item is above the end of the list.
static float HeightOf(const Engine::SceneObject& item, const Engine::ScrollView& lines) {
    return item.GetRectTransform().WorldBounds().min.y - lines.Content().WorldBounds().min.y;
}

// Returns the last item that the player sees whole, or null at the end of the list.
static Engine::SceneObject* FindItemInView(const Engine::ScrollView& lines) {
    constexpr float BOTTOM_SCROLL_THRESHOLD = 200;
    const float bottom = lines.Viewport().WorldBounds().min.y - lines.Content().WorldBounds().min.y;
    // Near the end there is nothing to hold in place, and UpdateMessages then leaves the scroll
    // position as it is.
    if (bottom < BOTTOM_SCROLL_THRESHOLD) return nullptr;
    const auto& items = lines.Content().Object().Children();
    // Goes from the lowest item upwards. If the view ends 300 above the end of the list and the
    // items are at 350, 120 and 0, the one at 350 is returned. The index is tested before it is
    // reduced, so it can't wrap below zero.
    for (std::size_t i = items.size(); i-- > 0;) {
        if (HeightOf(*items[i], lines) >= bottom) return items[i].get();
    }
    return nullptr;
}

// The order of steps matters. The item in view is measured before items come or go, own new lines
// are found while they have no items yet, and MarkAsSeen comes last because it moves the stamp
// from which the marker is made.
void ClanChat::UpdateMessages() {
    auto& lines = Part<Engine::ScrollView>("Lines");
    // Held as a Ref and tested again further down, because the item can be among those destroyed
    // in between.
    const Engine::Ref<Engine::SceneObject> itemInView(hasRefreshed_ ? FindItemInView(lines) : nullptr);
    const float heightInView = itemInView ? HeightOf(*itemInView, lines) : 0;

    const std::string clan = Clans().Clan() ? Clans().Clan()->identifier : "";
    // The marker belongs to the messages of one clan, so it goes when the clan changes. No clan
    // counts as an empty identifier.
    if (clan != std::exchange(clan_, clan)) marker_.reset();
    entries_ = ListEntries();

    const ClanPlayer* me = Clans().ClanPlayer();
    const auto isOwn = [&](const Entry& entry) {
        return me && (entry.message ? entry.message->senderUserId : entry.request->senderUserId) == me->userId;
    };
    const auto isNew = [&](const Entry& entry) { return !items_.contains(entry.identifier); };
    // In the first update all entries can be without items, so this counts only from the second
    // one on.
    const bool hasWritten = hasRefreshed_ && std::ranges::any_of(entries_, [&](const Entry& entry) {
                                return isNew(entry) && isOwn(entry);
                            });
    const std::int64_t seen = Save().TimestampLastSeenMessage();
    if (seen == Constants::Clans::NO_LAST_SEEN_MESSAGE) {
        marker_.reset();
    } else if (!marker_ && !hasWritten) {
        // One past the last seen stamp: with 1000 seen, the marker is 1001 and stands after that
        // message and before one of 1005. It is kept in later updates, though MarkAsSeen has moved
        // the stamp by then. A player who has just written gets no new marker.
        marker_ = seen + 1;
    }
    // A marker with nothing after it would stand at the end of the list, so it is dropped.
    if (marker_ && (entries_.empty() || entries_.back().nanostamp < *marker_)) marker_.reset();
    if (marker_) {
        const auto place = std::ranges::lower_bound(entries_, *marker_, {}, &Entry::nanostamp);
        // Inserted at its place in the order, with both pointers null, which makes CreateItem
        // choose the marker's template. OnUpdate finds the item by this same identifier.
        entries_.insert(place, {*marker_, fmt::format("{}_NoSender", *marker_)});
    }

    std::unordered_set<std::string> kept;
    for (const Entry& entry : entries_) kept.insert(entry.identifier);
    std::erase_if(items_, [&](const auto& item) {
        if (kept.contains(item.first)) return false;
        if (item.second) DestroyNow(item.second->Object());
        return true;
    });
    // The count of a request changes while it is shown, so its existing item is drawn again. New
    // items get their data in CreateItem.
    for (const Entry& entry : entries_) {
        const auto item = items_.find(entry.identifier);
        if (entry.request && item != items_.end() && item->second) item->second->Init(*entry.request);
    }
    // Enough for the first look. OnUpdate adds the older ones, so that a long history doesn't hold
    // up one frame.
    constexpr int ItemsInView = 8;
    isComplete_ = CreateItems(ItemsInView);
    if (hasWritten) {
        lines.SetPosition({0, 0});
    } else if (itemInView) {  // new lines don't push away what the player reads, or is about to give
        // The new items have to be laid out before heights are measured again.
        Engine::Layout::ArrangeNow(Part("Lines"));
        const float hidden = lines.Content().Size().y - lines.Viewport().Size().y;
        // The position is a share of the hidden height, counted from 0 at the end. With content of
        // 1500 in a view of 500, 1000 is hidden, so an item that has moved from 300 to 400 above
        // the end adds 0.1.
        lines.SetPosition({0, lines.Position().y + (HeightOf(*itemInView, lines) - heightInView) / hidden});
    }
    hasRefreshed_ = true;
    Part("Silence").SetActive(entries_.empty() && Clans().HasLoadedMessages());
    Part("Hourglass").SetActive(entries_.empty() && !Clans().HasLoadedMessages());
    ClearDeliveredLine();
    MarkAsSeen();
}

bool ClanChat::CreateItems(int count) {
    for (std::size_t i = entries_.size(); i-- > 0;) {
        const Entry& entry = entries_[i];
        if (items_.contains(entry.identifier)) continue;
        // The count is tested when one more missing entry is found. With a count of 4, four
        // missing entries give true, and a fifth gives false.
        if (count-- <= 0) return false;
        ClanChatItem* item = CreateItem(entry);
        const auto isBefore = [&](const Entry& other) { return items_.contains(other.identifier); };
        // Entries without an item have no child yet, so the index is the number of earlier entries
        // that have one. If entries 2 and 9 have items, entry 5 gets index 1, between them.
        item->Object().SetSiblingIndex(static_cast<int>(
            std::count_if(entries_.begin(), entries_.begin() + static_cast<std::ptrdiff_t>(i), isBefore)));
        items_[entry.identifier] = item;
    }
    return true;
}

ClanChatItem* ClanChat::CreateItem(const Entry& entry) {
    const char* prefab = entry.message   ? ClanChatItem::TemplateFor(*entry.message)
                         : entry.request ? "screens/Clans/Request"
                                         : "screens/Clans/Marker";
    auto& item = Instantiate(Engine::Template::Require(prefab), &Part("Lines/Items")).Require<ClanChatItem>();
    if (entry.message) item.Init(*entry.message);
    if (entry.request) {
        item.Init(*entry.request);
        // Keeps the identifier and not the pointer, as the manager's list can change before the
        // player taps. CbDonate looks the request up again.
        item.Selected.Add(this, [this, id = entry.request->identifier] { CbDonate(id); });
    }
    return &item;
}

void ClanChat::OnUpdate(float) {
    constexpr int ItemsInFrame = 4;
    if (!isComplete_) {
        isComplete_ = CreateItems(ItemsInFrame);
        // Scrolling waits for the frame after the last item was created, since items added above
        // or below would move the marker.
        return;
    }
    // The flag is set even if there is no marker, so a marker that comes later doesn't pull the
    // player away. OnEnable allows it once more.
    if (std::exchange(hasScrolledToNewMessages_, true) || !marker_) return;
    const auto item = items_.find(fmt::format("{}_NoSender", *marker_));
    if (item == items_.end()) return;
    Engine::Layout::ArrangeNow(Part("Lines"));
    auto& lines = Part<Engine::ScrollView>("Lines");
    const Engine::RectTransform& marker = item->second->Object().GetRectTransform();
    UIUtils::VerticalScrollRectFocusItem(lines, marker, lines.Viewport().Size().y / 2 - marker.Size().y);  // at the top
}

void ClanChat::MarkAsSeen() {
    // An empty list has no last entry whose stamp could be saved.
    if (!AccountManager::CanChangePlayerSave() || entries_.empty()) return;
    ClanSaveData& save = Save();
    save.SetSeenMessagesCount(static_cast<std::int32_t>(Clans().ClanSummary().messageCount));
    // The entries are sorted, and the marker is kept only with an entry at or after it, so the
    // last one is a real message or request.
    save.SetTimestampLastSeenMessage(entries_.back().nanostamp);
    std::int64_t filled = save.TimestampHasSeenFilledRequestsUpto();
    for (const ClanResourceRequest& request : Clans().ClanResourceRequests()) {
        // The stamp can rise but not fall. ListEntries uses it at a later opening to leave out
        // filled requests that were shown before.
        if (request.count >= request.max) filled = std::max(filled, request.nanostamp);
    }
    save.SetTimestampHasSeenFilledRequestsUpto(filled);
}

// The line stays in its field until the server has it, so that nobody writes it again.
void ClanChat::CbNewChatLine(const std::string& written) {
    auto& line = Part<Engine::TextInput>("Write");
    // The field is locked while a line is on its way, so a second call meanwhile sends nothing.
    if (!line.IsInteractable()) return;
    const std::string text(Engine::Trim(written));  // as the server does, too: keyboards add a space to each word
    const bool isVisible = StringExtensions::IsVisible(text);
    line.SetText(isVisible ? text : "");
    if (!isVisible) return;
    const auto setSending = [this](bool isSending) {
        Part<Engine::TextInput>("Write").SetInteractable(!isSending);
        UIUtils::SetWaiting(Part<Button>("Send"), isSending);
    };
    setSending(true);
    // Remembered twice: the copy goes with the answer, while the member outlives a failed request.
    // The text then stays in the field, and ClearDeliveredLine can still find out that the line
    // has arrived. It is 0 in a chat without messages.
    const std::int64_t after = Clans().ClanMessages().empty() ? 0 : Clans().ClanMessages().back().nanostamp;
    newestBeforeLine_ = after;
    Server()
        .ClanSendMessage(text)
        .Then(this,
              [this, text, after] {
                  Clans().ShowWritten(text, after);
                  Part<Engine::TextInput>("Write").SetText("");
                  newestBeforeLine_.reset();
              })
        .Catch([](std::exception_ptr) {})
        .Finally(this, [setSending] { setSending(false); });
}

// The server can have a line though its answer was lost.
void ClanChat::ClearDeliveredLine() {
    auto& line = Part<Engine::TextInput>("Write");
    // A focused field is left alone, since the player may be editing it. The stamp is there only
    // after a line was sent and not yet confirmed, and it tells HasWritten where to begin.
    if (line.IsFocused() || !newestBeforeLine_ || !Clans().HasWritten(line.Text(), *newestBeforeLine_)) return;
    line.SetText("");
    newestBeforeLine_.reset();
}

// --- Materials

void ClanChat::CbDonate(std::int64_t request) {
    const auto& requests = Clans().ClanResourceRequests();
    const auto found = std::ranges::find(requests, request, &ClanResourceRequest::identifier);
    // The request can have gone from the list since its item was created.
    if (found == requests.end()) return;
    Audio().PlaySfx(SFX::GEMS);
    Clans().Donate(*found);
}

void ClanChat::CbRequest() const {
    const std::int64_t seconds = Save().DurationUntilNextResourceRequestAvailable();
    if (seconds <= 0) return SwitchView(View::MATERIAL_REQUEST);
    UI::OpenTextMessagePopup(UI::TextMessageConfig{{"UI_CLANLAYER_COOLDOWN_IN_PROGRESS"},
                                                   {"UI_CLANLAYER_REQUEST_AVAILABLE_IN_%@", {FormatMinutes(seconds)}}});
}

// New members wait for their first quests. Returns 0 if they don't.
static std::int64_t SecondsUntilQuests() {
    const ClanPlayer* me = Clans().ClanPlayer();
    const std::int64_t now = Now().UnixSeconds();
    // The stamp is in nanoseconds and is cut to whole seconds. A stamp of 90.5 seconds at a time
    // of 60 gives 30, and a time that has passed gives 0.
    return me ? std::max<std::int64_t>(me->canJoinQuestsNanostamp / 1'000'000'000 - now, 0) : 0;
}

void ClanChat::CbClanQuest() const {
    if (SecondsUntilQuests() == 0) return GameManager::Instance()->ChangeGameState(GameStateId::ClanQuests);
    // There is a clan player here, since SecondsUntilQuests returns 0 without one.
    OpenClanQuestsWaitingPeriodPopup(Clans().ClanPlayer()->canJoinQuestsNanostamp);
}

void ClanChat::UpdateClanQuestWaitingTimer() const {
    const std::int64_t seconds = SecondsUntilQuests();
    Part("Quests/Start").SetActive(seconds > 0);
    if (seconds > 0) Part<Label>("Quests/Start/Number").SetMarkup(FormatUtils::FormatSeconds(seconds).text);
}

// Uses the same duration as CbRequest, so that the look of the button agrees with what a tap does.
// At 0 or below, the player can ask.
void ClanChat::UpdateRequestButton() const {
    const std::int64_t seconds = Save().DurationUntilNextResourceRequestAvailable();
    Part<Button>("Ask").SetGrey(seconds > 0);
    Part("Ask/Badge").SetActive(seconds <= 0);
    Part("Wait").SetActive(seconds > 0);
    if (seconds > 0) Part<Label>("Wait/Number").SetMarkup(FormatMinutes(seconds).text);
}

void ClanChat::DrawBadges() const {
    const bool isOwner = Clans().ClanPlayer() && Clans().ClanPlayer()->rank == ClanPlayerRank::Owner;
    const auto applicants = std::ranges::count(Clans().ClanPlayers(), ClanPlayerRank::Applicant, &ClanPlayer::rank);
    // Applicants are counted for the owner alone. Other ranks get 0.
    Part<UI::RedBadge>("Members/Badge").Draw(isOwner ? static_cast<int>(applicants) : 0);
    const bool hasQuests = GameManager::Instance()->CanEnterState(GameStateId::ClanQuests);
    Part("Quests").SetActive(hasQuests);
    if (!hasQuests) return;
    Part<UI::RedBadge>("Quests/Badge").Draw(BadgeUtils::GetClanQuestBadgeCount());
    UpdateClanQuestWaitingTimer();
}

void ClanChat::EachSecond() {
    if (!GameManager::PlayerSave()) return;
    for (const auto& [id, item] : items_) {
        if (item) item->UpdateTimeText();
    }
    UpdateRequestButton();
    UpdateClanQuestWaitingTimer();
}

}  // namespace Qarn
