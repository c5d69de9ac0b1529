#pragma once

#include <string>
#include <vector>

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

// A texture for the ground of a battlefield.
class LibBackgroundTexture final : public JsonRecord {
public:
    const std::string& Path() const { return path_; }
    // Whether the texture is tiled. Otherwise it is stretched over the battlefield.
    bool Repeat() const { return repeat_; }
    // Whether tiles keep the texture's aspect ratio. Otherwise there are as many rows of tiles as columns.
    bool PreserveAspect() const { return preserveAspect_; }

private:
    void Fields(JsonFields& f) override;

    std::string path_;
    bool repeat_ = false;
    bool preserveAspect_ = false;
};

// The list of background textures. Levels refer to them by index.
class LibBackgroundTextureData final : public JsonRecord {
public:
    // Returns null and logs an error if there is no such index.
    const LibBackgroundTexture* GetBackgroundTextureData(int index) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibBackgroundTexture> backgroundTextures_;
};

}  // namespace Qarn::GameConfigs
