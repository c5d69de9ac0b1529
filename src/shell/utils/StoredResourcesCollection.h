#pragma once

#include "engine/base/Enum.h"
#include "framework/collections/ResourcesCollection.h"

namespace Qarn {

// What a player owns or what something costs, by the kinds that an enumeration lists: currencies, materials, chests.
template <Engine::NamedEnum TKey>
using StoredResourcesCollection = Brimwick::ResourcesCollection<TKey>;

}  // namespace Qarn
