/*
 * Shows the avatar's level, experience and gains, together with a list of levels and their perks.
 * Open reads the level once and hands it to ShowAvatar and ListLevels, while the monthly
 * experience is looked up again each second. ListLevels creates an item view for each level that
 * has perks, lets the view fill itself through Init, and then scrolls to where the player stands.
 */
#include "ui/avatar/LevelUpPerksPopup.h"

#include <algorithm>

#include "cards/avatar/ExperienceManager.h"
#include "engine/draw/Sprite.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/ScrollView.h"
#include "engine/ui/layout/Layout.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/LocalizationManager.h"
#include "shell/GameManager.h"
#include "ui/avatar/AvatarLevelUpAttributes.h"
#include "ui/avatar/LevelPerks.h"
#include "ui/kit/EachSecond.h"
#include "ui/kit/UIUtils.h"

namespace Qarn {

using Engine::Label;

ENGINE_COMPONENT(LevelUpPerksItemView);
ENGINE_COMPONENT(LevelUpPerksPopup);

void LevelUpPerksItemView::Init(std::int32_t level, const std::vector<LevelPerk>& perks, bool isReached) {
    const LocalizationManager& texts = LocalizationManager::Instance();
    Part<Label>("Level").SetText(std::to_string(level));
    for (const LevelPerk& perk : perks) {
        const Engine::SceneObject& line = Instantiate(perkPrefab_, &Part("Perks"));
        std::string text = texts.Translate(perk.text.textKey, perk.text.textArgs).text;
        // The condition is told only for reached levels, where the level itself no longer holds
        // the perk back. The line break is markup, hence SetMarkup below.
        if (isReached && !perk.condition.textKey.empty()) {
            text += "<br>" + texts.Translate(perk.condition.textKey, perk.condition.textArgs).text;
        }
        line.Part<Label>("Text").SetMarkup(text);
        line.Part<Engine::Image>("Icon").SetSprite(Engine::Sprite::Find(perk.picture));
    }
}

void LevelUpPerksItemView::Fields(Engine::FieldReader& f) { f("perkPrefab", perkPrefab_); }

void LevelUpPerksPopup::Open() {
    CustomClosablePopup::Open();
    if (!GameManager::PlayerSave()) return;  // where all popups are shown
    const std::int32_t level = GameManager::Instance()->ExperienceManager()->AvatarLevel();
    ShowAvatar(level);
    ListLevels(level);
}

void LevelUpPerksPopup::ShowAvatar(std::int32_t level) {
    ExperienceManager& experience = *GameManager::Instance()->ExperienceManager();
    const std::int32_t points = experience.AvatarExperience(), threshold = experience.AvatarLevelUpThreshold();
    Part<Label>("Title").SetKey({"UI_CLANLAYER_AVATAR_LEVEL"}, {level});
    Part<Label>("Experience/Number").SetKey({"UI_AVATARVIEW_XP"}, {points, threshold});
    // Cast before dividing, as whole numbers would give 0 until the level is complete: 30 of 120
    // fills 0.25.
    Part<Engine::Image>("Experience/Fill").SetFillAmount(static_cast<float>(points) / static_cast<float>(threshold));
    Part<AvatarLevelUpAttributes>("Gains").InitAttributes(level, false);
    // The answer may come later, so the number known now is shown first and then looked up again
    // each second.
    experience.UpdateMonthlyXp();
    ShowMonthlyXp();
    UI::EachSecond(*this, [this] { ShowMonthlyXp(); });
}

// There is none until the server has told, and the last answer until it tells again.
void LevelUpPerksPopup::ShowMonthlyXp() {
    const std::int32_t monthlyXp = GameManager::Instance()->ExperienceManager()->MonthlyXp();
    // Negative means that there is no number yet, whereas 0 is shown.
    Part("Monthly").SetActive(monthlyXp >= 0);
    Part<Label>("Monthly").SetKey({"UI_AVATARVIEW_MONTHLY"}, {monthlyXp});
}

void LevelUpPerksPopup::ListLevels(std::int32_t avatarLevel) {
    constexpr int HighlightedLevels = 3;
    // Goes up to level 99 at least, and further from avatar level 51 on: at level 60 the list ends
    // with 109.
    const std::int32_t lastLevel = std::max(avatarLevel + 50, 100) - 1;
    const std::vector<std::vector<LevelPerk>> levels = GetPerksOfLevels(lastLevel);
    const LevelUpPerksItemView* current = nullptr;
    int upcoming = 0;
    for (std::int32_t level = 1; level <= lastLevel; ++level) {
        const std::vector<LevelPerk>& perks = levels[static_cast<std::size_t>(level - 1)];
        if (perks.empty()) continue;
        const bool isReached = level <= avatarLevel;
        // `upcoming` grows only for levels that aren't reached, and those without perks were
        // skipped before. At level 10, with perks at 11, 14, 15 and 20, the first three get
        // nextPrefab_ and 20 gets laterPrefab_.
        const auto& prefab = isReached ? reachedPrefab_ : ++upcoming <= HighlightedLevels ? nextPrefab_ : laterPrefab_;
        LevelUpPerksItemView& view = Instantiate(prefab, &Part("Items"));
        view.Init(level, perks, isReached);
        if (isReached) current = &view;
    }
    // No reached level has perks, so the list stays where it is.
    if (!current) return;
    // The items were only just created. The layout has to place them before the list can scroll to
    // one of them.
    Engine::Layout::ArrangeNow(Object());
    auto& list = Part<Engine::ScrollView>("Levels");
    const float space = list.Viewport().Size().y * 0.4f;  // below it, so that the next levels are seen
    UIUtils::VerticalScrollRectFocusItem(list, current->Object().GetRectTransform(), space);
}

void LevelUpPerksPopup::Fields(Engine::FieldReader& f) {
    CustomClosablePopup::Fields(f);
    f("reachedPrefab", reachedPrefab_)("nextPrefab", nextPrefab_)("laterPrefab", laterPrefab_);
}

}  // namespace Qarn
