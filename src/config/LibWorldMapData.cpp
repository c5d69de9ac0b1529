/*
 * Names the JSON keys of the map's clouds: the sets, their sprite variants, and the number and
 * flips of each variant.
 */
#include "config/LibWorldMapData.h"

#include "data/json/JsonFields.h"

namespace Qarn::GameConfigs {

void LibCloudMeshSpriteInfo::Fields(JsonFields& f) { f("Idx", idx)("FlipX", flipX)("FlipY", flipY); }

void LibCloudMeshSpritesSet::Fields(JsonFields& f) { f("CloudMeshSpriteInfos", cloudMeshSpriteInfos); }

void LibWorldMapData::Fields(JsonFields& f) { f("CloudMeshSpritesSets", sets_); }

}  // namespace Qarn::GameConfigs
