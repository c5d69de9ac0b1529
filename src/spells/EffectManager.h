#pragma once

#include <string>
#include <string_view>

#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/OrderedMap.h"

namespace Qarn {

// The effects that a battle shows, such as sparks, explosions and flames, as the file "effect/effect" lists them.
// Units, towers, projectiles and spells name them.
class EffectManager final : public IZothgridRowParser {
public:
    // The effects of units that die by fire or by lightning, unless their files name others.
    static constexpr std::string_view CHARRED = "charred";
    static constexpr std::string_view ZAP = "zap";

    EffectManager();

    void Parse(RowParams row) override;

    bool HasEffectData(std::string_view name) const { return effects_.Contains(name); }

private:
    Engine::OrderedSet<std::string> effects_;
};

}  // namespace Qarn
