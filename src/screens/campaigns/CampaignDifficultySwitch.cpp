/*
 * Turns a pointer through the difficulties and tells listeners about the choice. A tap and a call
 * from code both go through SetDifficulty, which moves the pointer, blends the glow, changes the
 * title and counts the badge before it raises DifficultyChanged. SetLastDifficulty draws nothing,
 * so it has to come before SetDifficulty.
 */
#include "screens/campaigns/CampaignDifficultySwitch.h"

#include <array>

#include "engine/base/Color.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "notifications/BadgeUtils.h"
#include "ui/kit/RedBadge.h"

namespace Qarn {

using Engine::Color;

ENGINE_COMPONENT(CampaignDifficultySwitch);

namespace {

// The values of CampaignDifficulty serve as indexes here, in Glows and in the angles, so the order
// has to be the same everywhere.
constexpr std::array TitleKeys{"UI_DIFFICULTY_NORMAL", "UI_DIFFICULTY_HARD", "UI_DIFFICULTY_VORREL",
                               "UI_DIFFICULTY_NIGHTMARE"};
// The light behind the dial.
constexpr std::array<Color, 4> Glows{Color{1, 1, 1, 0}, Color{1, 0.55f, 0.22f, 1}, Color{0.62f, 0.38f, 0.91f, 1},
                                     Color{0.93f, 0.31f, 0.29f, 1}};

}  // namespace

void CampaignDifficultySwitch::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { SetDifficulty(GetNextDifficulty(), true); });
}

CampaignDifficulty CampaignDifficultySwitch::GetNextDifficulty() const {
    // The comparison also covers a last difficulty that has been lowered below the current one:
    // the next tap leads back to NORMAL.
    return currentDifficulty_ >= last_ ? CampaignDifficulty::NORMAL
                                       : static_cast<CampaignDifficulty>(static_cast<int>(currentDifficulty_) + 1);
}

float CampaignDifficultySwitch::GetRotation() const {
    // In degrees, for each last difficulty that the dial can have.
    constexpr std::array<std::array<float, 4>, 4> Rotations{{{}, {35, -35}, {55, 0, -55}, {65, 22.5f, -22.5f, -65}}};
    // The row depends on how many difficulties there are, the column on the current one. With
    // three of them the second stands at 0 degrees, with four at 22.5. Entries left out are 0.
    return Rotations.at(static_cast<std::size_t>(last_)).at(static_cast<std::size_t>(currentDifficulty_));
}

void CampaignDifficultySwitch::SetDifficulty(CampaignDifficulty difficulty, bool animate) {
    const auto index = static_cast<std::size_t>(difficulty);
    currentDifficulty_ = difficulty;
    // After quick taps the former turn may still be running and would pull the pointer to its old
    // angle.
    turn_.Kill();
    glow_.Kill();
    const float duration = animate ? ANIMATION_DURATION : 0;
    turn_ = RotateLocalTo(Part("Pointer"), GetRotation(), duration).SetEase(Engine::Ease::OutBack);
    glow_ = Engine::Tween::To(Part<Engine::Image>("Glow"), &Engine::Image::GetColor, &Engine::Image::SetColor,
                              Glows.at(index), duration);
    Part<Engine::Label>("Title").SetKey({TitleKeys.at(index)});

    std::int32_t unseen = 0;
    for (const CampaignDifficulty other : Engine::Enum::Values<CampaignDifficulty>()) {
        // The badge counts what is new at the other difficulties, since the current one is on view
        // already.
        if (other != difficulty) unseen += BadgeUtils::GetUnseenCampaignCount(other);
    }
    Part<UI::RedBadge>("Badge").Draw(unseen);
    // Raised even if the difficulty is the same as before; CampaignsGameStateController relies on
    // this to draw its campaigns.
    DifficultyChanged(difficulty);
}

}  // namespace Qarn
