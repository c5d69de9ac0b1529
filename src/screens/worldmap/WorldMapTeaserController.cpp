#include "screens/worldmap/WorldMapTeaserController.h"

#include <algorithm>

#include "config/LibInvasionsData.h"
#include "config/LibraryManager.h"
#include "engine/animation/FigureRenderer.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "levels/locations/BattleLocation.h"
#include "map/InvasionManager.h"
#include "save/PlayerSaveData.h"
#include "screens/worldmap/TutorialLockUtils.h"
#include "shell/Game.h"
#include "shell/GameManager.h"
#include "ui/PopupManager.h"
#include "ui/cards/LargeFigure.h"

namespace Qarn {

using Engine::Image, Engine::Sprite;

ENGINE_COMPONENT(WorldMapTeaserController);
ENGINE_COMPONENT(InvasionWorldMapTeaserController);
ENGINE_COMPONENT(InvasionTeaserPopup);

namespace {

// What tells of an invasion. Those without a row aren't announced.
struct InvasionTeaserItem {
    InvasionId invasion;
    const char* buttonSpriteName;
    const char* figure;  // one of the large figures for menus
    const char* textKey;
};
constexpr InvasionTeaserItem InvasionTeaserItems[] = {
    {InvasionId::Slime, "ui/slime", "slime_king", "UI_SLIME_TEASER_TEXT_%d"},
};

const InvasionTeaserItem* FindItem(std::optional<InvasionId> invasion) {
    const auto* found = std::ranges::find(InvasionTeaserItems, invasion, &InvasionTeaserItem::invasion);
    return found == std::end(InvasionTeaserItems) ? nullptr : found;
}

bool IsForBeginners(const BattleLocation& location) {
    return location.Type() == BattleLocationType::Campaign && TutorialLockUtils::IsDashboardLocked();
}

}  // namespace

void WorldMapTeaserController::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [] { UI::OpenPopup("TeaserPopup"); });
}

// Players hear of the home screen after their first battle.
void WorldMapTeaserController::Init(const BattleLocation& location) {
    const bool hasWon = PlayerSave().GetCampaignModeProgress().GetCampaignTotalStars() > 0;
    Object().SetActive(IsForBeginners(location) && hasWon);
}

void InvasionWorldMapTeaserController::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { OpenTeaser(); });
}

void InvasionWorldMapTeaserController::Init(const BattleLocation& location) {
    const GameConfigs::LibInvasion* active =
        IsForBeginners(location) ? GameManager::Instance()->InvasionManager()->GetActiveInvasion() : nullptr;
    shownInvasion_ = active ? std::optional(active->id) : std::nullopt;
    const InvasionTeaserItem* item = FindItem(shownInvasion_);
    Object().SetActive(item != nullptr);
    if (item) Part<Image>("Icon").SetSprite(Sprite::Find(item->buttonSpriteName));
}

void InvasionWorldMapTeaserController::OpenTeaser() const {
    const InvasionTeaserItem* item = FindItem(shownInvasion_);
    const auto* invasion = item ? Configuration().InvasionsData().GetInvasion(item->invasion) : nullptr;
    if (!invasion) return;
    OpenInvasionTeaserPopup(item->figure, item->textKey, InvasionManager::GetMinimumAvatarLevel(*invasion));
}

void InvasionTeaserPopup::Init(const std::string& figure, const std::string& textKey,
                               std::int32_t requiredAvatarLevel) {
    ShowLargeFigure(*Part("Who").GetInChildren<Engine::FigureGraphic>(Engine::Search::All), figure);
    Part<Engine::Label>("Message").SetKey({textKey}, {requiredAvatarLevel});
}

void OpenInvasionTeaserPopup(const std::string& figure, const std::string& textKey, std::int32_t requiredAvatarLevel) {
    UI::OpenPopup<InvasionTeaserPopup>(figure, textKey, requiredAvatarLevel);
}

}  // namespace Qarn
