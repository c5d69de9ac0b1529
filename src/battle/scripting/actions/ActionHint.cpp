#include "battle/hub/FightController.h"
#include "battle/hud/hints/HintBarController.h"
#include "framework/Logging.h"
#include "levels/actions/BattleAction.h"
#include "levels/actions/BattleActionNames.h"
#include "levels/hints/HintManager.h"
#include "save/PlayerSaveData.h"
#include "shell/GameManager.h"

namespace Qarn {
namespace {

// Offers a hint, unless the player knows it.
class ActionHint final : public ActionKind<ActionHint> {
public:
    void Parse(RowReader& row) override {
        BattleAction::Parse(row);
        hintId_ = row.Text();
        showGameBarHint_ = row.Int() != 0;
    }

    void Execute(FightController& fight) override {
        const Hint* hint = GameManager::Instance()->HintManager()->GetHintById(hintId_);
        if (!hint) return Brimwick::Logging::LogErrorFormat("There is no hint {0}", hintId_);
        if (fight.Level().CutScene() && !showGameBarHint_) return;  // a black bar would lie over its icon
        PlayerSaveData* save = GameManager::PlayerSave();
        if (save && save->GetHintProgress().IsHintKnown(hintId_)) return;
        if (save) save->GetHintProgress().AddKnownHint(hintId_);
        if (!showGameBarHint_) fight.HintBarController()->ShowHint(*hint);
    }

private:
    std::string hintId_;
    bool showGameBarHint_ = false;  // if it is set, the player isn't shown the hint, but counts as knowing it
};

const BattleActionPart<ActionHint, Constants::BattleActionNames::HINT_BATTLE_ACTION_NAME> part;

}  // namespace
}  // namespace Qarn
