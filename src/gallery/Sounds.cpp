#include "gallery/Sounds.h"

#include "audio/AudioManager.h"
#include "engine/templates/FieldReader.h"
#include "shell/GameManager.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(Music);

void Music::Play() { Qarn::GameManager::Instance()->AudioManager()->FadePlayMusic(tune_); }
void Music::Stop() { Qarn::GameManager::Instance()->AudioManager()->FadeStopMusic(); }

void Music::Fields(FieldReader& f) { f("tune", tune_).Operation("Play", &Music::Play).Operation("Stop", &Music::Stop); }

}  // namespace Gallery
