/*
 * Hands the tune from the component's fields to the game's shared audio manager, with Play and
 * Stop offered as named operations.
 */
#include "gallery/Sounds.h"

#include "audio/AudioManager.h"
#include "engine/templates/FieldReader.h"
#include "shell/Game.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Music);

void Music::Play() { Qarn::Audio().FadePlayMusic(tune_); }
void Music::Stop() { Qarn::Audio().FadeStopMusic(); }

void Music::Fields(FieldReader& f) { f("tune", tune_).Operation("Play", &Music::Play).Operation("Stop", &Music::Stop); }

}  // namespace Gallery
