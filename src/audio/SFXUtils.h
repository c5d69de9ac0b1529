#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"

namespace Qarn {

// The sounds that the game itself names; units, towers and projectiles name theirs in their files.
ENGINE_ENUM(SFX, std::int32_t, BUZZ, GEMS, STAR, STEP, NODE, THUNDER1, THUNDER2, DISCARD, WIND, STARLOCK, CARD_SELECT,
            CARD_USE, UNIT_SELECT, UNIT_MOVE, DRAGON_FLAP1, DRAGON_FLAP2, DRAGON_FIRE, HERO_DIE, HERO_RESPAWN,
            CALL_WAVE, LIFE_LOST, NOTIFICATION_MAP, NOTIFICATION_BATTLE, CLOSE_WINDOW, BUTTON1, BUTTON2, BUTTON3,
            UPGRADE_COMPLETE, MERGE_CARDS, EGG_THROW, TELEPORT_HIT, SLOWDOWN_HIT, NEW_HIGHSCORE, PAY_WITH_GEMS,
            NOTIFICATION_TOP, NEW_CARD_COMMON, NEW_CARD_UNCOMMON, NEW_CARD_RARE, NEW_CARD_UNIQUE, LIGHTNING1, PIXIE,
            EXPLOSION1, EXPLOSION2, EXPLOSION3, DEATHRAY, DEATHRAY2)

class SFXUtils {
public:
    static constexpr std::string_view DEATH_SFX_NAME = "enemy_die";
    static constexpr std::string_view SFX_PREFIX = "snd/";

    // Empty for an effect that has none.
    static std::string_view GetSfxFileName(SFX effect);
    // Each star of a result sounds higher than the one before: a chord of three.
    static float GetStarPitchFrequency(int index);
    static SFX GetRandomExplosionSfx();

    static std::string RemoveSndPrefix(std::string_view name);
    // "blast" for "snd/fire/blast.ogg".
    static std::string RemovePrefixAndExtension(std::string_view name);
};

}  // namespace Qarn
