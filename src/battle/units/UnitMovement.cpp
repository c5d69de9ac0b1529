/*
 * Moves a unit by a chain of tweens: one curve or straight line runs at a time, and its completion
 * starts the next step, such as the next path segment or idling. Movement and timed actions share
 * viewTween_, so starting one ends the other, and a frozen unit starts neither. On a path,
 * nextNodeIndex_ names the node the unit is heading for, and the node before it stands for the
 * current segment. A unit without an opponent goes through NoOpponent back to its path or, if it
 * has none, to its defend position.
 */
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include <algorithm>
#include <cstdlib>
#include <limits>
#include <utility>

#include "battle/hub/FightController.h"
#include "battle/scripting/BattleActionsController.h"
#include "battle/units/UnitModel.h"
#include "battle/units/views/UnitView.h"
#include "combat/BattleNumbers.h"
#include "levels/scene/SpriteNode.h"
#include "shell/utils/Geometrics.h"
#include "shell/utils/MathUtils.h"
#include "shell/utils/TweenUtils.h"

// How a unit walks along its path or to a point, teleports, turns, and plays the animations of its actions.
namespace Qarn {

using Engine::Ease;
using Engine::Sequence;
using Engine::Tween;
using Engine::Vec2;

namespace {

constexpr float TELEPORT_RELOAD_DELAY = 0.5f;
constexpr float WALK_TO_DEFEND_POSITION_THRESHOLD = 25;  // square of a distance

// Returns how far from a node of its path a unit walks. On the screen, vertical distances look shorter.
Vec2 SidewaysOffset(const PathNode& node, float diverg) { return {node.uv.y * diverg, -0.75f * node.uv.x * diverg}; }

// The same where units have to stay close to the middle of a narrow path.
Vec2 LimitedOffset(const PathNode& node, float diverg) {
    const Vec2 offset = SidewaysOffset(node, diverg);
    // Only an offset longer than the limit is normalized, so a zero offset, which has no
    // direction, is returned as it is.
    const bool isFar = glm::dot(offset, offset) > Constants::GRAPH_TIGHT_DISTANCE_SQ;
    return node.tight && isFar ? Constants::GRAPH_TIGHT_DISTANCE * glm::normalize(offset) : offset;
}

}  // namespace

// --- View tween and animations

void UnitModel::RunViewTween(Tween tween) {
    // The new tween is dropped while the unit is frozen, so its completion callback can't set off
    // the next step. Whoever thaws the unit has to start it again.
    if (frozen_) return tween.Kill();
    viewTween_.Kill();
    viewTween_ = tween.SetTarget(*this).SetTimeScale(1 + speedModifier_);
}

void UnitModel::RunActionWithDelay(float delay, Action action) { RunViewTween(Tween::Call(delay, this, action)); }

void UnitModel::SetSpeedModifier(float modifier) {
    // The limit keeps the time scale from going below 0: a modifier of -1.5 counts as -1 and halts
    // the tween, -0.4 lets it run at 0.6. The running tween and the figure change at once, so
    // steps and movement stay together.
    speedModifier_ = std::max(modifier, -1.0f);
    viewTween_.SetTimeScale(1 + speedModifier_);
    if (view_) view_->SetCharacterSpeed(1 + speedModifier_);
}

// Also drops a pending timed action, since that runs in the same tween.
void UnitModel::StopMovement() {
    viewTween_.Kill();
    SetLevelPosition(MathUtils::RoundfVector(levelPosition_));
}

void UnitModel::StopAnimations() {
    if (view_) view_->Animatable().Pause();
}

const UnitAction* UnitModel::GetAction(UnitActionType type) const { return type_->GetAction(type, fight_.Random()); }

// Without a view the length is 0, so actions that wait for the end of an animation follow without
// delay.
float UnitModel::AnimationLength(const UnitAction& action) const {
    return view_ ? view_->Animatable().GetAnimationDuration(action.animationName) : 0;
}

void UnitModel::PlayAnimation(const UnitAction& action, bool loops) {
    if (!view_ || frozen_) return;
    view_->Animatable().UnPause();
    view_->PlayCharacterAnimation(action.animationName, 1 + speedModifier_, loops);
    PlaySound(action, 0);
}

void UnitModel::AnimateForever(UnitActionType type) {
    const UnitAction* action = GetAction(type);
    if (!action || !view_ || frozen_) return;
    Animatable& figure = view_->Animatable();
    // An animation that already loops just goes on. Otherwise the walk would start from its first
    // frame at every node of the path.
    const bool isCurrent =
        figure.IsCurrentAnimationLooping() && figure.GetCurrentAnimationName() == action->animationName;
    isCurrent ? figure.UnPause() : PlayAnimation(*action, true);
}

void UnitModel::ForceAnimateOnce(const UnitAction& action) {
    PlayAnimation(action, false);
    PlayShadowAnimation(action);
    // The script may send the unit away, which mustn't happen in the middle of its decision.
    if (action.battleActionTag > 0 && !frozen_) {
        fight_.BattleActionsController().RunActionsWithTagLater(action.battleActionTag);
    }
}

void UnitModel::ForceAnimateOnce(const UnitAction& action, Action then) {
    ForceAnimateOnce(action);
    Engine::Sequence sequence;
    AddActionEffects(sequence, action, nullptr);
    // The callback waits in the same sequence as the action's effects. A tween that replaces it
    // drops both, and a change of speed stretches both.
    sequence.InsertCallback(AnimationLength(action), {this, then});
    RunViewTween(sequence);
}

void UnitModel::ForceAnimateOnceUnitAction(const UnitAction* first, const UnitAction* forever) {
    if (!view_ || frozen_) return;
    // Without a usable first animation, the looping one starts right away instead of being queued.
    if (!first || !view_->Animatable().HasAnimation(first->animationName)) {
        if (forever) PlayAnimation(*forever, true);
        return;
    }
    ForceAnimateOnce(*first);
    if (!forever) return;
    view_->Animatable().QueueAnimation(forever->animationName, true);
    PlaySound(*forever, AnimationLength(*first));
}

void UnitModel::PlaySound(const UnitAction& action, float delay) const {
    if (action.soundVectorValue < 0) return;
    const auto play = [type = type_, sound = action.soundVectorValue] { type->soundVector.Play(sound); };
    // sfxDelay is a share of the animation's length: a delay of 1, a length of 2 and an sfxDelay
    // of 0.25 play the sound after 1.5. The callback holds the type and not the unit, and the
    // tween belongs to the fight, so neither depends on the unit.
    Tween::Call(delay + AnimationLength(action) * action.sfxDelay, play).SetTarget(fight_);
}

void UnitModel::PlayShadowAnimation(const UnitAction& action) {
    shadowTween_.Kill();
    // A negative begin means that there is no such fade. Begins and durations are shares of the
    // animation's length, so at a length of 2 a begin of 0.25 waits for 0.5.
    const bool fadesOut = action.shadowFadeoutBegin >= 0, fadesIn = action.shadowFadeinBegin >= 0;
    if (!fadesOut && !fadesIn) return;

    const float length = AnimationLength(action);
    Sequence sequence;
    const auto fade = [&](float from, float to, float begin, float duration) {
        sequence.AppendPause(length * begin);
        sequence.Append(
            Tween::To([from] { return from; }, [this](float alpha) { SetShadowAlpha(alpha); }, to, length * duration));
    };
    if (fadesOut) fade(1, 0, action.shadowFadeoutBegin, action.shadowFadeoutDuration);
    if (fadesIn) fade(0, 1, action.shadowFadeinBegin, action.shadowFadeinDuration);
    shadowTween_ = sequence.SetTarget(*this);
}

// --- Facing

void UnitModel::FlipX(bool flip) {
    if (type_->noflip) return;
    flipped_ = flip;
    // flipped_ keeps the side the unit faces, while flop inverts how its figure is drawn: with
    // flip and flop both set, nothing is mirrored. Face compares with flipped_, so the two must
    // not be mixed up.
    const bool isMirrored = flip != type_->flop;
    if (shadowNode_ && type_->flipShadow) shadowNode_->SetFlip(isMirrored, false);
    if (!view_) return;
    view_->SetCharacterFlipX(isMirrored);
    const std::string& map = isMirrored ? type_->cmapFlipOn : type_->cmapFlipOff;
    if (!map.empty()) view_->Animatable().ApplyCharacterMap(map);
}

void UnitModel::Face(const Vec2& point) {
    const bool isRight = point.x > levelPosition_.x;
    if (isRight != flipped_) FlipX(isRight);
}

void UnitModel::FaceOpponent() {
    if (opponent_) Face(opponent_->levelPosition_);
}

// --- The path

bool UnitModel::Safe() const {
    if (type_->ethereal) return true;
    if (!path_) return false;
    // The segment the unit is on begins at the node before the next one. Before the first node and
    // past the last there is none, and the unit doesn't count as safe.
    const std::int32_t segment = nextNodeIndex_ - 1;
    return segment >= 0 && segment < std::ssize(path_->PathNodes()) && path_->PathNodes()[segment].projectileSafe;
}

float UnitModel::Dist() const {
    // A loop has no end, so such units, like those without a path, compare as the farthest.
    if (!path_ || path_->Loops()) return std::numeric_limits<float>::max();
    if (nextNodeIndex_ >= std::ssize(path_->PathNodes())) return 0;
    const PathNode& next = path_->PathNodes()[nextNodeIndex_];
    // The straight way to the next node is added to that node's stored distance: 300 there and 40
    // to go give 340.
    return next.nodeDistance + glm::distance(levelPosition_, next.point);
}

BezierConfig UnitModel::GetBezierConfig(std::int32_t nodeIndex) const {
    if (!path_) return {levelPosition_, levelPosition_, levelPosition_, levelPosition_};
    const auto& nodes = path_->PathNodes();
    // A curve needs a node after its own, so the index stops at the last but one: with 5 nodes, 9
    // becomes 3. The path must have at least two nodes.
    const std::int32_t index = std::clamp(nodeIndex, 0, static_cast<std::int32_t>(nodes.size()) - 2);
    const PathNode &node = nodes[index], &next = nodes[index + 1];
    const Vec2 end = LimitedOffset(next, diverg_);
    const BezierConfig& middle = node.bezierConfig;
    return {node.point + SidewaysOffset(node, diverg_), middle.c1 + LimitedOffset(node, diverg_), middle.c2 + end,
            middle.b + end};
}

float UnitModel::WalkTime(float distance, float weight) const {
    constexpr float Forever = 1e6f;
    const float speed = type_->velocity * weight;
    // A unit with no speed gets a very long time instead of a division by zero, so it practically
    // stands still.
    return speed > 0 ? distance / speed : Forever;
}

void UnitModel::SetSpawnPosition(const Vec2& point) {
    Vec2 position = point;
    if (path_) {
        // This is the node itself and not the one after it, because GenerateMovementSequence takes
        // nextNodeIndex_ as the node to start from and then advances it.
        nextNodeIndex_ = path_->GetNearestIndex(point);
        const PathNode& node = path_->PathNodes()[nextNodeIndex_];
        const Vec2 way = point - node.point;
        // A unit placed more than 1 away from the node first has to walk to the path. One placed
        // at the node is moved sideways instead, so that units don't stand on one spot.
        resume_ = glm::dot(way, way) > 1;
        if (!resume_ && !node.tight) position += SidewaysOffset(node, diverg_);
    }
    SetLevelPosition(MathUtils::RoundfVector(position));
}

void UnitModel::PerformInitAnimation(bool playSpawnAnimation) {
    const UnitAction* spawn = playSpawnAnimation ? GetAction(UnitActionType::SPAWN) : nullptr;
    if (spawn && AnimationLength(*spawn) > 0) {
        // The reload lasts as long as the spawn animation, and NoOpponent then sends the unit on
        // its way.
        reload = AnimationLength(*spawn);
        ForceAnimateOnce(*spawn, &UnitModel::NoOpponent);
    } else if (!path_) {
        IdleState();
    } else if (resume_) {
        GenerateResumeMovementSequence();
    } else {
        GenerateMovementSequence();
    }
}

void UnitModel::GenerateMovementSequence() {
    const auto& nodes = path_->PathNodes();
    const auto count = static_cast<std::int32_t>(nodes.size());
    std::int32_t index = nextNodeIndex_++;
    // A unit that remains leaves the path one segment early: with 6 nodes it turns off at index 4.
    // The path is cleared only after WalkTo, because MoveTo still reads the segment's weight from
    // it.
    if (remain && index + 2 >= count) {
        WalkTo(defendPosition_, &UnitModel::IdleState);
        path_ = nullptr;
        return fight_.ProcessEndOfPath(*this);
    }
    if (index + 1 >= count) {
        if (!path_->Loops()) {
            IdleState();
            return fight_.ProcessEndOfPath(*this);
        }
        // From the last node the unit goes on with the curve that begins at the loop node: if that
        // is 2, it heads for node 3.
        index = path_->LoopNodeIndex();
        nextNodeIndex_ = index + 1;
    }

    const BezierConfig curve = GetBezierConfig(index);
    Face(curve.b);
    AnimateForever(UnitActionType::WALK);
    const auto move = [this](const Vec2& point) { SetLevelPosition(point); };
    const float duration = WalkTime(nodes[index].length, nodes[index].weight);
    // The curve starts where the unit really is and not at the computed start point, so it doesn't
    // jump if it stands a little off.
    RunViewTween(TweenUtils::DoLocalMoveBezierCubic2D(move, levelPosition_, curve.c1, curve.c2, curve.b, duration)
                     .SetEase(Ease::Linear)
                     .OnComplete({this, &UnitModel::GenerateMovementSequence}));
}

// Returns the segment of the path that is nearest to the unit. But where a road crosses itself, the unit goes on as it
// came, or it would leave out a loop, or walk it again.
std::int32_t UnitModel::FindSegment() const {
    constexpr float SQ_ROAD_WIDTH = 1600;
    const auto& nodes = path_->PathNodes();
    const std::int32_t nearest = path_->GetNearestIndex(levelPosition_), last = nextNodeIndex_ - 1;
    // A nearest segment next to the last one is normal progress and is taken. With 12 as nearest
    // and 4 as last, the unit stays on 4 if it is within 40 of it, as 1600 is the square of 40.
    if (std::abs(nearest - last) <= 1 || last < 0 || last + 1 >= std::ssize(nodes)) return nearest;
    const float sqDistance = Geometrics::LpSquareDistance(nodes[last].point, nodes[last + 1].point, levelPosition_);
    return sqDistance < SQ_ROAD_WIDTH ? last : nearest;
}

void UnitModel::GenerateResumeMovementSequence() {
    // Has to be set before MoveTo, which takes the weight of the segment before this node. On
    // arrival, GenerateMovementSequence starts from the same node.
    nextNodeIndex_ = FindSegment() + 1;
    const PathNode& next = path_->PathNodes()[nextNodeIndex_];
    const Vec2 target = next.point + LimitedOffset(next, diverg_);
    Face(target);
    ForceAnimateOnceUnitAction(GetAction(UnitActionType::STEP), GetAction(UnitActionType::WALK));
    MoveTo(target, &UnitModel::GenerateMovementSequence);
}

void UnitModel::TeleportAhead(float distance) {
    if (!path_ || Dead() || type_->IsImmune(ImmunityType::TELEPORT)) return;
    const auto& nodes = path_->PathNodes();
    const int step = distance < 0 ? -1 : 1;
    float rest = distance < 0 ? -distance * (1 - type_->resistTeleportBackDistance) : distance;
    Vec2 position = levelPosition_;
    // Goes from node to node until the distance is used up or the path ends. With 100 to go, a
    // node 60 away and the next one 80 further, the unit passes the first and stops halfway to the
    // second, as 40 of 80 are left. Backwards it begins with the node just passed.
    for (std::int32_t i = distance < 0 ? nextNodeIndex_ - 1 : nextNodeIndex_;
         i >= 0 && i < std::ssize(nodes) && rest > 0; i += step) {
        const float way = glm::distance(position, nodes[i].point);
        position = way > rest ? glm::mix(position, nodes[i].point, rest / way) : nodes[i].point;
        rest -= way;
        // In both directions this is the node ahead of the new position, as the walking code
        // expects.
        nextNodeIndex_ = distance < 0 ? i + 1 : i;
    }
    SetLevelPosition(position);
    if (!fight_.BattleEnded()) NoOpponent();
}

void UnitModel::TeleportBack(float distance) {
    constexpr float SLIDE_TIME = 0.45f;
    const Vec2 before = levelPosition_;
    TeleportAhead(-distance);
    const auto slideTo = [this](const Vec2& slide) {
        slide_ = slide;
        SetLevelPosition(levelPosition_);
    };
    slideTween_.Kill();
    // The position jumps at once while the slide makes up for it: from x 100 back to x 40, the
    // slide starts at 60 and shrinks to 0. A slide still running is added in, so a second push
    // goes on from where the first had got to.
    slideTo(slide_ + before - levelPosition_);
    slideTween_ = Tween::To([this] { return slide_; }, slideTo, Vec2(0), SLIDE_TIME).SetTarget(*this);
}

// --- Walking to a point

void UnitModel::MoveTo(const Vec2& point, Action then) {
    const Vec2 target = MathUtils::RoundfVector(point);
    const bool isOnPath = path_ && nextNodeIndex_ >= 1 && nextNodeIndex_ <= std::ssize(path_->PathNodes());
    const float weight = isOnPath ? path_->PathNodes()[nextNodeIndex_ - 1].weight : 1;
    // Comes before the walking time is worked out, because it rounds the position from which the
    // distance is measured.
    StopMovement();
    RunViewTween(Tween::To(*this, &UnitModel::LevelPosition, &UnitModel::SetLevelPosition, target,
                           WalkTime(glm::distance(levelPosition_, target), weight))
                     .SetEase(Ease::Linear)
                     .OnComplete({this, then}));
}

void UnitModel::WalkTo(const Vec2& point, Action then) {
    Face(point);
    AnimateForever(UnitActionType::WALK);
    MoveTo(point, then);
}

void UnitModel::IdleState() {
    // Ends what Relocate began: busy_ stays set until the unit arrives or finds no way.
    busy_ = false;
    Disengage();
    AnimateForever(UnitActionType::READY);
}

void UnitModel::StandStill() {
    if (Dead() || frozen_) return;
    StopMovement();
    IdleState();
}

void UnitModel::NoOpponent() {
    if (Dead() || frozen_) return;
    Disengage();
    path_ ? GenerateResumeMovementSequence() : WalkToDefendPos();
}

void UnitModel::WalkToDefendPos() {
    const Vec2 way = defendPosition_ - levelPosition_;
    // Within 5 of the position the unit counts as being there, so small differences don't make it
    // walk again.
    if (glm::dot(way, way) < WALK_TO_DEFEND_POSITION_THRESHOLD) {
        StopMovement();
        IdleState();
    } else {
        Relocate(defendPosition_, false, true);
    }
}

void UnitModel::SetPathAndDefendPos(const Pathway* path, const Vec2& defendPosition) {
    path_ = path;
    nextNodeIndex_ = path ? path->GetNearestIndex(levelPosition_) + 1 : 0;
    defendPosition_ = defendPosition;
    // A unit in a fight stays in it and turns to the new path or position when NoOpponent is next
    // called.
    if (!opponent_) NoOpponent();
}

bool UnitModel::Relocate(const Vec2& point, bool busy, bool permanent) {
    if (Dead() || type_->immobile) return false;
    const CollisionMapLevelData& map = fight_.Level().CollisionMap();
    Vec2 start = levelPosition_, end = point;
    map.MakeValid(end);
    if (frozen_) {
        if (permanent) defendPosition_ = end;  // goes there when it has thawed
        return true;
    }

    if (opponent_) Disengage();
    StopMovement();
    busy_ = busy;
    walkPosition_ = end;
    walkPathIndex_ = 0;
    const bool canWalk = map.MakeValid(start) && map.GenerateWalkPath(start, end, walkPath_);
    // Drops points that don't lead to the goal, so that WalkMeasure falls back to the straight
    // distance. A far goal can then still be reached by teleport, while a near one without a way
    // is refused.
    if (!canWalk) walkPath_.clear();
    const bool teleports = WalkMeasure() > type_->sqRelocateTeleportThreshold;
    if (!teleports && !canWalk) {
        IdleState();
        return false;
    }
    // Set only now, so that a refused order leaves the old defend position in place.
    if (permanent) defendPosition_ = end;
    teleports ? TeleportOut() : LongWalk();
    return true;
}

// The square of the distance, or for a way around obstacles the sum of the fourth powers of its parts. The thresholds
// of unit types are made for this.
float UnitModel::WalkMeasure() const {
    if (walkPath_.size() < 2) return Geometrics::AsqDist(levelPosition_, walkPosition_);
    float sum = 0;
    for (std::size_t i = 0; i < walkPath_.size(); ++i) {
        const Vec2& next = i + 1 < walkPath_.size() ? walkPath_[i + 1] : walkPosition_;
        const float sqLength = Geometrics::AsqDist(walkPath_[i], next);
        // Legs whose squared lengths are 100 and 400 give 10000 + 160000 = 170000. The last leg,
        // from the final point to the goal, is included.
        sum += sqLength * sqLength;
    }
    return sum;
}

void UnitModel::LongWalk() {
    if (walkPathIndex_ < walkPath_.size()) {
        // The index moves on before the leg starts, so the call on arrival takes the next point.
        // Two points make three legs, the last one to the goal.
        WalkTo(walkPath_[walkPathIndex_++], &UnitModel::LongWalk);
    } else {
        WalkTo(walkPosition_, &UnitModel::IdleState);
    }
}

void UnitModel::TeleportOut() {
    const UnitAction* action = GetAction(UnitActionType::TELEPORT_OUT);
    if (!action) return TeleportIn();
    // The reload outlasts the animation: 0.8 of animation gives 1.3.
    reload = AnimationLength(*action) + TELEPORT_RELOAD_DELAY;
    ForceAnimateOnce(*action, &UnitModel::TeleportIn);
}

void UnitModel::TeleportIn() {
    const UnitAction* attack = GetAction(UnitActionType::TELEPORT_ATTACK);
    if (attack && trackedUnit && !trackedUnit->Dead()) {
        // trackedUnit is cleared as it is handed over, so one order leads to a single teleport
        // attack. The unit then appears beside the opponent and not at walkPosition_.
        Engage(*std::exchange(trackedUnit, nullptr), false, true);
        SetLevelPosition(PositionBeside(*opponent_));
        InviteOpponent();
        return AttackAction(attack, type_->flareMelee);
    }
    SetLevelPosition(walkPosition_);
    const UnitAction* action = GetAction(UnitActionType::TELEPORT_IN);
    if (!action) return IdleState();
    reload = AnimationLength(*action);
    ForceAnimateOnce(*action, &UnitModel::IdleState);
}

}  // namespace Qarn
