/*
 * Translates sound effects and the sound paths of data files into the names by which AudioManager
 * finds its sounds. Effects go through a fixed table, while paths lose their prefix, folders and
 * extension. It also supplies the pitches of the result stars and a random explosion.
 */
#include "audio/SFXUtils.h"

#include <algorithm>
#include <iterator>

#include "engine/base/Chance.h"
#include "engine/base/Names.h"
#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"

namespace Qarn {

namespace {

// Each name has to equal the part of a sound file's name before its first dot, since
// AudioManager::InitSounds stores the sounds under that.
const Engine::OrderedMap<SFX, std::string_view> sfxFilenameDict = {
    {SFX::BUZZ, "error"},
    {SFX::GEMS, "PickupFalling"},
    {SFX::STAR, "WeaponBonus"},
    {SFX::STEP, "NinjaFootstep"},
    {SFX::NODE, "PickupJewel"},
    {SFX::THUNDER1, "Thunder1"},
    {SFX::THUNDER2, "Thunder2"},
    {SFX::DISCARD, "AirWhipShort"},
    {SFX::WIND, "Wind"},
    {SFX::STARLOCK, "BoxAMinor"},
    {SFX::CARD_SELECT, "card-select"},
    {SFX::CARD_USE, "card-use"},
    {SFX::UNIT_SELECT, "unit-select"},
    {SFX::UNIT_MOVE, "unit-move"},
    {SFX::DRAGON_FLAP1, "dragon-wing-flap1"},
    {SFX::DRAGON_FLAP2, "dragon-wing-flap2"},
    {SFX::DRAGON_FIRE, "dragon-fire"},
    {SFX::HERO_DIE, "hero_die"},
    {SFX::HERO_RESPAWN, "hero_resurrect"},
    {SFX::CALL_WAVE, "call_early"},
    {SFX::LIFE_LOST, "life_lost"},
    {SFX::NOTIFICATION_MAP, "notification_general"},
    {SFX::NOTIFICATION_BATTLE, "notification_new_enemy_or_hint"},
    {SFX::CLOSE_WINDOW, "button_close_window"},
    {SFX::BUTTON1, "button_normal1"},
    {SFX::BUTTON2, "button_normal2"},
    {SFX::BUTTON3, "button_normal3"},
    {SFX::UPGRADE_COMPLETE, "upgrade_complete"},
    {SFX::MERGE_CARDS, "merge_cards"},
    {SFX::EGG_THROW, "egg_throw"},
    {SFX::TELEPORT_HIT, "teleport_hit"},
    {SFX::SLOWDOWN_HIT, "slowdown_hit"},
    {SFX::NEW_HIGHSCORE, "new-highscore"},
    {SFX::PAY_WITH_GEMS, "pay-with-gems"},
    {SFX::NOTIFICATION_TOP, "quest-completed"},
    {SFX::NEW_CARD_COMMON, "new-card-common"},
    {SFX::NEW_CARD_UNCOMMON, "new-card-uncommon"},
    {SFX::NEW_CARD_RARE, "new-card-rare"},
    {SFX::NEW_CARD_UNIQUE, "new-card-unique"},
    {SFX::LIGHTNING1, "lightning-bolt"},
    {SFX::PIXIE, "pixi-appear"},
    {SFX::EXPLOSION1, "explosion1"},
    {SFX::EXPLOSION2, "explosion2"},
    {SFX::EXPLOSION3, "explosion3"},
    {SFX::DEATHRAY, "deathray"},
    {SFX::DEATHRAY2, "deathray2"},
    {SFX::BUILD, "build"},
    {SFX::COINS, "coins"},
};

constexpr SFX explosionSfxList[] = {SFX::EXPLOSION1, SFX::EXPLOSION2, SFX::EXPLOSION3};
// Frequency ratios of a major chord: the root, the major third (2^(4/12), about 1.26) and the
// fifth (2^(7/12), about 1.498).
constexpr float starPitchFrequency[] = {1, 1.26f, 1.498f};

}  // namespace

std::string_view SFXUtils::GetSfxFileName(SFX effect) {
    const std::string_view* name = sfxFilenameDict.Find(effect);
    // AudioManager::Play ignores an empty name without logging it.
    return name ? *name : std::string_view();
}

float SFXUtils::GetStarPitchFrequency(int index) {
    // An index outside the table uses the nearest end: -1 gives 1 and 5 gives 1.498.
    return starPitchFrequency[std::clamp<int>(index, 0, std::size(starPitchFrequency) - 1)];
}

SFX SFXUtils::GetRandomExplosionSfx() {
    // The upper bound of Range is exclusive, so the index is 0, 1 or 2.
    return explosionSfxList[Engine::Chance::Range(0, static_cast<int>(std::size(explosionSfxList)))];
}

std::string SFXUtils::RemoveSndPrefix(std::string_view name) { return Engine::Replace(name, SFX_PREFIX, ""); }

std::string SFXUtils::RemovePrefixAndExtension(std::string_view name) {
    // For "snd/fire/blast.ogg" the prefix goes first, leaving "fire/blast.ogg", of which FileStem
    // keeps "blast".
    return std::string(Engine::FileStem(RemoveSndPrefix(name)));
}

}  // namespace Qarn
