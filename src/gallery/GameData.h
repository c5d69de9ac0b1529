#pragma once

#include "data/rowformat/ResourcesCache.h"

namespace Gallery {

// Loads the cards and units, unless another page has done so.
inline void LoadGameData() {
    if (!Qarn::ResourcesCache::HasTextAsset("cards/tower/archer")) Qarn::ResourcesCache::LoadAllTextAssets();
}

}  // namespace Gallery
