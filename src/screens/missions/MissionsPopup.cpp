/*
 * Runs one mission slot from the offer, through the time its cards are away, to the claim of its
 * rewards. Init fetches the mission and calls Draw, which reads the slot's state and shows either
 * the offer or the deployed cards; OnUpdate draws again when an active mission changes state. In
 * an offer, dragging and the two fill buttons change the card slots, the success rate follows, and
 * Deploy hands the chosen cards to the missions manager. Once the mission is over, StartConclusion
 * waits a moment and Conclude completes the slot and shows the result. The state last drawn
 * decides how the popup reacts to later changes.
 */
#include "screens/missions/MissionsPopup.h"

#include <algorithm>

#include "config/LibMissionsData.h"
#include "config/LibVIPData.h"
#include "engine/base/Chance.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"
#include "quests/MissionsManager.h"
#include "quests/QuestEvents.h"
#include "screens/missions/MissionCardSlot.h"
#include "screens/missions/MissionsGenericTitle.h"
#include "shell/Game.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/deck/CardPanner.h"
#include "ui/cards/deck/DeckManipulator.h"
#include "ui/kit/MeterView.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/rewards/ClaimedRewardsDisplayer.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::Button, Engine::Label;
using GameConfigs::LibVIP;

ENGINE_COMPONENT(MissionsPopup);

void MissionsPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    // The position in this list is what links a slot to the mission: slot i shows entry i of the
    // mission's card slots, and Fill puts card i into it.
    cardSlots_ = deckManipulator_->Object().GetAllInChildren<MissionCardSlot>(Engine::Search::All);
    for (MissionCardSlot* slot : cardSlots_) {
        slot->OnCardDraggedOut.Add(
            this, [this](CardSlot&, DraggableCardView& view) { ShowInsertableSlots(&view.GetCardView().GetCard()); });
    }
    Part<CardPanner>("Owned").CardDraggedOut.Add(
        this, [this](DraggableCardView& view) { ShowInsertableSlots(&view.GetCardView().GetCard()); });
    deckManipulator_->CardSelected.Add(this, &MissionsPopup::ShowInsertableSlots);
    deckManipulator_->DragChanged.Add(this, [this](bool isDragging) {
        // A null card matches no slot, so this stops the pulse of all of them when the drag ends.
        if (!isDragging) ShowInsertableSlots(nullptr);
        // A second finger must not put the card that is dragged into a slot.
        for (const char* button : {"AutoFill", "SmartFill"}) Part<Button>(button).SetInteractable(!isDragging);
    });
    deckManipulator_->DeckUpdated.Add(this, &MissionsPopup::UpdateSuccessRate);
    Part<Button>("AutoFill").Clicked.Add(this, &MissionsPopup::AutoFill);
    Part<Button>("SmartFill").Clicked.Add(this, &MissionsPopup::SmartFill);
    Part<Button>("Deploy").Clicked.Add(this, &MissionsPopup::Deploy);
    Part<Button>("Conclude").Clicked.Add(this, &MissionsPopup::StartConclusion);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    // The offer may be another one now.
    evtSlot_.SubscribeOn(MissionsRefreshedEvent::Name,
                         {this, [this](const auto&) {
                              // Only an offer is closed. Cards that are away or back belong to a
                              // mission that has begun, so its popup stays. Before the first Draw
                              // the state is empty, which differs from both values and closes the
                              // popup too.
                              if (drawnState_ != MissionState::Active && drawnState_ != MissionState::Over) {
                                  Close();
                              }
                          }});
}

// The key must belong to a slot with a mission, because mission_ is read at once. Draw comes last:
// it needs both the key and the mission.
void MissionsPopup::Init(const std::string& slotKey) {
    slotKey_ = slotKey;
    mission_ = Missions().GetMissionForSlot(slotKey);
    Part<Label>("Title").SetKey({MissionsGenericTitle::GetKey(mission_->rewards)});
    for (const RewardItem& reward : mission_->rewards) {
        AddItem(Part("Rewards"), reward,
                {.isShowAmount = true, .forceAmount = true, .interactionType = ResourceItemInteractionType::TOOL_TIP});
    }
    Draw();
}

// --- What it shows

