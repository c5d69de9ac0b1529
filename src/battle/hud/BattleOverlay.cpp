/*
 * Connects the fight with the widgets of the battle screen, in both directions. Init subscribes to
 * the fight and to global events. FightStarted then fills all widgets through InitAndShow, and the
 * end, exit or restart of a battle leads to Hide. In between, OnUpdate polls the controllers on
 * each frame for cards, hero icons and the wave button, while waves, lives and rewards arrive as
 * events. Player input goes back to the fight's controllers, which own the state; the overlay
 * keeps only what it needs to notice changes. Points pass between the screen, the level and the UI
 * world through the two cameras.
 */
#include "battle/hud/BattleOverlay.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <span>
#include <utility>

#include "audio/AudioManager.h"
#include "battle/autoplay/AutoplayController.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hub/LifeController.h"
#include "battle/hub/ManaController.h"
#include "battle/hud/BattleBars.h"
#include "battle/hud/BattleCardBar.h"
#include "battle/hud/BattleCardController.h"
#include "battle/hud/BattlePausePanel.h"
#include "battle/hud/CallWaveButton.h"
#include "battle/hud/HeroIcon.h"
#include "battle/hud/ManaReward.h"
#include "battle/hud/TowerUpgradeBoxController.h"
#include "battle/input/BattleCameraController.h"
#include "battle/input/BattleTouchHandler.h"
#include "battle/scripting/CutSceneController.h"
#include "battle/towers/TowersController.h"
#include "battle/units/UnitsController.h"
#include "cards/Card.h"
#include "combat/BattleEvents.h"
#include "combat/BattleNumbers.h"
#include "engine/input/Keys.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/controls/Toggle.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "levels/scene/LevelLocationHolder.h"
#include "localization/LocRichText.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/VipManager.h"
#include "ui/bars/FloatingValue.h"
#include "ui/cards/details/CardDetailTooltip.h"
#include "ui/messages/TextMessagePopup.h"

