#pragma once

#include <string>
#include <string_view>

#include "audio/SoundVector.h"
#include "data/rowformat/IZothgridRowParser.h"
#include "engine/base/OrderedMap.h"
#include "spells/effects/EffectData.h"

namespace Qarn {

// The effects that a battle shows, such as sparks, explosions and flames, as the file "effect/effect" defines them.
// Units, towers, projectiles and spells name them.
class EffectManager final : public IZothgridRowParser {
public:
    // The effects of units that burn or are poisoned.
    static constexpr std::string_view FIRE_UNIT = "fire_unit";
    static constexpr std::string_view POISON = "poison";
    // The effects of units that die by fire or by lightning, unless their files name others.
    static constexpr std::string_view CHARRED = "charred";
    static constexpr std::string_view ZAP = "zap";

    explicit EffectManager(const EffectTemplateCollection* templates = nullptr);

    void Parse(RowParams row) override;

    // The sounds of the effects.
    const Qarn::SoundVector& SoundVector() const { return soundVector_; }
    const Engine::OrderedMap<std::string, EffectData>& Effects() const { return effects_; }
    // Returns null if there is no such effect.
    const EffectData* GetEffectData(std::string_view name) const { return effects_.Find(name); }
    bool HasEffectData(std::string_view name) const { return effects_.Contains(name); }

private:
    const EffectTemplateCollection* templates_;
    Qarn::SoundVector soundVector_;
    Engine::OrderedMap<std::string, EffectData> effects_;
};

}  // namespace Qarn