void MissionsPopup::Draw() {
    // The state is kept so that OnUpdate and the refresh event can compare with what is on the
    // screen, not with what the manager says by then.
    drawnState_ = Missions().GetSlotState(slotKey_);
    const bool isActive = drawnState_ == MissionState::Active, isOver = drawnState_ == MissionState::Over;
    Part("NoCards").SetActive(false);
    constexpr std::size_t MostSlotsBesideFriends = 2;
    // Two card slots still leave the friends visible, three hide them.
    Part("Friends").SetActive(mission_->cardSlots.size() <= MostSlotsBesideFriends);
    for (const char* part : {"Owned", "AutoFill", "SmartFill", "Deploy"}) Part(part).SetActive(!isActive && !isOver);
    // A player whose VIP level lacks the smart fill still sees its button, locked, as long as some
    // level grants it. If no level does, the button is hidden.
    const bool hasSmartFill = VipManager::CurrentVip().smartFill || VipManager::LevelWith(&LibVIP::smartFill) > 0;
    // This may only hide. Setting the part to hasSmartFill would bring the button back for a
    // mission that is active or over.
    if (!hasSmartFill) Part("SmartFill").SetActive(false);
    for (const char* part : {"Conclude", "Light"}) Part(part).SetActive(isOver);
    deckManipulator_->Object().Require<Engine::CanvasGroup>().SetInteractable(!isActive && !isOver);
    isActive || isOver ? DrawDeployment() : DrawOffer();
    DrawTime();
    // Has to follow the drawing of the slots, as the score is summed from the cards in them.
    UpdateSuccessRate();
}

void MissionsPopup::DrawOffer() const {
    for (std::size_t i = 0; i < cardSlots_.size(); ++i) {
        // Slots beyond those the mission has get null: with two card slots in the mission, the
        // third and later views are given none.
        cardSlots_[i]->Init(i < mission_->cardSlots.size() ? &mission_->cardSlots[i] : nullptr);
    }
    std::vector<const Card*> cards = Missions().GetAvailableCards();
    // A card stays in the list if at least one slot takes it. The slots are set up before this, so
    // they answer for this mission.
    std::erase_if(cards, [this](const Card* card) {
        return std::ranges::none_of(cardSlots_, [&](const MissionCardSlot* slot) { return slot->IsInsertable(*card); });
    });
    Part<CardPanner>("Owned").SetCards(cards);
    Part("NoCards").SetActive(cards.empty());
    // Grey, but not switched off: a click still has to reach SmartFill, which tells the VIP level
    // that is needed.
    Part<Button>("SmartFill").SetGrey(!VipManager::CurrentVip().smartFill);
    Part("SmartFill/Lock").SetActive(!VipManager::CurrentVip().smartFill);
}

void MissionsPopup::DrawDeployment() const {
    constexpr float Middle = -610;  // there are no other cards below them
    deckManipulator_->Object().GetRectTransform().SetAnchoredPosition({0, Middle});
    const std::vector<const Card*> cards = MissionsManager::GetCardsOnMission(slotKey_);
    for (std::size_t i = 0; i < cardSlots_.size(); ++i) {
        // Slots without a card are hidden here, and CardsInSlots skips hidden ones, so the score
        // counts just the deployed cards.
        cardSlots_[i]->Object().SetActive(i < cards.size());
        if (i < cards.size()) cardSlots_[i]->InsertCard(*cards[i]);
    }
}

void MissionsPopup::DrawTime() const {
    if (drawnState_ == MissionState::Over) return Part<Label>("Time").SetKey({"UI_MISSIONSLAYER_OVER"});
    const auto finishDate = Missions().GetFinishDate(slotKey_);
    // With a finish date this is the time left, without one the full duration that the offer
    // promises.
    const Engine::TimeSpan time = finishDate ? *finishDate - Now() : mission_->duration;
    Part<Label>("Time").SetKey({finishDate ? "UI_MISSIONSLAYER_BACK_IN" : "UI_MISSIONSLAYER_DURATION"},
                               {FormatUtils::FormatTimeSpan(time)});
}

// The cards may come back while the player looks at them.
void MissionsPopup::OnUpdate(float) {
    if (drawnState_ != MissionState::Active) return;
    // While the mission goes on only the time is redrawn. Once the state differs, Draw switches
    // the whole popup and stores the new state, which ends these checks.
    Missions().GetSlotState(slotKey_) == MissionState::Active ? DrawTime() : Draw();
}

void MissionsPopup::UpdateSuccessRate() const {
    constexpr float PointerDuration = 0.3f;
    std::int32_t score = 0;
    // An empty slot adds nothing: scores of 120 and 80 beside an empty slot give 200.
    for (const Card* card : CardsInSlots()) score += card ? card->Score() : 0;
    const std::int32_t rate = Missions().CalculateSuccessRateForScore(slotKey_, score);
    Part<UI::MeterView>("Meter").Draw(static_cast<float>(score), static_cast<float>(mission_->score), PointerDuration);
    Part<Label>("SuccessRate").SetKey({"UI_MISSIONSLAYER_SUCCESS_RATE"}, {rate});
    // A deck without any chance of success can't be sent off.
    Part<Button>("Deploy").SetInteractable(rate > 0);
}

void MissionsPopup::ShowInsertableSlots(const Card* card) const {
    for (MissionCardSlot* slot : cardSlots_) slot->SetPulse(card && slot->IsInsertable(*card));
}

// --- Cards

MissionCardFilling::Cards MissionsPopup::CardsInSlots() const {
    MissionCardFilling::Cards cards;
    for (const MissionCardSlot* slot : cardSlots_) {
        // Fill uses the positions of this result as slot indexes, so hidden slots must come after
        // the visible ones; a gap would shift the cards behind it.
        if (!slot->Object().IsActiveSelf()) continue;
        cards.push_back(slot->IsFilled() ? &slot->GetDraggableCardView()->GetCardView().GetCard() : nullptr);
    }
    return cards;
}

