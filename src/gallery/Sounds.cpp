#include "gallery/Sounds.h"

#include "engine/sound/Audio.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Control.h"

namespace Gallery {

using namespace Engine;

ENGINE_COMPONENT(ButtonSounds);
ENGINE_COMPONENT(Music);

void ButtonSounds::OnCreate() {
    Control::PlaySound = [](const TapSound& sound) { Audio::Play("sounds/" + sound.name); };
}

void ButtonSounds::OnDestroy() { Control::PlaySound = nullptr; }

void Music::Play() { Audio::PlayMusic("music/" + tune_, 1); }
void Music::Stop() { Audio::StopMusic(1); }

void Music::Fields(FieldReader& f) { f("tune", tune_).Operation("Play", &Music::Play).Operation("Stop", &Music::Stop); }

}  // namespace Gallery
