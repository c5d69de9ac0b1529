/*
 * Starts, resumes and stops trees of coroutines that share one RoutineRun. Awaiting a routine
 * hands control to it directly, and End hands it back to the caller. Start and, later, a woken
 * waiter enter through RoutineRun::Resume, which deletes the run once its outermost coroutine is
 * done or the run was stopped.
 */
#include "engine/async/Routine.h"

#include "engine/Time.h"
#include "engine/async/FrameWaiters.h"
#include "engine/base/Errors.h"

namespace Engine {

std::coroutine_handle<> RoutineCoroutine::End() const noexcept {
    // An error isn't reported here if there is a caller to resume, because await_resume rethrows
    // it there.
    if (caller && !run->IsStopped()) return caller;
    if (error) ReportError(error);
    return std::noop_coroutine();
}

std::coroutine_handle<> Routine::Awaiter::await_suspend(std::coroutine_handle<RoutineCoroutine> caller) {
    // A routine that stopped itself stays suspended here, and Resume then destroys it.
    if (caller.promise().run->IsStopped()) return std::noop_coroutine();
    auto& part = routine_.coroutine_.promise();
    part.run = caller.promise().run;
    part.caller = caller;
    return routine_.coroutine_;
}

Ref<RoutineRun> RoutineRun::Start(Routine routine, ListNode* ownersRoutines, bool followsRealTime) {
    auto* run = new RoutineRun(std::move(routine), followsRealTime);
    // Taken before Resume, which may delete the run.
    Ref<RoutineRun> started(run);
    if (ownersRoutines) {
        run->InsertBefore(*ownersRoutines);
    } else {
        // Makes Resume delete the run as soon as the first part suspends.
        run->stopped_ = true;
    }
    auto coroutine = run->routine_.coroutine_;
    coroutine.promise().run = run;
    run->Resume(coroutine);
    return started;
}

void RoutineRun::StopAll(ListNode& ownersRoutines) {
    while (!ownersRoutines.IsUnlinked()) static_cast<RoutineRun*>(ownersRoutines.Next())->Stop();
}

void RoutineRun::Stop() {
    stopped_ = true;
    Unlink();
    ExpireRefs();  // first, because destructors of the frame's variables may try to stop it again
    // A running frame can't be destroyed under itself, so Resume calls Stop again after it
    // suspends.
    if (!running_) delete this;
}

void RoutineRun::Resume(std::coroutine_handle<> part) {
    running_ = true;
    part.resume();
    running_ = false;
    // The part may be a nested routine, so the outermost one decides.
    if (stopped_ || routine_.coroutine_.done()) Stop();
}

void FrameAwaiter::StartWaiting() {
    frame_ = Time::Frame();
    if (until_ == Until::Time && FollowsRealTime()) until_ = Until::RealTime;
    endTime_ = seconds_ + (until_ == Until::RealTime ? Time::RealNow() : Time::Now());
    // In frames without game time, what starts now begins with the next step.
    if (until_ == Until::Time && Time::Delta() == 0) endTime_ += Time::Step();
    FrameWaiters& waiters = FrameWaiters::Instance();
    (until_ == Until::EndOfFrame ? waiters.endOfFrame : waiters.afterUpdates).Add(*this);
}

bool FrameAwaiter::IsReady() const {
    switch (until_) {
        case Until::EndOfFrame:
            return true;
        case Until::NextFrame:
            return Time::Frame() > frame_;
        case Until::Time:
            return Time::DeltaSince(frame_) > 0 && Time::Now() >= endTime_ - Time::Tolerance;
        case Until::RealTime:
            return Time::Frame() > frame_ && Time::RealNow() >= endTime_ - Time::Tolerance;
    }
    return true;
}

}  // namespace Engine
