/*
 * Draws one quest slot and carries out its buttons. Init ties the view to a slot key and has to
 * come before Draw, which reads the slot from the player's save and sets up the parts again only
 * if the state or the saved form of the quest differs from the last drawing. Waiting is the
 * exception: its countdown and skip price are renewed at each Draw. Claiming, skipping and
 * abandoning go through the quest manager and then call Draw, so that the result shows at once.
 */
#include "screens/quests/QuestSlotView.h"

#include <fmt/format.h>

#include "config/LibQuestsData.h"
#include "config/LibVIPData.h"
#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/input/Gestures.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "quests/QuestManager.h"
#include "save/PlayerSaveData.h"
#include "screens/quests/QuestSlotViewIcon.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/purchases/Purchase.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/ResourceItemView.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Button, Engine::Image, Engine::Label;

ENGINE_COMPONENT(QuestSlotView);

static QuestManager& Quests() { return *GameManager::Instance()->QuestManager(); }

// Can return null, which StateOf reads as Unavailable. The drawing methods dereference the result,
// because they run only in states that imply a progress.
static QuestSlotProgress* ProgressOf(const std::string& slotKey) {
    return PlayerSave().GetQuestsProgress().GetQuestSlotProgress(slotKey);
}

void QuestSlotView::OnCreate() {
    // Titles have names of cards and enemies in them.
    LocalizationManager::Instance().OnLocalizationUpdated.Add(this, [this] { drawn_.reset(); });
    Part<Engine::TapGesture>("Glow").Tapped.Add(this, [this](Engine::Gesture&) { Claim(); });
    Part<Button>("Claim").Clicked.Add(this, &QuestSlotView::Claim);
    Part<Button>("Abandon").Clicked.Add(this, &QuestSlotView::Abandon);
    // The cost is asked for inside the callback, since slotKey_ comes from Init and the cost can
    // change from one skip to the next. Without a cost there is no purchase.
    PayOnSecondTap(Part<Button>("Skip"), [this]() -> std::optional<Purchase> {
        const auto cost = Quests().GetSkipCost(slotKey_);
        if (!cost) return {};
        return Purchase{.price = {RewardItemType::GEMS, *cost, {}}, .logContext = "SkipQuest", .onSucceeded = [this] {
                            Quests().SkipQuest(slotKey_);
                            Draw();
                        }};
    });
}

// The key must be one that the configuration has.
const GameConfigs::LibQuestSlot& QuestSlotView::SlotData() const {
    return *Configuration().QuestsData().GetQuestSlotByKey(slotKey_);
}

void QuestSlotView::SetActive(std::string_view part, bool isActive) const { Part(part).SetActive(isActive); }

// Sets only what stays the same for the slot, whatever quest it holds. The rest waits for Draw.
void QuestSlotView::Init(const std::string& slotKey) {
    slotKey_ = slotKey;
    Part<Label>("Name").SetKey({SlotData().titleKey});
    Part<ResourceItemView>("Reward").Init(
        SlotData().reward,
        {.isShowAmount = true, .forceAmount = true, .interactionType = ResourceItemInteractionType::DETAILED_POPUP});
}

// A quest in the slot decides before the date does. Without a quest, a date in the future means
// Waiting, while a missing or past date means Unavailable.
QuestSlotView::State QuestSlotView::StateOf(const std::string& slotKey) {
    const QuestSlotProgress* progress = ProgressOf(slotKey);
    if (!progress) return State::Unavailable;
    if (const Quest* quest = progress->Quest()) return quest->IsCompleted() ? State::Completed : State::InProgress;
    const bool waits = progress->Date() && *progress->Date() > Now();
    return waits ? State::Waiting : State::Unavailable;
}

QuestSlotView::Look QuestSlotView::CurrentLook() const {
    const QuestSlotProgress* progress = ProgressOf(slotKey_);
    const Quest* quest = progress ? progress->Quest() : nullptr;
    // The quest is compared as printed JSON, so a change in anything it saves, such as its
    // progress, leads to a new drawing.
    return {StateOf(slotKey_), quest ? PrintJson(quest->Save()) : ""};
}

