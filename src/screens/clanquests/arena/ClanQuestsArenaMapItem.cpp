/*
 * Fills the card of one arena and passes clicks on to whoever listens to Clicked. Init must come
 * first, because the location it stores is read by the other methods. It sets the texts and
 * rewards at once, then starts routines that add the enemies and the map over later frames. The
 * card doesn't know by itself whether it is chosen: its owner tells it through
 * PlaySelectAnimation.
 */
#include "screens/clanquests/arena/ClanQuestsArenaMapItem.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "battle/units/views/UnitUiView.h"
#include "cards/affinity/LevelAffinityFactorsView.h"
#include "clans/ClanConstants.h"
#include "combat/units/UnitType.h"
#include "engine/draw/Picture.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/tween/ObjectTweens.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "levels/LevelDataLoader.h"
#include "levels/minimap/MiniMapController.h"
#include "localization/FormatUtils.h"
#include "ui/rewards/RewardLook.h"

namespace Qarn {

using Engine::Image, Engine::Label;

ENGINE_COMPONENT(ClanQuestsArenaMapItem);

void ClanQuestsArenaMapItem::OnCreate() {
    Object().Require<Engine::Button>().Clicked.Add(this, [this] { Clicked(*this); });
}

void ClanQuestsArenaMapItem::Init(std::shared_ptr<ClanQuestsBattleLocation> location, MiniMapController& miniMaps) {
    location_ = std::move(location);
    const auto level = LevelDataLoader::LoadLevel(*location_, LevelDataLoadMode::MiniMap);
    Part<Label>("Title").SetKey({level->TitleKey()});
    Part<LevelAffinityFactorsView>("Affinities").Draw(level->AffinityFactors(), true);
    DrawRewards();
    Part("Vip").SetActive(IsForVips());
    std::vector<const UnitType*> enemies;
    for (const auto& [type, count] : level->GetEnemyListing()) enemies.push_back(type);
    // The list is moved into the routine, which goes on after Init has returned; a reference to
    // the local list would dangle by then.
    StartRoutine(DrawEnemies(std::move(enemies)));
    if (Engine::Window::Exists()) StartRoutine(DrawMiniMap(miniMaps));
}

void ClanQuestsArenaMapItem::DrawRewards() const {
    const auto draw = [this](const char* pill, std::int32_t least) {
        Part(pill).Part<Label>("Number").SetText(FormatUtils::FormatNumber(least) + "+");
    };
    draw("Gold", location_->ClanQuestsSetup().goldBase);
    // Not every arena has such a reward. Without one, the pill is hidden and nothing below may
    // read the empty optional.
    const auto reward = location_->GetCurrentLevelReward(0);
    Part("Reward").SetActive(reward.has_value());
    if (!reward) return;
    const std::string picture = LookOf(*reward).picture;
    // A reward without a picture of its own gets the gift.
    Part<Image>("Reward/Icon").SetSprite(Engine::Sprite::Find(picture.empty() ? "ui/gift" : picture));
    draw("Reward", reward->count);
}

bool ClanQuestsArenaMapItem::IsForVips() const {
    // Indices start at 0: if the default count were 3, arenas 0 to 2 would be open to everyone and
    // 3 would be the first for VIPs.
    return location_->ClanQuestsArenaIndex() >= Constants::ClanQuests::DEFAULT_CLAN_ARENA_COUNT;
}

// One in each frame, because their figures may have to be read first.
Engine::Routine ClanQuestsArenaMapItem::DrawEnemies(std::vector<const UnitType*> enemies) const {
    // Most health first. Types with equal health keep the order of the level's listing.
    std::ranges::stable_sort(enemies, std::greater(), [](const UnitType* type) { return type->health; });
    const auto& places = Part("Enemies").Children();  // the last one stands in front
    // The shorter list sets the limit: further enemies are left out, and further places stay
    // empty.
    for (std::size_t i = 0; i < std::min(places.size(), enemies.size()); ++i) {
        co_await Engine::NextFrame();
        // Filled from the back of the list: with three places, the strongest enemy goes to
        // places[2] and the next to places[1].
        auto& view = Instantiate(Engine::Template::Require("battle/UnitPicture"), places[places.size() - 1 - i].get())
                         .Require<UnitUiView>();
        view.InitStill(*enemies[i], true, false);
        view.ShrinkTallUnit(*enemies[i], 22);
    }
}

Engine::Routine ClanQuestsArenaMapItem::DrawMiniMap(MiniMapController& miniMaps) {
    Engine::Picture picture;
    // The picture lives in the routine's frame, so the reference given to Load stays valid during
    // the wait. The image is switched on only after it has its sprite.
    co_await miniMaps.Load(location_, picture);
    auto& image = Part<Image>("Picture");
    image.SetSprite(Engine::Sprite(Engine::Texture::Create(picture)));
    image.Object().SetActive(true);
}

void ClanQuestsArenaMapItem::PlaySelectAnimation(bool isSelected) {
    constexpr float Selected = 1, Other = 0.92f;
    // Being chosen goes before being for VIPs: a chosen VIP arena is gold, not purple.
    const char* box = isSelected ? "ui/menu_box_gold" : IsForVips() ? "ui/menu_box_purple" : "ui/menu_box_blue";
    Object().Require<Image>().SetSprite(Engine::Sprite::Find(box));
    ScaleTo(Object(), isSelected ? Selected : Other, ANIMATION_DURATION);
}

}  // namespace Qarn
