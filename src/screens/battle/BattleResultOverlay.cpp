/*
 * Shows how a battle ended: a shield lands, stars or a crack follow, rewards appear, the resource
 * bars count up and buttons offer the next step. Show fills the screen and then builds one timed
 * sequence, Victory or Defeat, whose callbacks start short tweens of their own. A tap completes
 * that sequence at once; while isFinishing_ is set, the callbacks put things into their final
 * state and leave out shaking and most sounds. The buttons end in the two events AgainClicked and
 * LeaveClicked or in a change to the cards screen, and Refresh is called again when the player
 * comes back from there.
 */
#include "screens/battle/BattleResultOverlay.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <string>

#include "audio/AudioManager.h"
#include "battle/hub/FightController.h"
#include "combat/units/UnitType.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/base/Chance.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"
#include "levels/hints/Hint.h"
#include "save/PlayerSaveData.h"
#include "screens/GameStateManager.h"
#include "screens/clanquests/tasks/ClanQuestsResultView.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/utils/TweenHelper.h"
#include "ui/PopupManager.h"
#include "ui/avatar/AvatarLevelUpPopup.h"
#include "ui/bars/FloatingValue.h"
#include "ui/cards/LargeFigure.h"
#include "ui/kit/UIObjectIdHolder.h"
#include "ui/messages/StoreReviewPrompt.h"
#include "ui/messages/YesNoPopup.h"
#include "ui/panels/PanelsManager.h"
#include "ui/panels/TopPanel.h"
#include "ui/rewards/ChestLook.h"
#include "ui/rewards/ResourceItemView.h"