namespace Qarn {

using Engine::Key, Engine::Keys, Engine::Vec2;

ENGINE_COMPONENT(BattleOverlay);

void BattleOverlay::Init(FightController& fight) {
    // Call this once for an overlay: the handlers below are added to the fight and to the buttons,
    // and a second call would add them again. It only connects things. Nothing is shown until
    // FightStarted fires.
    fight_ = &fight;
    fight_->FightStarted.Add(this, &BattleOverlay::InitAndShow);
    fight_->ContextClosed.Add(this, &BattleOverlay::CloseContext);
    fight_->EnemyRewarded.Add(this, &BattleOverlay::ShowManaReward);
    fight_->LastEnemyKilled.Add(this, &BattleOverlay::ShowLastBlow);
    fight_->WaveController().BonusManaEarned.Add(this, &BattleOverlay::ShowBonusMana);
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(BattleEndEvent::Name, {this, &BattleOverlay::Hide});
    evtSlot_.SubscribeOn(BattleExitEvent::Name, {this, &BattleOverlay::Hide});
    evtSlot_.SubscribeOn(BattleRestartEvent::Name, {this, &BattleOverlay::Hide});
    evtSlot_.SubscribeOn(this, &BattleOverlay::HandleWaveUpdated);
    evtSlot_.SubscribeOn(this, &BattleOverlay::HandleLifeUpdated);

    automatonToggle_->Changed.Add(this, [this](bool on) {
        on ? fight_->AutoplayController().SetAutoplayOn() : fight_->AutoplayController().SetAutoplayOff();
    });
    fastForward2xToggle_->Changed.Add(this, [this](bool) { UpdateSpeed(); });
    fastForward4xToggle_->Changed.Add(this, [this](bool) { UpdateSpeed(); });
    fastForward4xLocked_->Clicked.Add(this, &BattleOverlay::ExplainLockedSpeed);
    pauseButton_->Clicked.Add(this, &BattleOverlay::ShowPausePanel);
    pausePanel_->SetOnClosed({this, &BattleOverlay::HandlePausePanelClosed});
}

void BattleOverlay::InitAndShow() {
    // Starting from a hidden state makes a new fight safe to begin while the last one is still
    // shown: listeners get their BattleHiddenEvent, and the Esc processor is popped before it is
    // pushed again below.
    Hide();
    const LevelData& level = fight_->Level();
    // This also sets the maximum of the bar. Later wave events bring only a new value and reuse
    // that maximum, as those of the life bar do.
    waveBar_->UpdateBar(1, fight_->WaveController().WaveCount());
    if (fight_->WaveController().IsEndless()) Part<Engine::Image>("Waves/Fill").SetFillAmount(0);
    lifeBar_->UpdateBar(fight_->LifeController().CurrentLife(), level.Hearts());
    manaBar_->Init(fight_->ManaController().CurrentMana());
    cardBar_->Init(fight_->BattleCardsController().BattleCards());
    Brimwick::Extensions::DestroyChildrenImmediate(*heroIconsParent_);
    // The icons may sit under heroIconsParent_ or in the empty places of cards, which the card
    // bar's Init has just destroyed. Either way the pointers are stale now. An empty list also
    // makes UpdateHeroIcons begin again with the first hero.
    heroIcons_.clear();
    Brimwick::Extensions::DestroyChildrenImmediate(*callWaveButtonParent_);
    Brimwick::Extensions::DestroyChildrenImmediate(*manaRewardsParent_);
    SetAutomatonOff();
    PlayerSaveData* save = GameManager::PlayerSave();
    // Without a player save there is no avatar level to check, and the toggle is shown.
    automatonToggle_->Object().SetActive(!save || save->GetAvatarSaveData().GetAvatarLevel() >=
                                                      Constants::Autoplay::REQUIRED_AVATAR_LEVEL);
    SetFastForwardOff();
    const bool allows4x = VipManager::CurrentVip().allowFastForward4x;
    fastForward4xToggle_->Object().SetActive(allows4x);
    // The locked button takes the place of the toggle only if LevelWith gives a level above 0 that
    // it can name to the player. Otherwise neither of the two is shown.
    fastForward4xLocked_->Object().SetActive(!allows4x &&
                                             VipManager::LevelWith(&GameConfigs::LibVIP::allowFastForward4x) > 0);
    pausePanel_->SetTitleKey(level.TitleKey());
    isShown_ = true;
    UpdateVisibility();
    GameManager::Instance()->EscManager()->PushProcessor(*this);
    // Sent last, so that listeners find the bars filled and the overlay already registered for
    // Esc.
    GlobalNotifier::Instance().TriggerAndReport(BattleShownEvent(level.LevelId()));
}

void BattleOverlay::Hide() {
    // Several events can end the same battle, such as an end followed by an exit. The exchange
    // lets only the first call report BattleHiddenEvent; the later ones find false and merely
    // repeat the cleanup.
    const bool wasShown = std::exchange(isShown_, false);
    UpdateVisibility();
    dangerAnimator_->Play("Calm");
    GameManager::Instance()->EscManager()->PopProcessor(*this);
    if (wasShown) GlobalNotifier::Instance().TriggerAndReport(BattleHiddenEvent());
}

void BattleOverlay::ShowLastBlow(const UnitModel& enemy) {
    if (!hud_->IsActiveSelf() || !Engine::Window::Exists()) return;  // nobody watches
    fight_->SlowDown(1);
    fight_->BattleCameraController().ZoomTo(enemy.LevelPosition());
}

void BattleOverlay::UpdateVisibility() {
    // The order matters: while isShown_ is false, neither the level nor the cutscene controller of
    // the fight is asked.
    const bool isVisible = isShown_ && !fight_->Level().CutScene() && !fight_->CutSceneController().HidesOverlay();
    if (hud_->IsActiveSelf() == isVisible) return;
    // The box is closed while the HUD is still active, and only when the visibility really
    // changes, because this method runs on every frame.
    if (!isVisible) towerUpgradeBoxController_->CloseTowerUpgradeBox(false);
    hud_->SetActive(isVisible);
}

void BattleOverlay::CloseContext() {
    towerUpgradeBoxController_->CloseTowerUpgradeBox(true);
    for (HeroIcon* icon : heroIcons_) icon->Unselect();
}

void BattleOverlay::OnUpdate(float) {
    // Runs before the checks below, so that a cutscene can hide or reveal the HUD even while the
    // battle is paused. All the rest, keys included, waits for a visible HUD and a running battle.
    UpdateVisibility();
    if (!hud_->IsActiveSelf() || fight_->BattlePaused()) return;
    cardBar_->UpdateTick(fight_->ManaController().CurrentMana(),
                         fight_->TowersController().CardCooldownSpeedBonus() > 0,
                         fight_->BattleCardsController().ActiveCard());
    towerUpgradeBoxController_->UpdateTick();
    // Comes after the card bar's tick. A hero's card that has used its last cast has thus already
    // begun to clear its place when the icon is put there.
    UpdateHeroIcons();
    UpdateCallWaveButton();
    HandleKeys();
}

void BattleOverlay::HandleKeys() {
    if (Keys::WentDown(Key::Space)) CallWave();
    const std::vector<BattleCard>& cards = fight_->BattleCardsController().BattleCards();
    // Card 0 belongs to Digit1 and card 8 to Digit9; further cards have no key. The cast relies on
    // the digit keys having consecutive values.
    for (std::size_t i = 0; i < std::min<std::size_t>(cards.size(), 9); ++i) {
        if (Keys::WentDown(static_cast<Key>(static_cast<std::size_t>(Key::Digit1) + i))) TakeCard(cards[i]);
    }
}

// --- Cards

void BattleOverlay::TakeCard(const BattleCard& card) {
    // Read before the touch and the context are closed, so that it tells which card was held when
    // the key went down. Pressing the digit of the held card again stops after the closing and
    // doesn't take the card anew.
    const bool wasActive = &card == fight_->BattleCardsController().ActiveCard();
    fight_->BattleTouchHandler().CancelTouch();
    fight_->CloseContext();
    if (wasActive || card.RemainingCasts() == 0) return;
    if (!card.IsCastable(fight_->ManaController().CurrentMana())) return ShowWhyNotCastable(card);
    Audio().PlaySfx(SFX::CARD_SELECT);
    fight_->BattleCardsController().SetActiveCard(&card);
}

const BattleCard* BattleOverlay::CardAt(const Vec2& screenPoint) const {
    const BattleCardController* card = cardBar_->CardAt(ToUiWorld(screenPoint));
    return card ? &card->GetBattleCard() : nullptr;
}

Engine::SceneObject& BattleOverlay::ViewOf(const BattleCard& card) const { return cardBar_->Find(card)->Object(); }

void BattleOverlay::ShowWhyNotCastable(const BattleCard& card) {
    // Every refusal shakes the card, but a locked one gives no message. If several reasons hold,
    // frost is named before the cooldown, and the cooldown before the mana.
    cardBar_->Find(card)->Refuse();
    if (card.IsLocked()) return;
    if (card.Frozen()) {
        ShowMessage("UI_GAMEBAR_CARD_FROZEN");
    } else if (card.RemainingCooldown() > 0) {
        // Rounding up turns 2.3 seconds into 3, and the message never says 0 while some cooldown
        // is left.
        ShowMessage("UI_GAMEBAR_CARD_COOLDOWN", std::ceil(card.RemainingCooldown()));
    } else {
        ShowMessage("UI_TOWERUPGRADEBOX_NO_MANA");
    }
}

void BattleOverlay::ShowWhyNotHere(const BattleCard& card) {
    ShowMessage(card.GetCard().GetTowerType() ? "UI_GAMEBAR_NO_TOWER_SLOT" : "UI_GAMEBAR_NO_GROUND");
}

void BattleOverlay::ShowMessage(const char* key, float argument) {
    Audio().PlaySfx(SFX::BUZZ);
    message_->SetTextKeyWithFormat(key, {argument});
    messageAnimator_->Play("Show");
}

void BattleOverlay::ShowCardDetails(const BattleCard& card) {
    OpenCardDetailTooltip(card.GetCard(), cardBar_->Find(card)->Object().GetRectTransform());
}

// --- What happens in the fight

void BattleOverlay::HandleWaveUpdated(const WaveUpdatedEvent& event) {
    const std::int32_t count = fight_->WaveController().WaveCount();
    // A count of 0 or less selects the text for endless waves, which has no total.
    count > 0 ? banner_->SetTextKeyWithFormat("UI_GAMEBAR_WAVE", {event.NewValue(), count})
              : banner_->SetTextKeyWithFormat("UI_GAMEBAR_ENDLESS_WAVE", {event.NewValue()});
    bannerAnimator_->Play("Show");
}

void BattleOverlay::HandleLifeUpdated(const LifeUpdatedEvent& event) {
    dangerAnimator_->Play(event.NewValue() == 1 ? "LastLife" : "LifeLost");
}

void BattleOverlay::ShowManaReward(const UnitModel& enemy, std::int32_t mana) {
    if (!hud_->IsActiveSelf()) return;  // nobody plays
    // The reward appears under its parent's own coordinates, so the enemy's position goes from the
    // level to the UI world and then into the parent's space. This is a single conversion at the
    // start; Init gets a fixed point.
    Instantiate(manaRewardPrefab_, manaRewardsParent_.Get())
        .Init(mana, Vec2(manaRewardsParent_->ToLocal({LevelToUi(enemy.LevelPosition()), 0})));
    constexpr std::int32_t GoodReward = 25;  // such as that for a boss
    if (mana >= GoodReward) Audio().PlaySfx(SFX::COINS);
}

// --- Heroes and towers

void BattleOverlay::UpdateHeroIcons() {
    const auto& heroes = fight_->UnitsController().Heroes();
    // Icon i belongs to hero i, so only heroes beyond the present icons get one: with 2 icons and
    // 3 heroes, just the hero at index 2. This requires that new heroes are added at the end and
    // that none leaves the list during a fight.
    for (std::size_t i = heroIcons_.size(); i < heroes.size(); ++i) {
        // A hero whose card still has casts, or whose card isn't in the bar, gets no place there
        // and goes to the common parent.
        Engine::SceneObject* place = cardBar_->EmptyPlaceOf(heroes[i]->sourceCard);
        heroIcons_.push_back(&Instantiate(heroIconPrefab_, place ? place : heroIconsParent_.Get()));
        heroIcons_.back()->Init(*heroes[i]);
    }
    for (HeroIcon* icon : heroIcons_) icon->UpdateIcon();
}

HeroIcon* BattleOverlay::HeroIconAt(const Vec2& screenPoint) const {
    const Vec2 point = ToUiWorld(screenPoint);
    const auto icon = std::ranges::find_if(
        heroIcons_, [&](const HeroIcon* each) { return each->Object().GetRectTransform().ContainsPoint(point); });
    return icon == heroIcons_.end() ? nullptr : *icon;
}

void BattleOverlay::SelectHeroIcon(const UnitModel& hero) {
    for (HeroIcon* icon : heroIcons_) {
        if (&icon->Hero() == &hero) icon->Select();
    }
}

void BattleOverlay::ShowTowerUpgradeBox(TowerModel& tower) {
    towerUpgradeBoxController_->ShowTowerUpgradeBox(*fight_, tower);
}

// --- The next wave

void BattleOverlay::UpdateCallWaveButton() {
    const WaveController& waves = fight_->WaveController();
    const bool canCall = waves.CanCallWave();
    // A button stands for one wave index. Once the wave has moved on, by a call or by itself, the
    // old button has to leave even if another wave can be called already.
    if (activeCallWaveButton_ && (!canCall || waves.CurrentWaveIndex() != callWaveIndex_)) {
        activeCallWaveButton_->Kill();
    }
    // After a wave of a single enemy the next one can be called at once. Its button waits until the last one has gone,
    // so that a double tap doesn't call both.
    if (!canCall || (activeCallWaveButton_ && activeCallWaveButton_->IsLeaving())) return;
    const float secondsLeft = waves.WaveTime() - fight_->BattleTimer().BattleTime();
    if (!activeCallWaveButton_) {
        activeCallWaveButton_ = &Instantiate(callWaveButtonPrefab_, callWaveButtonParent_.Get());
        activeCallWaveButton_->Init(!fight_->BattleStarted());
        activeCallWaveButton_->Clicked.Add(this, &BattleOverlay::CallWave);
        callWaveIndex_ = waves.CurrentWaveIndex();
        callWaveSeconds_ = secondsLeft;
    }
    // The time left when the button appeared counts as the whole. If that was 20 seconds and 5 are
    // left, the fill is 1 - 5 / 20 = 0.75. Before the battle has started the fill isn't touched.
    if (fight_->BattleStarted()) activeCallWaveButton_->SetFillPercent(1 - secondsLeft / callWaveSeconds_);
}

void BattleOverlay::CallWave() {
    // The button's click and the space bar both end up here, so this check keeps either from
    // calling a wave through a button that is already on its way out.
    if (!activeCallWaveButton_ || activeCallWaveButton_->IsLeaving()) return;
    fight_->WaveController().CallWaveButtonClicked();
}

void BattleOverlay::ShowBonusMana(std::int32_t mana) {
    Instantiate(floatingValuePrefab_, callWaveButtonParent_.Get()).Init(mana, FloatingValueType::BONUS_MANA, {0, 200});
}

// --- Auto-play, speed and pause

void BattleOverlay::SetAutomatonOn() { automatonToggle_->SetOn(true); }
void BattleOverlay::SetAutomatonOff() { automatonToggle_->SetOn(false); }

void BattleOverlay::UpdateSpeed() {
    // The 4x toggle wins if both are on. With both off, the fight gets false along with the factor
    // 2.
    const bool isFastest = fastForward4xToggle_->IsOn(), isFast = isFastest || fastForward2xToggle_->IsOn();
    fight_->HandleFastForwardToggle(isFast, isFastest ? 4 : 2);
    // Who has found it needs no lesson.
    TutorialSaveData* save = isFast && GameManager::PlayerSave() ? &PlayerSave().GetTutorialSaveData() : nullptr;
    if (save && !save->HasCompletedTutorialSection(TutorialSectionId::BATTLE_7)) {
        save->AddCompletedTutorialSection(TutorialSectionId::BATTLE_7);
    }
}

void BattleOverlay::SetFastForwardOff() {
    fastForward2xToggle_->SetOn(false);
    fastForward4xToggle_->SetOn(false);
}

void BattleOverlay::SetFastForwardOn() {
    (VipManager::CurrentVip().allowFastForward4x ? fastForward4xToggle_ : fastForward2xToggle_)->SetOn(true);
}

void BattleOverlay::ExplainLockedSpeed() {
    // Closing the popup resumes the battle through HandlePausePanelClosed. A battle that was
    // already paused for another reason must not be resumed that way, so no popup opens then.
    if (fight_->BattlePaused() || fight_->ShouldEndBattle()) return;
    fight_->PauseBattle();
    const std::int32_t level = VipManager::LevelWith(&GameConfigs::LibVIP::allowFastForward4x);
    UI::OpenTextMessagePopup({{"UI_VIP_FF_4X"}, {"UI_VIP_LEVEL_REQUIRED_TO_UNLOCK_FEATURE", {level}}})
        .SetCloseFinished({this, &BattleOverlay::HandlePausePanelClosed});
}

void BattleOverlay::ShowPausePanel() {
    // The pause button, Esc and the app going to the background all lead here, possibly in quick
    // succession. The check for a paused battle keeps the panel from being opened a second time.
    if (!fight_->BattleInitialized() || fight_->BattlePaused() || fight_->ShouldEndBattle()) return;
    fight_->CloseContext();
    Audio().PlaySfx(SFX::BUTTON1);
    pausePanel_->SetNeedsConfirmation(fight_->BattleStarted());
    pausePanel_->Open();
    fight_->PauseBattle();
}

void BattleOverlay::HandleEscKey() {
    if (fight_->CutSceneController().IsPlayingCutscene()) return;
    // Closing the panel also resumes the battle, through the callback that Init has set.
    pausePanel_->Object().IsActive() ? pausePanel_->Close() : ShowPausePanel();
}

void BattleOverlay::HandlePausePanelClosed() {
    // The battle may have ended or been torn down by the time a panel closes, and then there is
    // nothing to resume.
    if (fight_->BattleInitialized() && !fight_->BattleEnded()) fight_->UnpauseBattle();
}

void BattleOverlay::OnAppPause(bool paused) {
    // Reacts only to the app being paused. On return the panel is still open, and the player
    // decides when to go on.
    if (paused && isShown_ && !fight_->Level().CutScene()) ShowPausePanel();
}

// --- Marks for points of the level

Vec2 BattleOverlay::LevelToUi(const Vec2& levelPoint) const {
    // The two cameras share no world, only the viewport, where both axes run from 0 to 1 across
    // the screen. The point therefore goes from the level to the battle's world, to the viewport,
    // and from there to the UI's world.
    const Vec2 world(fight_->LevelLocationHolder().Object().ToWorld({levelPoint, 0}));
    return uiCamera_->ViewportToWorld(battleCamera_->WorldToViewport(world));
}

std::optional<BattleOverlay::EdgeMark> BattleOverlay::CheckPointOnUIAndReturnPoint(const Vec2& levelPoint) const {
    constexpr float Distance = 100;  // between the centre of a mark and the panels
    const Vec2 target = LevelToUi(levelPoint), viewportPoint = uiCamera_->WorldToViewport(target);
    const std::array all{topPanel_->WorldBounds(), pauseButton_->Object().Parent()->GetRectTransform().WorldBounds(),
                         manaBar_->Object().GetRectTransform().WorldBounds(), battleCards_->WorldBounds(),
                         callWaveButtonParent_->GetRectTransform().WorldBounds()};
    // The wave button's area has to stay last in the array, because it is dropped from the end
    // while there is no button: 4 panels count instead of 5.
    const auto panels = std::span(all).first(activeCallWaveButton_ ? all.size() : all.size() - 1);

    // Clamping leaves a point unchanged exactly when it lies within the viewport. A point on the
    // screen still needs a mark if a panel covers it.
    const bool isOnScreen = viewportPoint == glm::clamp(viewportPoint, Vec2(0), Vec2(1));
    const bool isCovered = std::ranges::any_of(panels, [&](const auto& panel) { return panel.Contains(target); });
    if (isOnScreen && !isCovered) return std::nullopt;

    constexpr Vec2 Margin{SCREEN_INDICATOR_OFFSET_FACTOR, SCREEN_INDICATOR_OFFSET_FACTOR};
    // The margin keeps marks between 0.078125 and 0.921875 of the screen on both axes, before the
    // panels push them further.
    Vec2 place = uiCamera_->ViewportToWorld(glm::clamp(viewportPoint, Margin, 1.0f - Margin));
    for (const Engine::Rect& panel : panels) {
        // Only y is ever moved, so this test on x gives the same result whatever earlier panels
        // did. A panel centred above y = 0 pushes the mark down, others push it up: if a top
        // panel's lower edge is at 400, a mark at 450 moves to 300.
        if (place.x < panel.min.x - Distance || place.x > panel.max.x + Distance) continue;
        const bool isAtTop = panel.Center().y > 0;
        place.y = isAtTop ? std::min(place.y, panel.min.y - Distance) : std::max(place.y, panel.max.y + Distance);
    }
    // Measured from the final place, after all pushes, so that the mark still points at its
    // target. An angle of 0 points along x, and 90 along y.
    const Vec2 direction = target - place;
    return EdgeMark{place, glm::degrees(std::atan2(direction.y, direction.x))};
}

// The strings are the keys by which the template's values are found, so renaming one here means
// renaming it in the templates too.
void BattleOverlay::Fields(Engine::FieldReader& f) {
    f("battleCamera", battleCamera_)("uiCamera", uiCamera_)("hud", hud_)("topPanel", topPanel_);
    f("battleCards", battleCards_)("lifeBar", lifeBar_)("waveBar", waveBar_)("manaBar", manaBar_);
    f("cardBar", cardBar_)("automatonToggle", automatonToggle_)("fastForward2xToggle", fastForward2xToggle_)(
        "fastForward4xToggle", fastForward4xToggle_);
    f("fastForward4xLocked", fastForward4xLocked_)("pauseButton", pauseButton_)("pausePanel", pausePanel_);
    f("towerUpgradeBoxController", towerUpgradeBoxController_);
    f("heroIconPrefab", heroIconPrefab_)("heroIconsParent", heroIconsParent_);
    f("callWaveButtonPrefab", callWaveButtonPrefab_)("callWaveButtonParent", callWaveButtonParent_);
    f("floatingValuePrefab", floatingValuePrefab_)("message", message_)("messageAnimator", messageAnimator_);
    f("manaRewardPrefab", manaRewardPrefab_)("manaRewardsParent", manaRewardsParent_);
    f("dangerAnimator", dangerAnimator_)("banner", banner_)("bannerAnimator", bannerAnimator_);
}

}  // namespace Qarn
