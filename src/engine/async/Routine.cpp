#include "engine/async/Routine.h"

#include "engine/Time.h"
#include "engine/base/Errors.h"

namespace Engine {

Ref<RoutineRun> RoutineRun::Start(Routine routine, RingLink& ownersRing) {
    auto* run = new RoutineRun(std::move(routine));
    Ref<RoutineRun> started(run);
    run->EnterBefore(ownersRing);
    auto coroutine = run->routine_.coroutine_;
    coroutine.promise().run = run;
    run->Resume(coroutine);
    return started;
}

void RoutineRun::StopAll(RingLink& ownersRing) {
    while (!ownersRing.IsAlone()) static_cast<RoutineRun*>(ownersRing.Next())->Stop();
}

void RoutineRun::Stop() {
    Leave();
    EndWatch();
    stopped_ = true;
    if (!running_) delete this;
}

void RoutineRun::Resume(std::coroutine_handle<> part) {
    running_ = true;
    part.resume();
    running_ = false;
    if (auto whole = routine_.coroutine_; whole.done()) {
        if (auto error = whole.promise().error) ReportError(error);
        delete this;
    } else if (stopped_) {
        delete this;
    }
}

namespace {

WaiterList& AfterUpdates() {
    static WaiterList list;
    return list;
}

WaiterList& AtEndOfFrame() {
    static WaiterList list;
    return list;
}

}  // namespace

void FrameAwaiter::Enter() {
    frame_ = Time::Frame();
    // While no time passes, what begins does so with the next step.
    if (until_ == Until::Time) due_ += Time::Now() + (Time::Delta() == 0 ? Time::Step() : 0);
    if (until_ == Until::RealTime) due_ += Time::RealNow();
    (until_ == Until::EndOfFrame ? AtEndOfFrame() : AfterUpdates()).Add(*this);
}

bool FrameAwaiter::IsDue() const {
    switch (until_) {
        case Until::EndOfFrame:
            return true;
        case Until::NextFrame:
            return Time::Frame() > frame_;
        case Until::Time:
            return Time::DeltaSince(frame_) > 0 && Time::Now() >= due_;
        case Until::RealTime:
            return Time::Frame() > frame_ && Time::RealNow() >= due_;
    }
    return true;
}

void FrameAwaiter::WakeAfterUpdates() { AfterUpdates().WakeDue(); }
void FrameAwaiter::WakeAtEndOfFrame() { AtEndOfFrame().WakeDue(); }

}  // namespace Engine
