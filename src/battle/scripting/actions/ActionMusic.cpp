/*
 * Fades to another piece of music, or fades the current one out. It works on the game's audio
 * alone and leaves the fight untouched.
 */
#include "audio/AudioManager.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "shell/Game.h"

namespace Qarn {
namespace {

// Changes the music, or ends it.
class ActionMusic final : public ActionKind<ActionMusic> {
public:
    // Stands in the row in place of a file name, so no piece can have this name.
    static constexpr std::string_view STOP_KEY = "stop";

    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        musicFileName_ = row.FileName();
    }

    void Execute(FightController&) override {
        AudioManager& audio = Audio();
        musicFileName_ == STOP_KEY ? audio.FadeStopMusic() : audio.FadePlayMusic(musicFileName_);
    }

private:
    std::string musicFileName_;
};

const BattleActionPart<ActionMusic, Constants::BattleActionNames::MUSIC_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
