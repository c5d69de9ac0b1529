/*
 * Reads and writes the list of background textures and looks them up by index.
 */
#include "config/LibBackgroundTextureData.h"

#include <utility>

#include "data/json/JsonFields.h"
#include "framework/Logging.h"

namespace Qarn::GameConfigs {

using Brimwick::Logging;

const LibBackgroundTexture* LibBackgroundTextureData::GetBackgroundTextureData(int index) const {
    // With 3 textures, 0 to 2 are valid, while -1 and 3 go on to the error. The pointer leads into
    // the list itself, so it mustn't outlive it.
    if (index >= 0 && std::cmp_less(index, backgroundTextures_.size())) return &backgroundTextures_[index];
    Logging::LogErrorFormat("Index is out of bounds: {0}", index);
    return nullptr;
}

void LibBackgroundTexture::Fields(JsonFields& f) {
    f("Path", path_)("Repeat", repeat_)("PreserveAspect", preserveAspect_);
}

void LibBackgroundTextureData::Fields(JsonFields& f) { f("BackgroundTextureData", backgroundTextures_).SortKeys(); }

}  // namespace Qarn::GameConfigs