namespace Qarn {

using Engine::CanvasGroup, Engine::Label, Engine::SceneObject, Engine::Sequence, Engine::Tween, Engine::Vec2,
    Engine::Vec3;

ENGINE_COMPONENT(BattleResultOverlay);

namespace {

// In the order in which they land. The last one is the largest.
constexpr std::array Stars = {"Stars/First", "Stars/Second", "Stars/Third"};

}  // namespace

void BattleResultOverlay::OnCreate() {
    Part<Engine::TapGesture>("SpeedUp").Tapped.Add(this, [this](Engine::Gesture&) { FinishShowing(); });
}

// The order counts. The helpers read result_ and restartCost_, so these are stored first, and the
// sequence is built last because Victory and Defeat schedule one callback for each cell that
// AddRewards has made.
void BattleResultOverlay::Show(const BattleResult& result, std::int32_t restartCost,
                               std::span<const UnitType* const> heroes) {
    result_ = result;
    restartCost_ = restartCost;
    const bool isVictory = !result.IsDefeat();
    // A clan battle gets the same music whether it was won or lost.
    Audio().FadePlayMusic(result.starType == StarType::ClanQuests ? "over" : isVictory ? "victory" : "defeat");
    Part<CanvasGroup>("Shade").SetAlpha(0);
    Part(isVictory ? "Victory" : "Defeat").SetActive(true);
    Part<Engine::Image>("Ribbon").SetSprite(
        Engine::Sprite::Find(isVictory ? "ui/menu_ribbon_green" : "ui/menu_ribbon_red"));
    const bool isClanBattle = result.starType == StarType::ClanQuests;
    Part<Label>("Title").SetKey({isClanBattle ? "UI_WINLOSELAYER_CLAN_ARENA"
                                 : isVictory  ? "UI_WINLOSELAYER_VICTORY"
                                              : "UI_WINLOSELAYER_DEFEAT"});
    if (isClanBattle) MakeRoomForTasks();
    PrepareFigures(heroes);
    AddRewards();
    Refresh();
    show_ = isVictory ? Victory() : Defeat();
}

void BattleResultOverlay::ShowAdvice(const Hint& hint) {
    // A hint without a text leaves the advice part untouched.
    if (!hint.textKey) return;
    Part("Advice").SetActive(true);
    Part("Advice").Part<Label>("Text").SetKey({*hint.textKey});
}

void BattleResultOverlay::ShowWinner(std::span<const UnitType* const> enemies) {
    auto& figure = *Part("Winner").GetInChildren<Engine::FigureGraphic>(Engine::Search::All);
    // The test itself puts the enemy into the figure. The search stops at the first one for which
    // that works, so the figure keeps showing the enemy that was found.
    const auto winner =
        std::ranges::find_if(enemies, [&](const UnitType* enemy) { return ShowLargeFigure(figure, *enemy); });
    if (winner == enemies.end()) return;
    figure.Play("cheer");
    constexpr Vec2 Room{700, 900};  // beside the ribbon
    // The smaller ratio makes the figure fit both ways, and the cap of 1 keeps small ones from
    // being blown up. A figure of 1000 by 1200 gives 0.7 and 0.75, so it is scaled by 0.7; one of
    // 500 by 600 gives 1.4 and 1.5 and keeps its scale.
    const Vec2 scales = Room / figure.Bounds().Size();
    SceneObject& object = figure.Object();
    object.SetLocalScale(object.LocalScale() * std::min({scales.x, scales.y, 1.0f}));
}

void BattleResultOverlay::MakeRoomForTasks() {
    // Small enough to stay below the bars of a narrow screen.
    Part("Shield").GetRectTransform().SetSize({400, 400});
    Part("Shield").GetRectTransform().SetAnchoredPosition({0, 270});
    Part("Swords").SetActive(true);
    // Stored as well as applied, because OnUpdate shakes the stage around this point. Otherwise
    // the first hit would throw the stage back to its usual place.
    stagePosition_ = {0, 140};
    Part("Stage").GetRectTransform().SetAnchoredPosition(stagePosition_);
    Part("Chest").GetRectTransform().SetAnchoredPosition({0, 320});  // where the board comes
    Part("Rewards").GetRectTransform().SetAnchoredPosition({-340, -608});
    Part("Rewards").SetLocalScale(Vec3(0.8f));
}

void BattleResultOverlay::Refresh() {
    PanelsManager::Instance()->AddTopPanel(Object(), {.hasBackButton = false, .hasPlayerBars = true});
    PrepareButtons();
}

// --- What is shown

SceneObject& BattleResultOverlay::Buttons() const {
    return Part(result_.IsDefeat() ? "DefeatButtons" : "VictoryButtons");
}

void BattleResultOverlay::PrepareButtons() {
    const auto button = [&](const char* name) -> SceneObject& { return Buttons().Part(name); };
    const bool isClanBattle = result_.starType == StarType::ClanQuests;
    // With three stars there is nothing left to gain from another try, and clan battles have no
    // second one, as in the pause panel.
    button("Again").SetActive(result_.stars < 3 && !isClanBattle);
    // Offered just when the cards screen can be entered and some card can be upgraded now. Refresh
    // repeats the test after a visit there, so the button goes away when nothing is left to
    // upgrade.
    button("Upgrade").SetActive(result_.stars < 3 && !isClanBattle &&
                                GameManager::Instance()->GameStateManager()->CanEnterState(GameStateId::Cards) &&
                                SavedCards().FindUpgradeableLump());
    button("Leave/Content/Text")
        .Require<Label>()
        .SetKey({isClanBattle ? "UI_WINLOSELAYER_TO_CLAN_QUESTS" : "UI_WINLOSELAYER_TO_WORLD_MAP"});
    Part<Label>("RestartCost/Number").SetText(fmt::to_string(restartCost_));
    // Hands show the way back to the map if the player can't pay another try.
    Part("DefeatButtons")
        .Part<UIObjectIdHolder>("Again")
        .SetEnabled(PlayerSave().IsEnoughCurrency(CurrencyType::Energy, restartCost_));
}

void BattleResultOverlay::PrepareFigures(std::span<const UnitType* const> heroes) {
    std::array places = {"Avatar", "FirstHero", "SecondHero"};
    // On a narrow screen, the rewards would cover the third.
    constexpr float WidthForThree = 2400;
    // The comparison counts as 0 or 1: a width of 2300 leaves two places, one of 2400 all three.
    const auto end = places.end() - (Object().GetRectTransform().Size().x < WidthForThree);
    auto place = places.begin();
    for (const UnitType* hero : heroes) {
        if (place == end) break;
        auto& figure = *Part(*place).GetInChildren<Engine::FigureGraphic>(Engine::Search::All);
        // A hero without a large figure doesn't use up a place; the next one gets it.
        if (ShowLargeFigure(figure, *hero)) ++place;
    }
    // Places left over are removed at once, and Cheer later takes a missing part as a sign that
    // there is nobody to cheer. With an avatar and one hero, SecondHero goes.
    for (; place != places.end(); ++place) DestroyNow(Part(*place));
    ShowChest(Part<Engine::FigureGraphic>("Chest"), ChestId::STAR);
}

std::int32_t BattleResultOverlay::Gold() const {
    // The gold of the battle and that among the rewards are added up: 120 with rewards of 50 and
    // 30 gives 200. The reward cell and the top bar both use this sum, so they show the same
    // number.
    std::int32_t gold = result_.gold;
    for (const RewardItem& reward : result_.rewards) gold += reward.type == RewardItemType::GOLD ? reward.count : 0;
    return gold;
}

void BattleResultOverlay::AddRewards() {
    const auto add = [&](auto&&... item) {
        SceneObject& cell = Instantiate(Engine::Template::Require("screens/Battle/ResultReward"), &Part("Rewards"));
        // The cell stays active and holds the place in the row while its content is hidden until
        // ShowReward.
        cell.Find("Reward")->SetActive(false);
        cell.Part<ResourceItemView>("Item").Init(item...);
    };
    const ResourceItemDrawOptions Plain{.isShowAmount = true};
    if (Gold() > 0) add(RewardItem{RewardItemType::GOLD, Gold(), {}}, Plain);
    if (result_.experience > 0) add(RewardLook{.picture = "ui/resource_xp"}, result_.experience, Plain);
    RewardItemList rewards;  // two stars can bring the same
    for (const RewardItem& reward : result_.rewards) {
        // Gold is left out because the first cell already contains it.
        if (reward.type != RewardItemType::GOLD) rewards.Add(reward);
    }
    for (const RewardItem& reward : rewards) {
        add(reward, ResourceItemDrawOptions{.isShowAmount = true,
                                            .interactionType = reward.type == RewardItemType::MATERIAL
                                                                   ? ResourceItemInteractionType::CARD_NEEDS_POPUP
                                                                   : ResourceItemInteractionType::DETAILED_POPUP});
    }
    // Only a very wide screen has room for four between the heroes.
    constexpr float WidthForFour = 2900;
    if (Part("Rewards").Children().size() >= 4 && Object().GetRectTransform().Size().x < WidthForFour) {
        // Sets the scale rather than multiplying it, so a row that MakeRoomForTasks has already
        // made smaller doesn't shrink twice.
        Part("Rewards").SetLocalScale(Vec3(0.8f));
    }
}

// --- Victory and defeat

// The shield lands, and each star hits it harder than the one before. Then the chest bursts.
Sequence BattleResultOverlay::Victory() {
    // Times are in seconds. The lid opens 1.8 s into the animation, which at 2.4 times the speed
    // is 0.75 s. With three stars and three rewards, the stars start at 0.75, 1.2 and 1.65, the
    // chest at 2.1, the lid and the first reward at 2.85, and the buttons at 3.37.
    constexpr float FirstStar = 0.75f, StarInterval = 0.45f, ChestSpeed = 2.4f, LidOpens = 1.8f / ChestSpeed;
    constexpr float RewardInterval = 0.14f;
    Sequence show;
    const auto at = [&](float time, auto action) { show.InsertCallback(time, {this, action}); };
    show.Insert(0, TweenHelper::FadeIn(Part<CanvasGroup>("Shade"), 0, 0.4f));
    at(0.1f, [this] { DropShield(); });
    at(0.45f, [this] { ShowRibbon(); });
    at(0.55f, [this] { Cheer("Avatar"); });
    float time = FirstStar;
    for (std::int32_t i = 0; i < result_.stars; ++i) {
        at(time, [this, i] { LandStar(i); });
        time += StarInterval;
    }
    at(time, [this] {
        auto& chest = Part<Engine::FigureGraphic>("Chest");
        chest.Object().SetActive(true);
        chest.SetTimeScale(ChestSpeed);
        chest.Play("opening", false);
    });
    at(time + 0.11f, [this] {
        Hit(0.3f);
        if (!isFinishing_) Audio().PlaySfx("chest_drop");
    });
    time += LidOpens;
    at(time, [this] {
        Hit(0.4f);
        Audio().PlaySfx("chest_open");
        // Inserted before the rewards, the first of which has the same time.
        CountUp();
    });
    for (std::size_t i = 0; i < Part("Rewards").Children().size(); ++i) {
        at(time, [this, i] { ShowReward(i); });
        time += RewardInterval;
    }
    at(time + 0.1f, [this] { ShowButtons(); });
    // The board takes the place of the chest, so it waits until the last reward has started, as
    // ShowReward reads the position of the chest.
    if (result_.clanQuests) {
        at(time + 0.4f, [this] {
            Part("Chest").SetActive(false);
            Part<ClanQuestsResultView>("Tasks").Show(*result_.clanQuests);
        });
    }
    return show;
}

// The shield breaks. All is there after less than a second.
Sequence BattleResultOverlay::Defeat() {
    Sequence show;
    const auto at = [&](float time, auto action) { show.InsertCallback(time, {this, action}); };
    show.Insert(0, TweenHelper::FadeIn(Part<CanvasGroup>("Shade"), 0, 0.3f));
    at(0, [this] { DropShield(); });
    at(0.4f, [this] {
        Part<Engine::Image>("Shield").SetSprite(Engine::Sprite::Find("stage/shield_broken"));
        Play(RotateLocalTo(Part("Shield"), -8, 0.4f).SetEase(Engine::Ease::OutBounce));
        // The shield has landed at 0.25 s, so this is a second and harder blow that goes with the
        // change to the broken picture.
        Hit(0.7f);
        Audio().PlaySfx("stone");
        ShowRibbon();
    });
    at(0.6f, [this] { CountUp(); });
    for (std::size_t i = 0; i < Part("Rewards").Children().size(); ++i) {
        at(0.6f + 0.1f * static_cast<float>(i), [this, i] { ShowReward(i); });
    }
    // Doesn't wait for the rewards: the third starts at the same moment, and further ones follow
    // while the buttons are there.
    at(0.8f, [this] { ShowButtons(); });
    return show;
}

void BattleResultOverlay::DropShield() {
    constexpr float Duration = 0.25f;
    SceneObject& shield = Part("Shield");
    shield.SetActive(true);
    shield.SetLocalScale(Vec3(3));
    // The flag is read when the tween completes. If a tap starts this drop while finishing, Play
    // completes it at once and the landing is silent.
    Play(ScaleTo(shield, 1, Duration).SetEase(Engine::Ease::InQuad).OnComplete({this, [this] {
                                                                                    Hit(0.35f);
                                                                                    if (!isFinishing_)
                                                                                        Audio().PlaySfx("shield");
                                                                                }}));
}

void BattleResultOverlay::ShowRibbon() {
    SceneObject& ribbon = Part("Ribbon");
    ribbon.SetActive(true);
    ribbon.SetLocalScale({0.2f, 1, 1});
    Play(ScaleTo(ribbon, 1, 0.3f).SetEase(Engine::Ease::OutBack));
    // Other kinds of battles can also have a star count, but it isn't shown as stars.
    Part("Stars").SetActive(result_.stars > 0 && result_.starType == StarType::Star);
}

void BattleResultOverlay::LandStar(std::int32_t index) {
    constexpr float Duration = 0.18f;
    // The checked access throws for a fourth star, so the result may have three at most.
    SceneObject& place = Part(Stars.at(static_cast<std::size_t>(index)));
    SceneObject& star = *place.Find("Lit");
    star.SetActive(true);
    // Later stars fall from a larger size, 3.5, 4.5 and 5.5, in the same time and so look faster.
    star.SetLocalScale(Vec3(3.5f + static_cast<float>(index)));
    star.SetLocalRotation(Engine::RotationFromDegrees(120));
    Play(RotateLocalTo(star, 0, Duration));
    Play(ScaleTo(star, 1, Duration)
             .SetEase(Engine::Ease::InQuad)
             .OnComplete({this, [this, index, &place] {
                              // The strengths are 0.4, 0.8 and 1.2 for the three stars.
                              Hit(0.4f + 0.4f * static_cast<float>(index));
                              // The avatar cheers for the victory itself; the heroes join in with
                              // the second and the third star.
                              if (index == 1) Cheer("FirstHero");
                              if (index == 2) {
                                  Part("Glory").SetActive(true);
                                  Part("Confetti").SetActive(true);
                                  Cheer("SecondHero");
                              }
                              // What stays on the screen has to be set above this line. Burst,
                              // sound and flash below are passing effects that a player who skips
                              // the show doesn't get.
                              if (isFinishing_) return;
                              place.Find("Burst")->SetActive(true);
                              Audio().PlaySfx(SFX::STAR, SFXUtils::GetStarPitchFrequency(index));
                              if (index < 2) return;
                              auto& flash = Part<CanvasGroup>("Flash");
                              flash.Object().SetActive(true);
                              flash.SetAlpha(0.8f);
                              Play(TweenHelper::FadeOut(flash, 0, 0.4f));
                          }}));
}

void BattleResultOverlay::Cheer(std::string_view figure) {
    constexpr float Appearing = 0.65f;
    SceneObject* object = Object().FindPart(figure);
    if (!object) return;  // the deck has fewer heroes
    object->SetActive(true);
    // The player may look at another screen already.
    auto& graphic = *object->GetInChildren<Engine::FigureGraphic>(Engine::Search::All);
    // Goes straight to the pose in which the figure would end up.
    if (isFinishing_) return void(graphic.Play("cheer"));
    graphic.Play("appear", false);
    Tween::Call(Appearing, {&graphic, [&graphic] { graphic.Play("cheer"); }});
}

// Rewards jump out of the chest into their places.
void BattleResultOverlay::ShowReward(std::size_t index) {
    constexpr float REWARD_JUMPING_DURATION = 0.25f;
    SceneObject& reward = *Part("Rewards").Children().at(index)->Find("Reward");
    reward.SetActive(true);
    // The start position and the small scale are set further down, so a skipped reward simply
    // appears at its place.
    if (isFinishing_) return;
    auto& rect = reward.GetRectTransform();
    // In a defeat there is no chest to jump from, and the rewards just grow where they are.
    if (!result_.IsDefeat()) {
        const Vec3 chest = Part("Chest").Position();
        // The position of the chest is converted into the space of the cell, because the anchored
        // position counts from there. The tween to zero then ends in the cell, wherever the layout
        // has put it.
        rect.SetAnchoredPosition(Vec2(reward.Parent()->ToLocal(chest)) + Vec2(0, 120));
    }
    Tween::To(rect, &Engine::RectTransform::AnchoredPosition, &Engine::RectTransform::SetAnchoredPosition, Vec2(0),
              REWARD_JUMPING_DURATION);
    reward.SetLocalScale(Vec3(0.1f));
    ScaleTo(reward, 1, REWARD_JUMPING_DURATION).SetEase(Engine::Ease::OutBack);
    Audio().PlaySfx(index == 0 ? SFX::COINS : SFX::GEMS);
}

void BattleResultOverlay::CountUp() {
    constexpr Vec2 BelowTheBar{0, -90};
    TopPanel& panel = PanelsManager::Instance()->TopPanel();
    const auto showGain = [&](SceneObject* bar, std::int32_t amount) {
        // The panel may lack a bar, and a gain of zero gets no floating number.
        if (!bar || amount <= 0) return;
        Instantiate(floatingValuePrefab_, bar).Init(amount, FloatingValueType::GAINED_RESULTS, BelowTheBar);
    };
    showGain(panel.ExperienceBar(), result_.experience);
    showGain(panel.BarOf(CurrencyType::Gold), Gold());
    // Ends the freeze that BattleGameState::ShowResult began. Both sequences have to reach this
    // call; a skipped show does too, since completing it runs the callbacks that remain.
    panel.ThawResourceBars();
}

// Their first moment ignores touches, because the tap that ends the waiting may be a double tap.
void BattleResultOverlay::ShowButtons() {
    constexpr float BUTTON_SCALE_DURATION = 0.3f;
    SceneObject& buttons = Buttons();
    auto& group = buttons.Require<CanvasGroup>();
    buttons.SetActive(true);
    group.SetInteractable(false);
    Tween::Call(BUTTON_SCALE_DURATION, {&group, [&group] { group.SetInteractable(true); }});
    for (const char* name : {"Again", "Leave", "Upgrade"}) {
        // Both sets of buttons need all three parts, including those that PrepareButtons has
        // hidden.
        SceneObject& button = buttons.Part(name);
        button.SetLocalScale(Vec3(0.2f));
        ScaleTo(button, 1, BUTTON_SCALE_DURATION).SetEase(Engine::Ease::OutBack);
    }
    // At most one of the two comes up, and a new avatar level goes before the request for a
    // review.
    if (result_.isAvatarLevelUp) {
        OpenAvatarLevelUpPopup(AvatarLevel());
    } else if (result_.stars == 3) {
        TryShowNativeInAppReview();
    }
}

void BattleResultOverlay::Hit(float strength) {
    if (isFinishing_) return;
    // Replaces what is left of an earlier hit instead of adding to it, so quick hits don't pile
    // up.
    shaking_ = strength;
    SceneObject& shield = Part("Shield");
    // Squashes the shield, wider and flatter: a strength of 0.4 gives 1.08 by 0.9, one of 1.2
    // gives 1.24 by 0.7. The tween then springs back to 1.
    shield.SetLocalScale({1 + 0.2f * strength, 1 - 0.25f * strength, 1});
    ScaleTo(shield, 1, 0.35f).SetEase(Engine::Ease::OutBack);
}

void BattleResultOverlay::OnUpdate(float dt) {
    constexpr float Distance = 45, Duration = 0.35f;
    if (shaking_ <= 0) return;
    // A strength of 1 dies down in 0.35 s, one of 0.4 in 0.14 s, starting with a shift of up to 18
    // units. Since the value is held at zero, the last step multiplies the random offset by zero
    // and the stage ends exactly at stagePosition_.
    shaking_ = std::max(shaking_ - dt / Duration, 0.0f);
    Part("Stage").GetRectTransform().SetAnchoredPosition(stagePosition_ +
                                                         Engine::Chance::InUnitCircle() * (shaking_ * Distance));
}

void BattleResultOverlay::Play(const Tween& tween) const {
    // Affects tweens that are started while finishing. Those already under way when the player
    // taps run to their end by themselves.
    if (isFinishing_) tween.Complete();
}

void BattleResultOverlay::FinishShowing() {
    // The flag is up just while Complete runs the remaining callbacks, so it has to be set before
    // and cleared after. Left on, it would also suppress the hits of tweens that are still
    // running.
    isFinishing_ = true;
    show_.Complete();
    isFinishing_ = false;
}

// --- Buttons

void BattleResultOverlay::Leave() {
    // From here on Again does nothing, so a second finger can't ask for a restart while the battle
    // is being left.
    isLeaving_ = true;
    // Also takes away an open restart question, which could otherwise still be answered with yes.
    UI::PopupManager::Instance()->CloseAllPopupsInstantly();
    LeaveClicked();
}

void BattleResultOverlay::Again() {
    // The test for popups keeps a double tap from opening the question twice.
    if (isLeaving_ || UI::PopupManager::Instance()->IsPopupVisible()) return;
    const FightController* fight = FightController::Instance();  // the gallery shows results without a fight
    // No cost is asked for when the event is over, because BattleGameState::Restart then leaves
    // the battle instead of repeating it.
    if (fight && !fight->BattleLocation().IsOpen()) return AgainClicked();
    UI::YesNoPopupConfig config;
    config.titleConfig = {"UI_BATTLERESTARTDIALOGUE_RESTART_LEVEL"};
    config.messageConfig = {"UI_BATTLERESTARTDIALOGUE_COST", {restartCost_}};
    config.resourceIconSpriteName = "ui/resource_energy_nobg";
    config.yesTextKey = "UI_BATTLERESTARTDIALOGUE_CONFIRM";
    config.onYesAction = {this, [this](UI::YesNoPopup& popup) {
                              // Closed before the event is raised, because the handler may destroy
                              // this overlay, as BattleGameState::Restart does.
                              popup.Close();
                              AgainClicked();
                          }};
    config.noTextKey = "UI_BATTLERESTARTDIALOGUE_CANCEL";
    config.onNoAction = [](UI::YesNoPopup& popup) { popup.Close(); };
    const UI::YesNoPopup& question = UI::OpenYesNoPopup(config);
    UIObjectIdUtils::AddHolderWithId(question.Part("Yes"), "Continue");  // not the way back for hands that help
}

// The result isn't closed: BattleGameState hides it in Exit and shows it again in Enter.
void BattleResultOverlay::UpgradeCards() { GameManager::Instance()->ChangeGameState(GameStateId::Cards); }

void BattleResultOverlay::Fields(Engine::FieldReader& f) {
    f("floatingValuePrefab", floatingValuePrefab_);
    f.Operation("Again", &BattleResultOverlay::Again);
    f.Operation("Leave", &BattleResultOverlay::Leave);
    f.Operation("UpgradeCards", &BattleResultOverlay::UpgradeCards);
}

}  // namespace Qarn
