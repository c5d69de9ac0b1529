/*
 * Turns a level and the points within it into a bar that fills, for experience and for VIP.
 * LevelBar does the drawing and asks its subclasses for the numbers through Current and for the
 * label through ShowLevel. When the level has risen, an animated Redraw fills the bar, moves on by
 * one level and updates again, until shownLevel_ has caught up.
 */
#include "ui/bars/LevelBars.h"

#include <fmt/format.h>

#include <algorithm>

#include "cards/avatar/ExperienceManager.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "shell/Constants.h"
#include "shell/GameManager.h"
#include "shell/ResourceEvents.h"
#include "shop/VipManager.h"
#include "ui/PopupManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

ENGINE_COMPONENT(ExperienceBar);
ENGINE_COMPONENT(VipBar);

void LevelBar::Redraw(bool animate) {
    const Progress now = Current();
    // A level that stayed the same or fell is shown directly, as there is nothing to fill up
    // first.
    if (!animate || now.level <= shownLevel_) {
        SetLevel(now.level);
        return UpdateBar(now.points, now.threshold, animate);
    }
    // From level 3 to 5 the bar fills and turns to 4, fills and turns to 5, then counts up to the
    // current points. MaxValue is used because now.threshold already belongs to the new level.
    UpdateBar(MaxValue(), MaxValue(), true);
    Counting().OnComplete({this, [this] {
                               SetLevel(shownLevel_ + 1);
                               UpdateBar(0, MaxValue());
                               Update();
                           }});
}

void LevelBar::SetLevel(std::int32_t level) {
    shownLevel_ = level;
    ShowLevel(*levelText_, level);
}

void LevelBar::Fields(Engine::FieldReader& f) {
    PlayerBar::Fields(f);
    f("levelText", levelText_);
}

void ExperienceBar::OnCreate() { UpdateOn(ExperienceUpdatedEvent::Name); }

void ExperienceBar::HandleTap() {
    constexpr const char* Perks = "LevelUpPerksPopup";
    // Outside the lobby, or if there is no such popup, the tap is left to the base class.
    if (Engine::Scenes::Active().Name() != Constants::SceneNames::LOBBY || !UI::PopupManager::Exists(Perks)) {
        return LevelBar::HandleTap();
    }
    UI::OpenPopup(Perks);
}

LevelBar::Progress ExperienceBar::Current() const {
    const ExperienceManager& experience = *GameManager::Instance()->ExperienceManager();
    return {experience.AvatarLevel(), experience.AvatarExperience(), experience.AvatarLevelUpThreshold()};
}

void ExperienceBar::ShowLevel(Engine::Label& label, std::int32_t level) const {
    label.SetText(fmt::format("{}", level));
}

void VipBar::OnCreate() { UpdateOn(VipUpdatedEvent::Name); }

void VipBar::HandleTap() {
    GameManager& game = *GameManager::Instance();
    const bool isLobby = Engine::Scenes::Active().Name() == Constants::SceneNames::LOBBY;
    // If the VIP state can't be entered, the tooltip appears in the lobby too.
    if (isLobby && game.CanEnterState(GameStateId::VIP)) return game.ChangeGameState(GameStateId::VIP);
    UI::TooltipManager::Instance()->OpenTooltipLayout(
        UI::TextMessageConfig{{"UI_MENUTOPBAR_VIP_TITLE"},
                              {"UI_MENUTOPBAR_VIP_TEXT",
                               {VipManager::VipPoints(), VipManager::GetVipPointsOfLevel(VipManager::VipLevel() + 1)}}},
        Object().GetRectTransform());
}

LevelBar::Progress VipBar::Current() const {
    // VIP points are a running total, so the start of the level is taken off. If level 2 starts at
    // 100 and level 3 at 250, 160 points give 60 of 150.
    const std::int32_t level = VipManager::VipLevel(), start = VipManager::GetVipPointsOfLevel(level);
    const std::int32_t threshold = VipManager::GetVipPointsOfLevel(level + 1) - start;
    if (threshold <= 0) return {level, 1, 1};  // the last level is full
    return {level, VipManager::VipPoints() - start, threshold};
}

void VipBar::ShowLevel(Engine::Label& label, std::int32_t level) const {
    label.SetKey({"UI_MENUTOPBAR_VIP_LEVEL"}, {level});
}

}  // namespace Qarn
