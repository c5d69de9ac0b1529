#pragma once

#include <string>
#include <vector>

#include "data/json/JsonRecord.h"

namespace Qarn::GameConfigs {

// A texture for the ground of a battlefield.
class LibBackgroundTexture final : public JsonRecord {
public:
    const std::string& Path() const { return path_; }
    // Tiled, or stretched over the field once.
    bool Repeat() const { return repeat_; }
    // Tiles keep the texture's shape; otherwise there are as many from top to bottom as from left to right.
    bool PreserveAspect() const { return preserveAspect_; }

private:
    void Fields(JsonFields& f) override;

    std::string path_;
    bool repeat_ = false;
    bool preserveAspect_ = false;
};

// Levels name a texture by its place in this list.
class LibBackgroundTextureData final : public JsonRecord {
public:
    // None, and a word in the debug log, for a place that isn't there.
    const LibBackgroundTexture* GetBackgroundTextureData(int index) const;

private:
    void Fields(JsonFields& f) override;

    std::vector<LibBackgroundTexture> backgroundTextures_;
};

}  // namespace Qarn::GameConfigs
