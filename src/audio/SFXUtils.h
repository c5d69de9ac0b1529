#pragma once

#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"

namespace Qarn {

// Sound effects that the game's code plays. Those of units, towers and projectiles are named in their data files.
ENGINE_ENUM(SFX, std::int32_t, BUZZ, GEMS, STAR, STEP, NODE, THUNDER1, THUNDER2, DISCARD, WIND, STARLOCK, CARD_SELECT,
            CARD_USE, UNIT_SELECT, UNIT_MOVE, DRAGON_FLAP1, DRAGON_FLAP2, DRAGON_FIRE, HERO_DIE, HERO_RESPAWN,
            CALL_WAVE, LIFE_LOST, NOTIFICATION_MAP, NOTIFICATION_BATTLE, CLOSE_WINDOW, BUTTON1, BUTTON2, BUTTON3,
            UPGRADE_COMPLETE, MERGE_CARDS, EGG_THROW, TELEPORT_HIT, SLOWDOWN_HIT, NEW_HIGHSCORE, PAY_WITH_GEMS,
            NOTIFICATION_TOP, NEW_CARD_COMMON, NEW_CARD_UNCOMMON, NEW_CARD_RARE, NEW_CARD_UNIQUE, LIGHTNING1, PIXIE,
            EXPLOSION1, EXPLOSION2, EXPLOSION3, DEATHRAY, DEATHRAY2, BUILD, COINS)

// The file names of sound effects.
class SFXUtils {
public:
    static constexpr std::string_view DEATH_SFX_NAME = "enemy_die";
    static constexpr std::string_view SFX_PREFIX = "snd/";

    // Returns an empty name if the effect has no file.
    static std::string_view GetSfxFileName(SFX effect);
    // Returns the pitch for a star of the battle result. The three stars form a chord.
    static float GetStarPitchFrequency(int index);
    static SFX GetRandomExplosionSfx();

    static std::string RemoveSndPrefix(std::string_view name);
    // Returns "blast" for "snd/fire/blast.ogg".
    static std::string RemovePrefixAndExtension(std::string_view name);
};

}  // namespace Qarn
