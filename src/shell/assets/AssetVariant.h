#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "engine/scene/Component.h"

namespace Qarn {

// What the device is like, to choose among the variants of an asset.
struct AssetServerInfo {
    std::string baseDirectory = {};  // comes before the names of all assets
    std::string language = {}, country = {};
    std::int32_t minSpritePpu = 100, maxSpritePpu = 100;  // the pixels for each unit that fit the screen
};

// One of the assets for which a template with an AssetVariant stands. Empty fields fit all devices.
struct EngineAsset {
    std::string reference;  // path of a template, text or sprite
    std::string language = {}, country = {};
    std::int32_t ppu = 0;

    void Fields(Engine::FieldReader& f);
};

// Component of a template that stands for another asset: the first in its list that fits the device.
class AssetVariant final : public Engine::Component {
public:
    // Returns null if none fits.
    const EngineAsset* Choose(const AssetServerInfo& info) const;

    void Fields(Engine::FieldReader& f) override;

private:
    std::vector<EngineAsset> assets_;
};

}  // namespace Qarn
