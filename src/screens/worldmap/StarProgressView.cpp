/*
 * Shows how far the star chest has come and moves newly won stars into it one by one. Show starts
 * a chain: BuildStarChest lets a star fly, its arrival calls AddStar, which books it with
 * PutStarIntoChest and calls BuildStarChest again, until no unassigned star is left. If the board
 * is hidden, Show books them at once instead. OnUpdate keeps the bar and the countdown current.
 */
#include "screens/worldmap/StarProgressView.h"

#include <memory>

#include "audio/AudioManager.h"
#include "cards/ChestEvents.h"
#include "cards/chests/ChestGenerator.h"
#include "config/LibChestsData.h"
#include "config/LibraryManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/FormatUtils.h"
#include "save/PlayerSaveData.h"
#include "screens/worldmap/TutorialLockUtils.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "shell/GlobalNotifier.h"
#include "shop/NewShopGameStateData.h"

namespace Qarn {

using Engine::Ease, Engine::SceneObject;

ENGINE_COMPONENT(StarProgressView);

ChestsSaveData& StarProgressView::Chests() { return PlayerSave().GetChestsSaveData(); }

const ChestGenerator& StarProgressView::Generator() {
    return *Configuration().ChestsData().GetChestData(ChestId::STAR)->generator;
}

void StarProgressView::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [] {
        GameManager::Instance()->ChangeGameState(GameStateId::Shop,
                                                 std::make_shared<NewShopGameStateData>(ChestId::STAR));
    });
}

void StarProgressView::Show() {
    Object().SetActive(!TutorialLockUtils::IsDashboardLocked());
    if (!Object().IsActiveSelf()) {  // nobody would see the stars fly
        // Stars won during the cooldown are dropped, so the loop below then has nothing to do.
        if (Chests().IsCooldowning(ChestId::STAR)) Chests().GetStarChestProgress().ResetUnassignedStars();
        while (Chests().GetStarChestProgress().UnassignedStars() > 0) PutStarIntoChest();
        return;
    }
    // Ends the infinite wait from before Show, so the next OnUpdate refreshes and then does so
    // every half second.
    untilUpdate_ = 0;
    UpdateProgressBar();
    BuildStarChest();
}

// The time that is left until the next chest goes on.
void StarProgressView::OnUpdate(float dt) {
    constexpr float Interval = 0.5f;
    untilUpdate_ -= dt;
    if (untilUpdate_ > 0) return;
    untilUpdate_ = Interval;
    UpdateProgressBar();
}

void StarProgressView::UpdateProgressBar() {
    // During the cooldown the bar is empty and the number gives way to the time left.
    const bool isCooling = Chests().IsCooldowning(ChestId::STAR);
    Part<Engine::Image>("Progress/Fill").SetFillAmount(isCooling ? 0 : Generator().ProgressPercentage());
    auto& text = Part<Engine::Label>("Progress/Number");
    if (isCooling) {
        text.SetMarkup(FormatUtils::FormatTimeSpan(Chests().GetCooldownLeft(ChestId::STAR)).text);
    } else {
        text.SetText(Generator().ProgressTextString());
    }
}

void StarProgressView::BuildStarChest() {
    constexpr float Delay = 0.6f, Duration = 0.5f;
    StarChestProgress& stars = Chests().GetStarChestProgress();
    // A star is booked only when it arrives. One whose flight is killed here or by OnDisable is
    // still unassigned and flies again at the next call.
    flight_.Kill();
    if (Chests().IsCooldowning(ChestId::STAR)) return stars.ResetUnassignedStars();
    if (stars.UnassignedStars() <= 0) return;
    SceneObject& star = Instantiate(Engine::Template::Require("ui/FlyingReward"), &Object());
    star.Require<Engine::Image>().SetSprite(Engine::Sprite::Find("ui/star"));
    star.SetPosition({0, 0, 0});
    star.SetLocalScale(Engine::Vec3(0));
    Engine::Sequence flight;
    // The steps follow each other: 0.6 s pause, 0.25 s growth and 0.5 s flight, so a star takes
    // 1.35 s and three take about 4 s.
    flight.AppendPause(Delay);
    flight.Append(ScaleTo(star, 1, Duration / 2).SetEase(Ease::OutBack));
    flight.Append(MoveTo(star, Part("Chest").Position(), Duration).SetEase(Ease::InCubic));
    flight_ = flight.OnComplete({this, &StarProgressView::AddStar}).OnKill({&star, [&star] { Destroy(star); }});
}

void StarProgressView::PutStarIntoChest() {
    StarChestProgress& stars = Chests().GetStarChestProgress();
    stars.SubtractOneUnassignedStar();
    // A full chest takes no more, but the star is used up: with starAmount 10 and 10 current
    // stars, 3 unassigned become 2 and the chest stays at 10.
    if (stars.CurrentStars() < Generator().starAmount) stars.AddOneCurrentStar();
    if (Chests().AnyChestToClaim(ChestId::STAR)) {
        stars.ResetUnassignedStars();
        GlobalNotifier::Instance().TriggerAndReport(ChestCountChangedEvent());  // for the badge of the shop
    }
    // Asks for one save when the last star is in, not for one per star.
    if (stars.UnassignedStars() == 0) {
        PlayerSave().SetDataDirtiness(PlayerSaveData::Dirtiness::DirtyForceSaveAtEndOfFrame);
    }
}

void StarProgressView::AddStar() {
    // The stars may have been used up or reset while this one flew.
    if (Chests().GetStarChestProgress().UnassignedStars() <= 0) return;
    PutStarIntoChest();
    Audio().PlaySfx(SFX::STAR);
    UpdateProgressBar();
    SceneObject& chest = Part("Chest");
    chest.SetLocalScale(Engine::Vec3(1.3f));
    ScaleTo(chest, 1, 0.3f).SetEase(Ease::OutBack);
    BuildStarChest();
}

}  // namespace Qarn
