/*
 * Lists what an avatar gains at a level, as one view per gain with an icon, a glow and a number.
 * InitAttributes compares the values of the level with those of the level before, and creates a
 * view from a template for each gain that isn't empty. Init fills the view and stores the keys of
 * its tooltip, which a click reads later.
 */
#include "ui/avatar/AvatarLevelUpAttributes.h"

#include <cmath>
#include <utility>

#include "cards/CurrencyUtils.h"
#include "cards/avatar/AvatarUtils.h"
#include "engine/base/Numbers.h"
#include "engine/draw/Sprite.h"
#include "engine/templates/FieldReader.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/controls/Button.h"
#include "engine/ui/layout/RectTransform.h"
#include "localization/FormatUtils.h"
#include "localization/LocalizationManager.h"
#include "ui/messages/TextMessagePopup.h"
#include "ui/tooltips/TooltipManager.h"

namespace Qarn {

using Engine::Image;

ENGINE_COMPONENT(AvatarLevelUpAttributeView);
ENGINE_COMPONENT(AvatarLevelUpAttributes);

void AvatarLevelUpAttributeView::OnCreate() {
    // The keys are read at the click, so it doesn't matter that Init sets them after this handler
    // was added.
    Object().Require<Engine::Button>().Clicked.Add(this, [this] {
        UI::TooltipManager::Instance()->OpenTooltipLayout(
            UI::TextMessageConfig{{tooltipTitle_.name}, {tooltipText_.name}}, Object().GetRectTransform());
    });
}

void AvatarLevelUpAttributeView::Init(const Gain& gain) {
    tooltipTitle_ = {gain.tooltipTitle};
    tooltipText_ = {gain.tooltipText};
    Part<Image>("Icon").SetSprite(Engine::Sprite::Find(gain.icon));
    Part<Image>("Glow").SetColor(gain.glow);
    Part<Engine::Label>("Number").SetText(gain.text);
}

// Adds views to those already there, in the order of the calls below, and doesn't remove earlier
// ones.
void AvatarLevelUpAttributes::InitAttributes(std::int32_t avatarLevel, bool showBattleTicket) {
    constexpr Engine::Color Sky{0.4f, 0.85f, 0.96f, 1}, Orange{1, 0.74f, 0.42f, 1}, Red{1, 0.56f, 0.47f, 1},
        Gold{1, 0.91f, 0.54f, 1};
    const auto add = [this](AvatarLevelUpAttributeView::Gain gain) {
        Instantiate(attributeViewPrefab_, &Object()).Init(gain);
    };
    const auto addWhole = [&](std::int32_t more, AvatarLevelUpAttributeView::Gain gain) {
        // A value that doesn't grow at this level gets no view.
        if (more <= 0) return;
        // Fills in the text, which the callers below leave empty.
        gain.text = "+" + FormatUtils::FormatNumber(more);
        add(std::move(gain));
    };
    // Returns the difference to the level before: a maximum of 32 at level 5 and 30 at level 4
    // give 2. It takes any function of the level, and the result has that function's type, so it
    // serves for damage as well as for whole numbers.
    const auto growth = [avatarLevel](auto&& valueAt) { return valueAt(avatarLevel) - valueAt(avatarLevel - 1); };
    const auto growthOf = [&](CurrencyType currency) {
        return growth([=](std::int32_t level) { return CurrencyUtils::GetMaxCurrencyForAvatarLevel(currency, level); });
    };

    addWhole(growthOf(CurrencyType::Energy), {"ui/resource_energy_nobg",
                                              Sky,
                                              {},
                                              "UI_AVATARLEVELUPNOTIFICATIONLAYER_ENERGY_TITLE",
                                              "UI_AVATARLEVELUPNOTIFICATIONLAYER_ENERGY_TEXT"});
    // The caller decides about battle tickets, and without them their growth isn't even
    // calculated.
    if (showBattleTicket) {
        addWhole(growthOf(CurrencyType::BattleTicket), {"ui/resource_clan_energy",
                                                        Orange,
                                                        {},
                                                        "UI_AVATARLEVELUPNOTIFICATIONLAYER_CLAN_ENERGY_TITLE",
                                                        "UI_AVATARLEVELUPNOTIFICATIONLAYER_CLAN_ENERGY_TEXT"});
    }
    addWhole(growth(&AvatarUtils::GetHealth), {"attributes/attribute_heart",
                                               Red,
                                               {},
                                               "UI_AVATARLEVELUPNOTIFICATIONLAYER_HEALTH_TITLE",
                                               "UI_AVATARLEVELUPNOTIFICATIONLAYER_HEALTH_TEXT"});
    // Damage is subtracted as a whole and has two ends, so it can't go through addWhole and needs
    // its own test for no gain.
    const Damage damage = growth(&AvatarUtils::GetDamage);
    // Returning here skips nothing else, because damage is the last gain. One that is added below
    // this line would be lost at levels without more damage.
    if (Damage::IsDamageNone(damage)) return;
    // Rounds each end on its own, so a gain of 1.4 to 2.6 is shown as 1 to 3. The plus sign goes
    // once before the whole range.
    const Engine::Markup range = LocalizationManager::Instance().Translate(
        "UI_ATTRIBUTES_INT_INTERVAL_WIDE", {Engine::ToInt(std::round(Damage::CalculateMinDamage(damage))),
                                            Engine::ToInt(std::round(Damage::CalculateMaxDamage(damage)))});
    add({"attributes/attribute_damage", Gold, "+" + range.text, "UI_AVATARLEVELUPNOTIFICATIONLAYER_MELEE_DAMAGE_TITLE",
         "UI_AVATARLEVELUPNOTIFICATIONLAYER_MELEE_DAMAGE_TEXT"});
}

void AvatarLevelUpAttributes::Fields(Engine::FieldReader& f) { f("attributeViewPrefab", attributeViewPrefab_); }

}  // namespace Qarn
