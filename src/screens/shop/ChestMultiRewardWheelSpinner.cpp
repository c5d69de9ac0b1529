/*
 * Sends a chest's rewards over an arc, mixed with decoys, drops the real ones into a row and lets
 * the player pick some. InitCardWheel clears the last round, takes the choice from ChestOpener and
 * has Schedule give each rider a start time. OnUpdate then moves the riders by the clock until the
 * rewards land, or a tap lands them at once. The last landing unlocks the choice, and Claim passes
 * on the indices of the picked rewards.
 */
#include "screens/shop/ChestMultiRewardWheelSpinner.h"

#include <algorithm>

#include "audio/AudioManager.h"
#include "cards/chests/ChestRandomPickingMechanism.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/base/Random.h"
#include "engine/input/Gestures.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "framework/extensions/EngineExtensions.h"
#include "screens/shop/MultiRewardItemSlot.h"
#include "shell/Game.h"
#include "ui/rewards/ChestLook.h"

namespace Qarn {

using Engine::Button, Engine::SceneObject, Engine::Vec2, Engine::Vec3;

ENGINE_COMPONENT(ChestMultiRewardWheelSpinner);

namespace {

constexpr float INITIAL_DELAY_TIME = 0.2f, SPINNER_DURATION = 1.5f, JOIN_CARD_MULTIPLIER = 0.5f;
constexpr float JOIN_CARD_MOVE_DURATION = 0.25f, COLOR_TINT_DURATION_MULTIPLIER = 0.4f;
constexpr float SlotWidth = 260, WidestSpacing = 330;

// The arc rises over the row, from beyond the left edge to beyond the right one.
Vec2 PointOnArc(const Vec2& area, float part) {
    // A cubic Bezier curve. Halfway, the weights are 1/8, 3/8, 3/8 and 1/8, which gives x = 0 and
    // a height of a quarter of the area above its centre.
    const Vec2 begin(-area.x / 2 - SlotWidth, -area.y / 2), end(area.x / 2 + SlotWidth, -area.y / 2);
    const Vec2 first(-area.x / 6, area.y / 2), second(area.x / 6, area.y / 2);
    const float rest = 1 - part;
    return begin * (rest * rest * rest) + first * (3 * rest * rest * part) + second * (3 * rest * part * part) +
           end * (part * part * part);
}

}  // namespace

void ChestMultiRewardWheelSpinner::OnCreate() {
    Part<Button>("Claim").Clicked.Add(this, &ChestMultiRewardWheelSpinner::HandleClaimButton);
    Part<Button>("Back").Clicked.Add(this, [this] { Closed(); });
    Part<Engine::TapGesture>("Land").Tapped.Add(this, [this](Engine::Gesture&) { LandAll(); });
}

void ChestMultiRewardWheelSpinner::InitCardWheel(ChestId id) {
    // Must come first: the old riders and slots refer to objects of the last round.
    FinishAll();
    Audio().PlaySfx(SFX::NEW_CARD_UNIQUE);
    choice_ = ChestOpener::Show(id);
    auto& chest = Part<Engine::FigureGraphic>("Chest");
    ShowChest(chest, id);
    chest.Play("open");
    // Makes empty places, one per reward, so that Land can tell which are still to come.
    slots_.resize(choice_.rewards.size());
    Part<Engine::Label>("Picks").SetKey({"UI_CHEST_PICK"}, {static_cast<int>(choice_.picks)});
    Part("Choose").SetActive(false);
    Part("Claim").SetActive(false);
    time_ = 0;
    Schedule();
}

// Three to five decoys ride before and after each of the chest's rewards. Their number depends on the chest, so that it
// looks the same each time.
void ChestMultiRewardWheelSpinner::Schedule() {
    // The wider the arc, the closer in time the riders follow. At a width of 1040 the interval is
    // 1.5 * 0.8 * 260 / 1040 = 0.3 seconds.
    const float interval = SPINNER_DURATION * 0.8f * SlotWidth / Part("Arc").GetRectTransform().Size().x;
    // Two generators, so that drawing the decoys, which differ with the clock, doesn't disturb
    // their number, which comes from the chest's seed.
    Engine::Random counts(choice_.seed), decoys(static_cast<std::int32_t>(Now().Ticks()));
    float start = INITIAL_DELAY_TIME;
    const auto addDecoys = [&] {
        for (int i = 3 + counts.Next(3); i > 0; --i) {
            const RewardItemList other =
                ChestRandomPickingMechanism::GetRewards(choice_.id, true, false, decoys, choice_.seed);
            // An empty draw adds no rider and leaves no gap, as start doesn't advance.
            if (other.empty()) continue;
            riders_.push_back({.reward = other[decoys.Next(static_cast<std::int32_t>(other.size()))], .start = start});
            start += interval;
        }
    };
    for (std::size_t i = 0; i < choice_.rewards.size(); ++i) {
        addDecoys();
        // The index marks a real reward and is its place in the row. Decoys have none.
        riders_.push_back({.reward = choice_.rewards[i], .start = start, .index = i});
        start += interval;
        addDecoys();
    }
}

// A reward has an object only while it is seen.
void ChestMultiRewardWheelSpinner::OnUpdate(float dt) {
    time_ += dt;
    for (Rider& rider : riders_) {
        // Riders are stored in order of their start, so none after this one has started either.
        if (rider.start > time_) break;
        if (!rider.isDone) Move(rider);
    }
}

MultiRewardItemSlot& ChestMultiRewardWheelSpinner::SlotOf(Rider& rider) const {
    if (!rider.slot) {
        rider.slot = &Instantiate(Engine::Template::Require("screens/Shop/WheelSlot"), &Part("Arc"))
                          .Require<MultiRewardItemSlot>();
        rider.slot->Init(rider.reward);
    }
    return *rider.slot;
}

void ChestMultiRewardWheelSpinner::Move(Rider& rider) {
    const float part = (time_ - rider.start) / SPINNER_DURATION;
    // A real reward leaves the arc halfway, 0.75 seconds after its start, while decoys ride on to
    // the end.
    if (rider.index && part >= JOIN_CARD_MULTIPLIER) return Land(rider, true);
    if (part >= 1) {
        rider.isDone = true;
        // After a long frame, a decoy can be past the end without ever having had an object.
        if (rider.slot) Destroy(rider.slot->Object());
        return;
    }
    SceneObject& shown = SlotOf(rider).Object();
    shown.GetRectTransform().SetAnchoredPosition(PointOnArc(Part("Arc").GetRectTransform().Size(), part));
    // Riders fade in and out at the ends. At part 0.2 light is 0.5 and alpha 0.7; from 0.4 to 0.6
    // alpha is 1.
    const float light = std::min({part, 1 - part, COLOR_TINT_DURATION_MULTIPLIER}) / COLOR_TINT_DURATION_MULTIPLIER;
    shown.Require<Engine::CanvasGroup>().SetAlpha(0.4f + 0.6f * light);
}

void ChestMultiRewardWheelSpinner::Land(Rider& rider, bool animate) {
    rider.isDone = true;
    MultiRewardItemSlot& slot = SlotOf(rider);
    SceneObject& shown = slot.Object();
    // Keeps the place on the screen, so that the move to the row starts where the reward was last
    // seen.
    shown.SetParent(&Part("Slots"), Engine::Keep::World);
    shown.Require<Engine::CanvasGroup>().SetAlpha(1);
    // Centres the row on 0: three rewards get -1, 0 and 1, four get -1.5 to 1.5.
    const float place = static_cast<float>(*rider.index) - static_cast<float>(slots_.size() - 1) / 2;
    const float width = Part("Slots").GetRectTransform().Size().x;
    // Three rewards in a width of 900 stand 300 apart. Two would stand 450 apart, but are held to
    // 330, at -165 and 165.
    const Vec2 target(place * std::min(width / static_cast<float>(slots_.size()), WidestSpacing), 0);
    if (animate) {
        Audio().PlaySfx(SFX::EGG_THROW);
        Engine::Tween::To(shown.GetRectTransform(), &Engine::RectTransform::AnchoredPosition,
                          &Engine::RectTransform::SetAnchoredPosition, target, JOIN_CARD_MOVE_DURATION)
            .SetEase(Engine::Ease::OutBack);
    } else {
        shown.GetRectTransform().SetAnchoredPosition(target);
    }
    slot.ShowNew();
    slot.Clicked.Add(this, &ChestMultiRewardWheelSpinner::HandleRewardSelect);
    slots_[*rider.index] = &slot;
    // Nothing can be picked until the last place is filled, whether by OnUpdate or by LandAll.
    if (!std::ranges::all_of(slots_, [](const auto& landed) { return bool(landed); })) return;
    for (const auto& landed : slots_) landed->SetInteractive(true);
    Part("Choose").SetActive(true);
    Part("Claim").SetActive(true);
    PickCheck();
}

void ChestMultiRewardWheelSpinner::LandAll() {
    // Covers riders that haven't started yet as well; a reward among them gets its object in Land.
    for (Rider& rider : riders_) {
        if (rider.isDone) continue;
        if (rider.index) {
            Land(rider, false);
        } else {
            rider.isDone = true;
            if (rider.slot) Destroy(rider.slot->Object());
        }
    }
}

std::vector<std::size_t> ChestMultiRewardWheelSpinner::Picked() const {
    std::vector<std::size_t> picked;
    for (std::size_t i = 0; i < slots_.size(); ++i) {
        // Slots stand in the order of the rewards, so these indices also fit choice_.rewards, in
        // ascending order.
        if (slots_[i] && slots_[i]->Selected()) picked.push_back(i);
    }
    return picked;
}

void ChestMultiRewardWheelSpinner::HandleRewardSelect(MultiRewardItemSlot& slot) {
    // Once enough are picked, another can't be added until one is dropped. A selected one can be
    // dropped at any time.
    if (!slot.Selected() && Picked().size() == choice_.picks) return;
    slot.ToggleSelect();
    PickCheck();
}

void ChestMultiRewardWheelSpinner::PickCheck() {
    const bool isComplete = Picked().size() == choice_.picks;
    // When the choice is complete, the slots left out change colour; dropping one brings them
    // back.
    for (const auto& slot : slots_) slot->ChangeColor(!isComplete || slot->Selected());
    Part<Button>("Claim").SetInteractable(isComplete);
}

void ChestMultiRewardWheelSpinner::HandleClaimButton() {
    // Disabled first, so that a second tap can't claim the same choice again.
    Part<Button>("Claim").SetInteractable(false);
    const std::vector<std::size_t> picked = Picked();
    if (picked.size() == choice_.picks) OnClaimReward(choice_, picked);
}

void ChestMultiRewardWheelSpinner::FinishAll() {
    // Both lists refer to objects destroyed here, so they are emptied right after, before OnUpdate
    // can use them.
    for (const char* name : {"Arc", "Slots"}) Brimwick::Extensions::DestroyChildrenImmediate(Part(name));
    riders_.clear();
    slots_.clear();
}

}  // namespace Qarn
