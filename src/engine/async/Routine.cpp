#include "engine/async/Routine.h"

#include "engine/Time.h"
#include "engine/async/FrameWaiters.h"
#include "engine/base/Errors.h"

namespace Engine {

std::coroutine_handle<> RoutineCoroutine::End() const noexcept {
    if (caller && !run->IsStopped()) return caller;
    if (error) ReportError(error);
    return std::noop_coroutine();
}

std::coroutine_handle<> Routine::Awaiter::await_suspend(std::coroutine_handle<RoutineCoroutine> caller) {
    if (caller.promise().run->IsStopped()) return std::noop_coroutine();
    auto& part = routine_.coroutine_.promise();
    part.run = caller.promise().run;
    part.caller = caller;
    return routine_.coroutine_;
}

Ref<RoutineRun> RoutineRun::Start(Routine routine, RingLink* ownersRing) {
    auto* run = new RoutineRun(std::move(routine));
    Ref<RoutineRun> started(run);
    if (ownersRing) {
        run->InsertBefore(*ownersRing);
    } else {
        run->stopped_ = true;
    }
    auto coroutine = run->routine_.coroutine_;
    coroutine.promise().run = run;
    run->Resume(coroutine);
    return started;
}

void RoutineRun::StopAll(RingLink& ownersRing) {
    while (!ownersRing.IsUnlinked()) static_cast<RoutineRun*>(ownersRing.Next())->Stop();
}

void RoutineRun::Stop() {
    stopped_ = true;
    Leave();
    ExpireRefs();  // because what its frame holds may stop it again as it goes
    if (!running_) delete this;
}

void RoutineRun::Resume(std::coroutine_handle<> part) {
    running_ = true;
    part.resume();
    running_ = false;
    if (stopped_ || routine_.coroutine_.done()) Stop();
}

void FrameAwaiter::Enter() {
    frame_ = Time::Frame();
    due_ = seconds_ + (until_ == Until::RealTime ? Time::RealNow() : Time::Now());
    // While no time passes, what begins does so with the next step.
    if (until_ == Until::Time && Time::Delta() == 0) due_ += Time::Step();
    FrameWaiters& waiters = FrameWaiters::Instance();
    (until_ == Until::EndOfFrame ? waiters.endOfFrame : waiters.afterUpdates).Add(*this);
}

bool FrameAwaiter::IsDue() const {
    switch (until_) {
        case Until::EndOfFrame:
            return true;
        case Until::NextFrame:
            return Time::Frame() > frame_;
        case Until::Time:
            return Time::DeltaSince(frame_) > 0 && Time::Now() >= due_ - Time::Tolerance;
        case Until::RealTime:
            return Time::Frame() > frame_ && Time::RealNow() >= due_ - Time::Tolerance;
    }
    return true;
}

}  // namespace Engine