// Puts these cards into empty slots.
void MissionsPopup::Fill(const MissionCardFilling::Cards& cards) const {
    for (std::size_t i = 0; i < cards.size(); ++i) {
        // A null means that no card was found for this slot. A filled slot keeps its card, which
        // lets AutoFill pass on a list that includes the player's own choice.
        if (!cards[i] || cardSlots_[i]->IsFilled()) continue;
        // Taken out of the list of owned cards first, so that the card isn't offered there while
        // it lies in a slot.
        Part<CardPanner>("Owned").RemoveCard(cards[i]->CardDescriptor().Ident());
        deckManipulator_->InsertIntoDeck(*cards[i], *cardSlots_[i]);
    }
    UpdateSuccessRate();
}

void MissionsPopup::AutoFill() const {
    deckManipulator_->ResetClickedCards();
    const MissionCardFilling::Cards chosen = CardsInSlots();
    MissionCardFilling::Cards others = Missions().GetAvailableCards();
    // Cards in the slots aren't deployed yet, so the manager may still count them as available.
    // They are removed by ident, or one card could be chosen for two slots.
    std::erase_if(others, [&](const Card* card) {
        return std::ranges::any_of(chosen, [&](const Card* other) {
            return other && other->CardDescriptor().Ident() == card->CardDescriptor().Ident();
        });
    });
    Fill(MissionCardFilling::AutoFill(*mission_, chosen, std::move(others)));
}

void MissionsPopup::SmartFill() const {
    if (!VipManager::CurrentVip().smartFill) {
        UI::OpenTextMessagePopup(UI::TextMessageConfig{
            {"UI_MISSIONSLAYER_SMART_FILL"},
            {"UI_VIP_LEVEL_REQUIRED_TO_UNLOCK_FEATURE", {VipManager::LevelWith(&LibVIP::smartFill)}}});
        return;
    }
    // Unlike AutoFill, this starts from nothing: the slots are emptied first, so the whole deck
    // can be chosen anew and Fill finds room for it.
    deckManipulator_->TakeOutAllCardsFromDeck();
    Fill(MissionCardFilling::SmartFill(*mission_, Missions().GetAvailableCards()));
}

// --- The mission

void MissionsPopup::Deploy() {
    MissionsManager::CardIdents idents;
    for (const Card* card : CardsInSlots()) {
        // Empty slots are dropped, so a mission can start with fewer cards than it has slots.
        if (card) idents.emplace_back(card->CardDescriptor().Ident());
    }
    Missions().AssignSlot(slotKey_, std::move(idents));
    Close();
}

// The less certain the end is, the longer it takes.
void MissionsPopup::StartConclusion() {
    constexpr float Certain = 0.5f, Uncertain = 2.5f, Random = 0.9f;
    const std::int32_t score = MissionsManager::GetCumulativeScore(MissionsManager::GetCardsOnMission(slotKey_));
    // Only a rate of exactly 100 is certain. If the random part is 0.5, the wait is 0.5 + 0.9 *
    // 0.5 = 0.95 then, and 2.95 for any lower rate.
    const bool isCertain = Missions().CalculateSuccessRateForScore(slotKey_, score) == 100;
    // Keeps a second click from starting another conclusion during the wait.
    Part<Button>("Conclude").SetInteractable(false);
    Part("Hourglass").SetActive(true);
    conclusion_ = Engine::Tween::Call((isCertain ? Certain : Uncertain) + Random * Engine::Chance::Float(), this,
                                      &MissionsPopup::Conclude);
}

void MissionsPopup::Conclude() {
    // The player may have closed the popup during the wait. The slot isn't completed then.
    if (!IsOpen()) return;
    const GlobalNotifier::Hold hold;  // until the popup has frozen the bars that the rewards fly to
    const auto conclusion = Missions().CompleteSlot(slotKey_);
    // Without a conclusion there is nothing to show, so the popup just closes.
    if (!conclusion) return Close();
    // Both outcomes open something on top of this popup, which closes only after that is done.
    const Callback close = {this, &MissionsPopup::Close};
    if (conclusion->isSuccess) {
        ClaimedRewardsDisplayer::DisplayClaimedRewardsWithGainedLootPopup(conclusion->rewards, close);
    } else {
        UI::OpenTextMessagePopup(
            UI::TextMessageConfig{{"UI_MISSIONSLAYER_FAILURE_TITLE"}, {"UI_MISSIONSLAYER_FAILURE_TEXT"}})
            .SetCloseFinished(close);
    }
}

void MissionsPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("deckManipulator", deckManipulator_);
}

MissionsPopup& OpenMissionsPopup(const std::string& slotKey) { return UI::OpenPopup<MissionsPopup>(slotKey); }

}  // namespace Qarn
