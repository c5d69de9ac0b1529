/*
 * Rebuilds the badges for a level's affinity factors, from the largest factor to the smallest.
 */
#include "cards/affinity/LevelAffinityFactorsView.h"

#include <algorithm>
#include <functional>
#include <vector>

#include "cards/affinity/AffinityFactors.h"
#include "cards/affinity/LevelAffinityFactorView.h"
#include "engine/templates/FieldReader.h"
#include "framework/extensions/EngineExtensions.h"

namespace Qarn {

ENGINE_COMPONENT(LevelAffinityFactorsView);

void LevelAffinityFactorsView::Draw(const AffinityFactors& factors, bool compact) {
    // Draw can be called again, so the badges of the last call go first.
    Brimwick::Extensions::DestroyChildren(*levelAffinityFactorViewsParent_);
    const auto& badge = compact ? compactLevelAffinityFactorViewTemplate_ : levelAffinityFactorViewTemplate_;
    const auto all = Engine::Enum::Values<AffinityDomain>();
    std::vector<AffinityDomain> domains(all.begin(), all.end());
    // Stable, so equal factors keep the order of the enum: sun 1.2, moon 0.8 and cloud 1.2 show
    // Sun, Cloud, Moon.
    std::ranges::stable_sort(domains, std::greater(), [&](AffinityDomain domain) { return factors[domain]; });
    for (const AffinityDomain domain : domains) {
        if (factors[domain] == 1) continue;
        Engine::Instantiate(badge, levelAffinityFactorViewsParent_.Get()).Draw(domain, factors[domain]);
    }
    // Set on each call, so a view that was hidden for a level without factors comes back for one
    // that has them.
    Object().SetActive(!factors.IsNormal());
}

void LevelAffinityFactorsView::Fields(Engine::FieldReader& f) {
    f("levelAffinityFactorViewTemplate", levelAffinityFactorViewTemplate_);
    f("compactLevelAffinityFactorViewTemplate", compactLevelAffinityFactorViewTemplate_);
    f("levelAffinityFactorViewsParent", levelAffinityFactorViewsParent_);
}

}  // namespace Qarn
