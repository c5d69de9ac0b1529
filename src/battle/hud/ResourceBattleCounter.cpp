/*
 * Shows the reward of a clan quest battle and refreshes its number every second. The start of a
 * battle runs Init, which decides whether there is a reward and picks its picture. From then on
 * the active state of the Reward part tells UpdateCounter whether there is anything to count.
 */
#include "battle/hud/ResourceBattleCounter.h"

#include <string>

#include "battle/ClanQuestsBattleLocation.h"
#include "battle/hub/FightController.h"
#include "combat/BattleEvents.h"
#include "engine/scene/SceneObject.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "localization/FormatUtils.h"
#include "shell/GlobalNotifier.h"
#include "ui/kit/EachSecond.h"
#include "ui/rewards/RewardLook.h"

namespace Qarn {

ENGINE_COMPONENT(ResourceBattleCounter);

// Null if the current battle takes place at another kind of location.
static const ClanQuestsBattleLocation* Arena() {
    return dynamic_cast<const ClanQuestsBattleLocation*>(&FightController::Instance()->BattleLocation());
}

void ResourceBattleCounter::OnCreate() {
    evtSlot_ = Brimwick::Events::Slot(GlobalNotifier::Instance());
    evtSlot_.SubscribeOn(BattleStartEvent::Name, {this, [this](const auto&) { Init(); }});
    UI::EachSecond(*this, [this] { UpdateCounter(); });
}

void ResourceBattleCounter::Init() {
    const auto reward = Arena() ? Arena()->GetCurrentLevelReward(0) : std::nullopt;
    Part("Reward").SetActive(reward.has_value());
    if (!reward) return;
    const std::string picture = LookOf(*reward).picture;
    Part<Engine::Image>("Reward/Icon").SetSprite(Engine::Sprite::Find(picture.empty() ? "ui/gift" : picture));
    UpdateCounter();
}

void ResourceBattleCounter::UpdateCounter() const {
    // Init leaves the part active only if Arena() gave a reward, which is why Arena() isn't
    // checked below. After the end of the battle the last number stays.
    if (!Part("Reward").IsActiveSelf() || FightController::Instance()->BattleEnded()) return;
    const auto reward = Arena()->GetCurrentLevelReward(ClanQuestsBattleLocation::SecondsPlayed());
    Part<Engine::Label>("Reward/Number").SetText(FormatUtils::FormatNumber(reward->count));
}

}  // namespace Qarn
