#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/base/Vectors.h"
#include "spells/effects/IEffect.h"

namespace Qarn {

class FightController;
class TowerModel;
class UnitModel;

// Plays the effects of a battle by their names: at a place, or on a unit or tower, with which they move. An unknown or
// empty name plays nothing. With a duration of 0 an effect lasts as long as its definition says.
class EffectPlayer final {
public:
    explicit EffectPlayer(FightController& fight) : fight_(fight) {}

    void PlayEffect(std::string_view name, const Engine::Vec2& levelPosition, bool flip = false, float duration = 0);
    // Plays it at the middle of the unit, or at its feet if the definition says so.
    IEffect* PlayEffect(UnitModel& unit, std::string_view name, float duration = 0);
    // The offset is mirrored with the effect.
    IEffect* PlayEffect(UnitModel& unit, std::string_view name, const Engine::Vec2& offset, bool flip,
                        float duration = 0);
    void PlayEffect(TowerModel& tower, std::string_view name, float duration = 0);
    void PlayEffect(Engine::SceneObject& parent, std::string_view name, const Engine::Vec2& position, bool flip = false,
                    float duration = 0);

    // Ends the effects on a unit or tower. `parent` is the EffectsRoot of its view.
    static void RemoveAttachedEffects(const Engine::SceneObject& parent);
    static void CompleteSpecificAttachedEffect(IEffect& effect) { Engine::Destroy(effect.Object()); }

    void ResetBattle();

private:
    // These return null if the definition shows nothing.
    IEffect* PlayOnUnit(const EffectData& data, UnitModel& unit, const Engine::Vec2& offset, bool flip, float duration);
    IEffect* Create(const EffectData& data, Engine::SceneObject& parent, const Engine::Vec2& position, bool flip,
                    float duration);
    IEffect* CreateInLevel(const EffectData& data, const Engine::Vec2& feet, const Engine::Vec2& offset, bool flip,
                           float duration);
    IEffect* Attach(const EffectData& data, Engine::SceneObject& parent, const Engine::Vec2& position, bool flip,
                    float duration, std::int32_t startSortingOrder);
    void DarkenAtNight(IEffect& effect) const;
    void PlaySound(const EffectData& data) const;

    FightController& fight_;
    std::vector<Engine::Ref<IEffect>> currentEffects_;
};

}  // namespace Qarn
