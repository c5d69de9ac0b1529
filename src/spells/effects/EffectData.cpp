/*
 * Turns a row of words into the definition of an effect. The constructor takes the name and then
 * lets a keyword table read the rest, either straight into fields or through functions that look
 * up the animations of a figure. The duration only ever grows while a row is read: figure and
 * animator clip each raise it, so the longest one counts.
 */
#include "spells/effects/EffectData.h"

#include <algorithm>

#include "data/rowformat/RowKeywords.h"
#include "engine/animation/ScmlProject.h"
#include "engine/files/Assets.h"
#include "framework/Logging.h"
#include "spells/effects/AnimatorEffect.h"
#include "spells/effects/EffectTemplateCollection.h"

namespace Qarn {

using Brimwick::Logging;
using Engine::ScmlEntity;
using Engine::ScmlProject;

namespace {

using E = EffectData;

// Needs scmlPath and entityName to be set. A missing project, entity or animation is logged and
// gives an empty name with duration 0, so the row can still be read to its end.
EffectAnimation FindAnimation(const E& effect, std::string_view name) {
    const auto project = Engine::Assets::Find<ScmlProject>(ScmlProject::AssetOf(effect.scmlPath));
    const ScmlEntity* entity = project ? project->FindEntity(effect.entityName) : nullptr;
    const auto* animation = entity ? entity->FindAnimation(name) : nullptr;
    if (!animation) {
        Logging::LogErrorFormat("Effect {0}: {1} has no animation {2} of {3}", effect.name, effect.scmlPath, name,
                                effect.entityName);
        return {};
    }
    // The project has milliseconds: a length of 1500 becomes 1.5 seconds.
    return {animation->name, animation->length / 1000};
}

void LastAtLeast(E& effect, float duration) { effect.duration = std::max(effect.duration, duration); }

// Reads an optional "cmap" with its map, then path, entity and start animation. The order matters,
// because FindAnimation searches with the path and the entity just read.
void ReadFigure(E& effect, RowReader& row) {
    std::string_view word = row.Word();
    if (word == "cmap") {
        effect.characterMapName = row.Text();
        word = row.Word();
    }
    effect.scmlPath = word;
    effect.entityName = row.Text();
    effect.start = FindAnimation(effect, row.Word());
}

void ReadSpriter(E& effect, RowReader& row) {
    ReadFigure(effect, row);
    LastAtLeast(effect, effect.start.duration);
}

void ReadExtendedSpriter(E& effect, RowReader& row) {
    ReadFigure(effect, row);
    static const RowKeywords<E> keywords = {
        {"middle", [](E& effect, RowReader& row) { effect.middle = FindAnimation(effect, row.Word()); }},
        {"end", [](E& effect, RowReader& row) { effect.end = FindAnimation(effect, row.Word()); }},
        {"times", &E::times},
    };
    while (row.HasMoreItems()) {
        if (!keywords.Read(effect, row)) {
            // Taking the word for the message also moves past it, so the loop goes on with the
            // next one.
            Logging::LogErrorFormat("Not supported key {0} for xspriter data parsing", row.Word());
        }
        const auto times = static_cast<float>(effect.times);
        // Calculated again after each item, because "middle", "times" and "end" can come in any
        // order. With a start of 0.5, a middle of 1, times 2 and an end of 0.25, the duration goes
        // from 0.5 to 2.5 and then to 2.75.
        LastAtLeast(effect, effect.start.duration + effect.middle.duration * times + effect.end.duration);
    }
}

const RowKeywords<E>& Keywords() {
    static const RowKeywords<E> keywords = {
        {"spriter", ReadSpriter},
        {"xspriter", ReadExtendedSpriter},
        {"avec", &E::animationVectorIndex},
        {"psys", &E::particleSystemIndex},
        {"svec", &E::soundVectorValue},
        {"sfx_delay", &E::sfxDelay},
        {"fake_z", &E::fakeZ},
        {"base_scale", &E::baseScale},
        {"z", &E::z},
        {"fade_in", &E::fadeInDuration},
        {"fade_out", &E::fadeOutDuration},
        {"tag", &E::tag},
        {"glow", &E::glow},
        {"replace", &E::replace},
        {"noscale", &E::noScale},
        {"flop", &E::flop},
        {"on_dead", &E::onDead},
        {"origin_relative", &E::isRelativeToOrigin},
        {"perpetual", &E::perpetual},
    };
    return keywords;
}

}  // namespace

EffectData::EffectData(RowParams row, const EffectTemplateCollection* templates) {
    RowReader words(row, 0);
    name = words.Text();
    while (words.HasMore()) {
        if (Keywords().Read(*this, words)) continue;
        Logging::LogErrorFormat("Not suported EffectData parsing key {0}", words.Word());
    }
    // Has to wait until the whole row is read, because "avec" can stand anywhere in it. The length
    // comes from the template's prototype, so no effect is created for it.
    const auto* animator = templates ? templates->GetAnimatorEffect(animationVectorIndex) : nullptr;
    if (animator) LastAtLeast(*this, animator->Prototype().GetEffectDuration());
}

}  // namespace Qarn
