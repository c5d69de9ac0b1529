/*
 * Picks the variant of an asset that suits a device's language, country and sprite density, from a
 * list that the template's fields supply.
 */
#include "shell/assets/AssetVariant.h"

#include <algorithm>

#include "engine/templates/FieldReader.h"

namespace Qarn {

ENGINE_COMPONENT(AssetVariant);

const EngineAsset* AssetVariant::Choose(const AssetServerInfo& info) const {
    const auto fits = [&](const EngineAsset& asset) {
        // An empty text or a ppu of 0 fits every device. With limits of 50 and 100, a ppu of 100
        // fits, but 200 doesn't.
        return (asset.language.empty() || asset.language == info.language) &&
               (asset.country.empty() || asset.country == info.country) &&
               (asset.ppu == 0 || (asset.ppu >= info.minSpritePpu && asset.ppu <= info.maxSpritePpu));
    };
    // The first fit wins, so a general variant must come after the specific ones.
    const auto chosen = std::ranges::find_if(assets_, fits);
    return chosen == assets_.end() ? nullptr : &*chosen;
}

void AssetVariant::Fields(Engine::FieldReader& f) { f("assets", assets_); }

void EngineAsset::Fields(Engine::FieldReader& f) {
    f("reference", reference)("language", language)("country", country)("ppu", ppu);
}

}  // namespace Qarn
