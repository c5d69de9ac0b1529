#include "audio/SoundVector.h"

#include "audio/AudioManager.h"
#include "data/rowformat/ZothgridFileParser.h"
#include "shell/GameManager.h"

namespace Qarn {

void SoundVector::Insert(RowParams row) { soundDict_.Set(GetIntParam(row, PARAM_1_INDEX), SoundArray(row)); }

void SoundVector::Play(int id) const {
    const SoundArray* sounds = soundDict_.Find(id);
    const GameManager* game = GameManager::Instance();
    if (!sounds || !game) return;  // a battle can run without the rest of the game
    if (const auto name = sounds->GetRandomSoundFileName()) {
        game->AudioManager()->PlaySfxRandomFrequency(*name, sounds->PitchDelta());
    }
}

}  // namespace Qarn
