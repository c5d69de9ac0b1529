/*
 * Fills the level-up popup and plays its entrance. Init builds the contents for the new level,
 * gathers the parts that are to appear into items_ and makes them tiny and transparent.
 * HandlePopupOpened then brings them in one by one with a sequence that it keeps in appearing_.
 * Init has to come first, as the sequence is made from items_. A tap or the background button
 * jumps to the end of the sequence instead of closing the popup, which is left to the Continue
 * button.
 */
#include "ui/avatar/AvatarLevelUpPopup.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <string>

#include "audio/AudioManager.h"
#include "cards/Card.h"
#include "combat/units/UnitType.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/draw/Sprite.h"
#include "engine/input/Gestures.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "save/PlayerSaveData.h"
#include "shell/Game.h"
#include "shell/utils/TweenHelper.h"
#include "ui/PopupManager.h"
#include "ui/avatar/AvatarLevelUpAttributes.h"
#include "ui/avatar/LevelPerks.h"
#include "ui/cards/LargeFigure.h"

namespace Qarn {

using Engine::CanvasGroup, Engine::FigureGraphic, Engine::SceneObject;

ENGINE_COMPONENT(AvatarLevelUpPopup);

void AvatarLevelUpPopup::OnCreate() {
    CustomClosablePopup::OnCreate();
    Object().Require<Engine::TapGesture>().Tapped.Add(this, [this](Engine::Gesture&) { FinishShowing(); });
    Part<Engine::Button>("Continue").Clicked.Add(this, [this] { Close(); });
}

void AvatarLevelUpPopup::Init(std::int32_t avatarLevel) {
    Part<Engine::Label>("Title").SetKey({"UI_AVATARLEVELUPNOTIFICATIONLAYER_TITLE"}, {avatarLevel});
    ShowFigures();
    Part<AvatarLevelUpAttributes>("Gains").InitAttributes(avatarLevel, true);
    AddUnlockedItems(avatarLevel);

    // Collected after the gains and the perks have been added, because their children are taken as
    // they are at this moment. If Gains has two children and Unlocked has one, six steps shrink to
    // five items: ribbon, gain, gain, perk, button.
    items_ = {&Part<CanvasGroup>("Ribbon")};
    for (const char* list : {"Gains", "Unlocked"}) {
        for (const auto& item : Part(list).Children()) items_.push_back(&item->Require<CanvasGroup>());
    }
    items_.push_back(&Part<CanvasGroup>("Continue"));
    for (CanvasGroup* item : items_) {
        item->SetAlpha(0);
        item->Object().SetLocalScale(Engine::Vec3(0.1f));
    }
    // Inactive as well as transparent, so that it can't be clicked before its turn. The sequence
    // activates it again.
    Part("Continue").SetActive(false);
}

// The avatar cheers and shows off, again and again. His friends are heroes that the player has.
void AvatarLevelUpPopup::ShowFigures() {
    PlayerSaveData& save = PlayerSave();
    const UnitType avatar = save.GetAvatarSaveData().GetAvatarUnitType();
    auto& figure = *Part("Avatar").GetInChildren<FigureGraphic>(Engine::Search::All);
    ShowLargeFigure(figure, avatar);
    using enum UnitActionType;
    std::vector<const Engine::ScmlAnimation*> show;
    for (const UnitActionType type : {CHEER, READY, CHEER, READY, MELEE_ATTACK, READY}) {
        // An action that the avatar lacks, or whose animation the figure doesn't have, is left out
        // of the show.
        const std::vector<UnitAction>* actions = avatar.actions.Find(type);
        if (!actions || actions->empty()) continue;
        const auto* animation = figure.Data()->Entity().FindAnimation(actions->front().animationName);
        if (animation) show.push_back(animation);
    }
    // Runs after each animation. When the state has no next one, the whole show is added again,
    // which makes it endless. The list is captured by value, since the callback outlives this
    // method.
    const auto queue = [&figure, show] {
        if (figure.State().Next()) return;
        for (const Engine::ScmlAnimation* animation : show) figure.State().Add(*animation, false);
    };
    figure.State().Completed.Add(this, [queue](const std::string&) { queue(); });
    queue();

    // Taken from the back, so FirstFriend is filled first. A card whose figure can't be shown
    // leaves the place free for the next card.
    std::vector<const char*> places = {"SecondFriend", "FirstFriend"};
    for (const Card* card : save.GetFuseEvolveCardSaveData().GetAllCardsForGroups({CardGroup::UNIT})) {
        if (places.empty()) break;
        SceneObject& place = Part(places.back());
        if (!ShowLargeFigure(*place.GetInChildren<FigureGraphic>(Engine::Search::All), *card->GetUnitType())) continue;
        place.SetActive(true);
        places.pop_back();
    }
}

void AvatarLevelUpPopup::AddUnlockedItems(std::int32_t avatarLevel) {
    for (const LevelPerk& perk : GetUnlockedPerks(avatarLevel)) {
        const char* board = perk.isCardSlot ? "ui/levelup/UnlockedSlot" : "ui/levelup/Unlocked";
        const SceneObject& item = Instantiate(Engine::Template::Require(board), &Part("Unlocked"));
        item.Part<Engine::Label>("Text").SetKey({perk.text.textKey}, perk.text.textArgs);
        item.Part<Engine::Image>("Picture").SetSprite(Engine::Sprite::Find(perk.picture));
    }
}

// Each sounds a little higher than the one before.
void AvatarLevelUpPopup::HandlePopupOpened() {
    constexpr float ITEM_APPEAR_DELAY_SECONDS = 0.3f, Duration = 0.2f;
    constexpr float Scale[] = {0, 2, 4, 5, 7, 9, 11, 12};  // in semitones
    CustomClosablePopup::HandlePopupOpened();
    Audio().PlaySfx(SFX::UPGRADE_COMPLETE);
    Engine::Sequence sequence;
    for (std::size_t i = 0; i < items_.size(); ++i) {
        const float time = ITEM_APPEAR_DELAY_SECONDS * static_cast<float>(i);
        // Twelve semitones double the pitch: item 3 is 5 semitones up, 2^(5/12) or about 1.33.
        // From item 7 on the pitch stays at 2.
        const float pitch = std::exp2(Scale[std::min(i, std::size(Scale) - 1)] / 12);
        sequence.Insert(time, TweenHelper::FadeIn(*items_[i], 0, Duration));
        sequence.Insert(time, ScaleTo(items_[i]->Object(), 1, Duration).SetEase(Engine::Ease::OutBack));
        sequence.InsertCallback(time, {this, [item = items_[i]] { item->Object().SetActive(true); }});
        // The first item comes together with the sound of the upgrade, so it has none of its own.
        if (i == 0) continue;
        sequence.InsertCallback(time, {this, [this, pitch] {
                                           if (!isFinishing_) Audio().PlaySfx("PickupJewel", pitch);
                                       }});
    }
    appearing_ = sequence;
}

void AvatarLevelUpPopup::FinishShowing() {
    // Complete runs the callbacks that are still due all at once. The flag mutes their sounds,
    // which would otherwise play on top of each other.
    isFinishing_ = true;
    appearing_.Complete();
    isFinishing_ = false;
}

AvatarLevelUpPopup& OpenAvatarLevelUpPopup(std::int32_t avatarLevel) {
    return UI::OpenPopup<AvatarLevelUpPopup>(avatarLevel);
}

}  // namespace Qarn