void QuestSlotView::Draw() {
    const Look look = CurrentLook();
    // An empty drawn_ differs from every look. That forces a full drawing the first time and after
    // a change of language.
    if (drawn_ != look) {
        drawn_ = look;
        const bool hasQuest = look.state == State::InProgress || look.state == State::Completed;
        for (const char* part : {"Icon", "Title", "Progress"}) SetActive(part, hasQuest);
        SetActive("Abandon", look.state == State::InProgress);
        for (const char* part : {"Claim", "Glow"}) SetActive(part, look.state == State::Completed);
        // These start hidden, because DrawQuest and DrawWaiting below show them again where they
        // apply. The order matters.
        for (const char* part : {"New", "Skip", "SkipLocked"}) SetActive(part, false);
        for (const char* part : {"Wait", "WaitIcon"}) SetActive(part, !hasQuest);
        // Both states imply a quest, so neither the progress nor its quest is null here.
        if (hasQuest) DrawQuest(*ProgressOf(slotKey_)->Quest(), look.state == State::Completed);
        if (look.state == State::Unavailable) Part<Label>("Wait").SetKey({"UI_QUESTLAYER_UNAVAILABLE"});
    }
    // Stands outside the comparison, because the time left changes while the look stays equal.
    if (look.state == State::Waiting) DrawWaiting();
}

void QuestSlotView::DrawQuest(Quest& quest, bool isCompleted) const {
    QuestSlotProgress& progress = *ProgressOf(slotKey_);
    SetActive("New", progress.unseen);
    // The flag belongs to the slot and not to the quest, so clearing it doesn't change the look:
    // "New" stays visible until the next full drawing. A completed quest keeps its flag.
    if (!isCompleted) progress.unseen = false;
    Part<QuestSlotViewIcon>("Icon").DrawIcon(quest);
    const Brimwick::LocTextConfig title = quest.Title();
    const Brimwick::LocTextConfig steps =
        isCompleted ? Brimwick::LocTextConfig{"UI_NOTIFICATIONDISPLAYLAYER_QUEST_COMPLETE"} : quest.ProgressText();
    Part<Label>("Title").SetKey({title.textKey}, title.textArgs);
    Part<Label>("Progress/Number").SetKey({steps.textKey}, steps.textArgs);
    Part<Image>("Progress/Fill").SetFillAmount(quest.Progress());
}

void QuestSlotView::DrawWaiting() const {
    const Engine::TimeSpan left = *ProgressOf(slotKey_)->Date() - Now();
    Part<Label>("Wait").SetKey({"UI_QUESTLAYER_NEXT_QUEST_IN"}, {FormatUtils::FormatTimeSpan(left)});
    const auto cost = Quests().GetSkipCost(slotKey_);
    SetActive("Skip", cost.has_value());
    if (cost) return Part<Label>("Skip/Content/Text").SetText(fmt::to_string(*cost));
    // A higher VIP level may allow one more.
    const std::int32_t level = QuestManager::GetVipResetLevelByQuestSlotKey(
        slotKey_, QuestManager::GetDailyResetCountByQuestSlotKey(slotKey_) + 1);
    // If the level found is 5 and the player has 3, the lock appears with a 5. From level 5 on it
    // stays hidden.
    SetActive("SkipLocked", VipManager::VipLevel() < level);
    Part<Label>("SkipLocked/Text").SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {level});
}

// --- Buttons

void QuestSlotView::Claim() {
    const GlobalNotifier::Hold hold;  // until the popup has frozen the bars that the reward flies to
    const RewardItemList given = Quests().ClaimQuest(slotKey_);
    // An empty list means that nothing was given, so there is neither a popup nor a new drawing.
    if (given.empty()) return;
    ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(given);
    Draw();
}

void QuestSlotView::Abandon() {
    UI::YesNoPopupConfig config;
    config.titleConfig = {"UI_QUESTLAYER_ABANDON_TITLE"};
    // The text names the slot's whole delay from the configuration, not a remaining time.
    config.messageConfig = {"UI_QUESTLAYER_ABANDON_TEXT", {FormatUtils::FormatTimeSpan(SlotData().delay)}};
    config.onYesAction = {this, [this](UI::YesNoPopup& popup) {
                              Quests().AbandonQuest(slotKey_);
                              Draw();
                              popup.Close();
                          }};
    config.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    UI::OpenYesNoPopup(config);
}

}  // namespace Qarn
