#pragma once

#include <exception>
#include <functional>
#include <limits>
#include <stdexcept>
#include <string>
#include <utility>

#include "engine/async/Promise.h"

namespace Engine {
class SceneObject;
}

namespace Qarn {

// Thrown if signing in takes longer than players wait.
struct SignInTimeout : std::runtime_error {
    SignInTimeout() : std::runtime_error("signing in has taken too long") {}
};

inline constexpr double TIMEOUT_IN_SECONDS = 30, NoTimeout = std::numeric_limits<double>::infinity();

// Covers the screen until the function returns true. After the time-out it rejects with a SignInTimeout, and the work
// that is under way changes nothing any more.
Engine::Promise<> CoverScreenUntil(std::function<bool()> isDone, double timeout);

// Reports no error of the promise, because its result has come too late.
template <class T>
Engine::Promise<> IgnoreErrorOf(Engine::Promise<T> work) {
    co_await work.WhenSettled();
    work.TakeError();
}

// Does this until the promise has settled, and returns its result. What can't be taken back has no time-out: its
// requests end by themselves.
template <class T>
Engine::Promise<T> WaitForSignIn(Engine::Promise<T> work, double timeout = TIMEOUT_IN_SECONDS) {
    try {
        co_await CoverScreenUntil([work] { return work.IsSettled(); }, timeout);
    } catch (const SignInTimeout&) {
        IgnoreErrorOf(work);
        throw;
    }
    co_return co_await std::move(work);
}

// Returns the key of a text that tells the player what has failed.
std::string TextOfSignInError(const std::exception_ptr& error);
// Shows the text in a `Status` of the template "ui/account/Problem", and an empty one hides it.
void ShowSignInProblem(Engine::SceneObject& status, const std::string& textKey);
void OpenSignInErrorPopup(const std::exception_ptr& error);

}  // namespace Qarn
