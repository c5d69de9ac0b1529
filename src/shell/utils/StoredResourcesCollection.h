#pragma once

#include "engine/base/Enum.h"
#include "framework/collections/ResourcesCollection.h"

namespace Qarn {

// Amounts of currencies, materials or chests that a player owns or that something costs. The key is an enumeration.
template <Engine::NamedEnum TKey>
using StoredResourcesCollection = Brimwick::ResourcesCollection<TKey>;

}  // namespace Qarn
