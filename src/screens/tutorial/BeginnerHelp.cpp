#include "screens/tutorial/BeginnerHelp.h"

#include <algorithm>
#include <utility>
#include <variant>
#include <vector>

#include "battle/autoplay/AutoplayController.h"
#include "battle/deck/BattleCardsController.h"
#include "battle/hub/BattleTimer.h"
#include "battle/hub/FightController.h"
#include "battle/hud/BattleOverlay.h"
#include "battle/hud/TowerUpgradeBox.h"
#include "battle/hud/TowerUpgradeButton.h"
#include "battle/towers/TowerModel.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/layout/RectTransform.h"
#include "levels/scene/TowerSlot.h"
#include "save/PlayerSaveData.h"
#include "screens/cards/CardsGameStateController.h"
#include "screens/tutorial/TutorialManager.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/kit/UIObjectIdHolder.h"

namespace Qarn {

using Engine::SceneObject, Engine::Vec2;

namespace {

// Players who have beaten the first boss find everything.
bool IsBeginner() {
    PlayerSaveData* save = GameManager::PlayerSave();
    return save && !save->GetTutorialSaveData().HasCompletedTutorialSection(TutorialSectionId::MORE_CAMPAIGNS);
}

// The upgrades of the tower that the player has tapped.
std::vector<TowerUpgradeButton*> OpenUpgrades() {
    const auto* box = Engine::Scenes::FindComponent<TowerUpgradeBox>();
    return box ? box->Object().GetAllInChildren<TowerUpgradeButton>() : std::vector<TowerUpgradeButton*>();
}

// Closes the upgrades of a tower if one of them covers the place.
TutorialTarget OnField(FightController& fight, const Vec2& levelPoint) {
    TutorialTarget target = TutorialPointUtils::GetBattlefieldPoint([levelPoint] { return levelPoint; });
    const auto point = target();
    const auto covers = [&](const TowerUpgradeButton* button) {
        return point && button->Object().GetRectTransform().WorldBounds().Contains(*point);
    };
    if (std::ranges::any_of(OpenUpgrades(), covers)) fight.CloseContext();
    return target;
}

// The upgrade of the open tower that the player can pay.
const TowerUpgradeButton* FindUpgrade() {
    const auto buttons = OpenUpgrades();
    const auto found =
        std::ranges::find_if(buttons, [](const auto* button) { return button->Enabled() && !button->IsComplete(); });
    return found == buttons.end() ? nullptr : *found;
}

// In the cards screen, where a defeat leads, too. Returns null while a popup covers it.
SceneObject* FindUpgradableCard() {
    const auto* screen = Engine::Scenes::FindComponent<CardsGameStateController>();
    return screen && !UI::PopupManager::Instance()->IsPopupVisible() ? screen->FindUpgradableCard() : nullptr;
}

}  // namespace

void BeginnerHelp::Update(float dt) {
    FightController* fight = FightController::Instance();
    const bool isFighting = fight && fight->BattleInitialized() && !fight->BattleEnded();
    // The hand would still point to a tower, through the pause or the result.
    const bool isRunning = isFighting && !fight->BattlePaused();
    if (std::exchange(wasRunning_, isRunning) && !isRunning) Hide();
    // In the lobby there is more to read, and less that changes by itself.
    constexpr float InBattle = 5, InLobby = 8, WithFollowers = 1.5f;
    constexpr float HandInBattle = 4, HandInLobby = 8;  // so long it stays, before another one may suit better
    const float delay = isFollowing_ ? WithFollowers : isFighting ? InBattle : InLobby;
    idleSeconds_ += dt;
    if (idleSeconds_ < delay) return;
    idleSeconds_ = delay - (isFighting ? HandInBattle : HandInLobby);
    if (IsBeginner()) Show(isFighting ? PointInBattle(*fight) : PointToButton());
}

void BeginnerHelp::HandleTouch() {
    isFollowing_ = bool(hand_);
    Hide();
}

void BeginnerHelp::Hide() {
    idleSeconds_ = 0;
    Show(nullptr);
}

void BeginnerHelp::Show(SceneObject* hand) {
    if (hand_) Destroy(*hand_);
    hand_ = hand;
}

// The hand comes from the middle of the screen, so that no edge cuts it off.
SceneObject* BeginnerHelp::PointTo(const char* id) const {
    const TutorialTarget button = TutorialPointUtils::GetButtonPoint(id);
    const Vec2 point = button().value_or(Vec2(0));
    constexpr float FromLowerRight = 0, FromLowerLeft = 90, FromUpperLeft = 180, FromUpperRight = 270;
    const float rotation =
        point.y > 0 ? (point.x > 0 ? FromLowerLeft : FromLowerRight) : (point.x > 0 ? FromUpperLeft : FromUpperRight);
    return &tutorial_.CreateTapHand(button, rotation);
}

SceneObject* BeginnerHelp::PointToButton() const {
    if (const SceneObject* card = FindUpgradableCard()) {
        return &tutorial_.CreateTapHand(TutorialPointUtils::GetCenter(card), 0);
    }
    for (const char* id : {"Continue", "UpgradeCard", "Play", "ToBattle", "Close", "NextBattle", "Back"}) {
        if (UIObjectIdHolder::FindVisible(id)) return PointTo(id);
    }
    return nullptr;
}

SceneObject* BeginnerHelp::PointInBattle(FightController& fight) const {
    if (fight.BattlePaused() || fight.BattleTimer().Stalled() || fight.AutoplayController().AutoplayEnabled() ||
        fight.BattleCardsController().BattleCards().empty()) {
        return nullptr;
    }
    if (const auto* upgrade = FindUpgrade()) {
        return &tutorial_.CreateTapHand(TutorialPointUtils::GetCenter(&upgrade->Object()), 0);
    }
    const auto dragCard = [&](const BattleCard& card, const Vec2& point) {
        return &tutorial_.CreateDragHand(TutorialPointUtils::GetCenter(&fight.BattleOverlay().ViewOf(card)),
                                         OnField(fight, point), 0);
    };
    AutoplayLogic logic(fight);
    logic.Init(0);
    const VersusAIOperation* best = nullptr;
    for (int i = 0; !best && i < 8; ++i) best = logic.Suggest();  // it leaves a part to chance
    using Operation = VersusAIOperation;
    if (const auto* build = best ? std::get_if<Operation::BuildTower>(&best->action) : nullptr) {
        return dragCard(build->card, build->slot.LevelPosition());
    }
    if (!fight.BattleStarted()) return PointTo("CallWave");
    if (!best) return nullptr;
    if (const auto* deploy = std::get_if<Operation::DeployUnit>(&best->action)) {
        return dragCard(deploy->card, deploy->point);
    }
    if (const auto* cast = std::get_if<Operation::CastSpell>(&best->action)) return dragCard(cast->card, cast->point);
    if (const auto* upgrade = std::get_if<Operation::UpgradeTower>(&best->action)) {
        return &tutorial_.CreateTapHand(OnField(fight, upgrade->tower.LevelPosition()), 0);
    }
    const auto& send = std::get<Operation::SendHero>(best->action);
    if (!best->targetUnit) return nullptr;
    return &tutorial_.CreateDragHand(OnField(fight, send.hero.LevelPosition()),
                                     OnField(fight, best->targetUnit->LevelPosition()), 0);
}

}  // namespace Qarn
