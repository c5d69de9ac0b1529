/*
 * Rebuilds the list of benefits below its object from two templates, one for a category and one
 * for a row. DrawBenefitItems removes the old children, gets both lists from the categorizer, and
 * derives one row height that DrawCategory applies to each list. The call also advances the
 * categorizer, so drawing the same levels again with it can sort the rows differently.
 */
#include "ui/vip/VipBenefitsView.h"

#include <algorithm>
#include <cstddef>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/templates/Template.h"
#include "engine/text/Label.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/Grid.h"
#include "framework/extensions/EngineExtensions.h"
#include "localization/LocalizationManager.h"
#include "ui/vip/VipBenefits.h"

namespace Qarn {

using Engine::Label, Engine::Template;

ENGINE_COMPONENT(VipBenefitsView);

static void DrawCategory(Engine::SceneObject& parent, const char* titleKey, const std::vector<VipBenefit>& benefits,
                         float rowHeight) {
    // A category without benefits shows no title either.
    if (benefits.empty()) return;
    const Engine::SceneObject& category = Instantiate(Template::Require("ui/vip/Category"), &parent);
    category.Part<Label>("Title").SetMarkup(LocalizationManager::Instance().Translate(titleKey).text + ":");
    auto& list = category.Part<Engine::Grid>("List");
    list.SetCell({list.Cell().x, rowHeight});
    const Template prefab = Template::Require("ui/vip/Benefit");
    for (const VipBenefit& benefit : benefits) {
        const Engine::SceneObject& row = Instantiate(prefab, &list.Object());
        row.Part<Engine::Image>("Icon").SetSprite(Engine::Sprite::Find(benefit.icon));
        row.Part<Label>("Text").SetKey({std::string(benefit.key)}, {benefit.total});
    }
}

void VipBenefitsView::DrawBenefitItems(std::int32_t lowerLevel, std::int32_t higherLevel,
                                       VipBenefitCategorizer& categorizer) {
    Brimwick::Extensions::DestroyChildrenImmediate(Object());
    const VipBenefits benefits = categorizer.GetNewFeaturesAndDailys(lowerLevel, higherLevel);
    // The first levels bring little, so it is written larger.
    constexpr float Height = 590, Spacing = 6, LowestRow = 78, HighestRow = 112;
    // Two benefits share a row, and an odd one takes a row of its own. With 7 new features and 4
    // daily perks there are 4 + 2 = 6 rows, each 590 / 6 - 6, or about 92 high. From 8 rows on the
    // height stays at 78.
    const std::size_t rows = (benefits.newFeatures.size() + 1) / 2 + (benefits.dailyPerks.size() + 1) / 2;
    const float rowHeight = std::clamp(Height / static_cast<float>(rows) - Spacing, LowestRow, HighestRow);
    DrawCategory(Object(), "UI_VIP_NEW_FEATURES", benefits.newFeatures, rowHeight);
    DrawCategory(Object(), "UI_VIP_DAILY_PERKS", benefits.dailyPerks, rowHeight);
}

}  // namespace Qarn
