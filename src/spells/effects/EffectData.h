#pragma once

#include <cstdint>
#include <string>

#include "data/rowformat/IZothgridRowParser.h"

namespace Qarn {

class EffectTemplateCollection;

// An animation of a figure.
struct EffectAnimation {
    std::string name;    // empty if the figure has no such animation
    float duration = 0;  // in seconds
};

// The definition of an effect: a row of the file "effect/effect". An effect is an animated figure, or else a template
// with an animator, or else one with particles.
//
//   zap spriter effect/zap.scml zap zap z 9 glow
//   freeze xspriter effect/ice.scml ice freeze middle frozen times 2 end break ; replace
//   dust psys 5 base_scale 0.5
struct EffectData {
    // The collection, which may be null, is needed for the length of effects with an animator.
    EffectData(RowParams row, const EffectTemplateCollection* templates);

    std::string name;
    // By this name a new effect finds the one that it replaces. It is the tag, if there is one.
    std::string EffectName() const { return tag >= 1 ? std::to_string(tag) : name; }

    // --- What it shows
    std::string scmlPath, entityName;        // the figure; empty for none
    std::string characterMapName;            // that the figure wears; empty for none
    EffectAnimation start, middle, end;      // the middle one is repeated
    std::int32_t times = 0;                  // how often, if the effect has no given duration
    std::int32_t animationVectorIndex = -1;  // number of a template with an animator
    std::int32_t particleSystemIndex = -1;   // number of a template with particles
    std::int32_t soundVectorValue = -1;      // number of its sounds
    float sfxDelay = 0;                      // until the sound, in seconds

    // --- Place
    bool isRelativeToOrigin = false;  // at the feet of a unit, not at its middle
    // Unless it is 0, the effect doesn't move with its unit, and is sorted as if it were this much higher.
    float fakeZ = 0;
    std::int32_t z = 0;    // sorting order on a unit; 0 lies over the effects that are there already
    bool noScale = false;  // is as large on small units as on large ones
    float baseScale = 1;
    bool flop = false;  // mirrored by default

    // --- Time
    float duration = 0;  // in seconds
    float fadeInDuration = 0, fadeOutDuration = 0;
    bool perpetual = false;  // without a given duration it stays until its unit removes it

    bool glow = false;     // keeps its brightness at night
    bool replace = false;  // takes the place of an effect with the same name on its unit or tower
    bool onDead = false;   // also plays on dead units
    std::int32_t tag = 0;
};

}  // namespace Qarn
