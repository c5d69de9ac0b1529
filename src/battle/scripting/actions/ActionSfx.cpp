/*
 * Reads a sound name, a flag, a pitch and a gain from a row and hands them to the audio manager
 * when the action runs. The flag chooses between the plain call and the one with a random
 * frequency. The fight is not used, so the sound gets no position from it.
 */
#include "audio/AudioManager.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "shell/Game.h"

namespace Qarn {
namespace {

// Plays a sound.
class ActionSFX final : public ActionKind<ActionSFX> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        effectName_ = row.FileName();
        isRandom_ = row.Int() != 0;
        pitch_ = row.Float();
        gain_ = row.Float();
    }

    void Execute(FightController&) override {
        AudioManager& audio = Audio();
        isRandom_ ? audio.PlaySfxRandomFrequency(effectName_, pitch_, gain_)
                  : audio.PlaySfx(effectName_, pitch_, gain_);
    }

private:
    std::string effectName_;
    bool isRandom_ = false;
    float pitch_ = 1, gain_ = 1;  // factors, or how far chance changes them if `isRandom_` is set
};

const BattleActionPart<ActionSFX, Constants::BattleActionNames::SFX_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
