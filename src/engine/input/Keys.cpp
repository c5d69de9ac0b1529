/*
 * Collects keys and texts between frames and hands them out in Update, in their order of arrival.
 * A receiver gets them all; without one, keys go to wentDown for one frame and texts are dropped.
 */
#include "engine/input/Keys.h"

#include <algorithm>
#include <utility>

#include "engine/base/Errors.h"
#include "engine/input/KeysState.h"

namespace Engine {

void Keys::Press(Key key) { State::Instance().strokes.push_back({key, {}}); }
void Keys::Type(std::string text) { State::Instance().strokes.push_back({{}, std::move(text)}); }

bool Keys::WentDown(Key key) {
    const auto& keys = State::Instance().wentDown;
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

void Keys::SetReceiver(TextReceiver* receiver) {
    State::Instance().receiver = receiver;
    State::Instance().receiverChanged(receiver != nullptr);
}

TextReceiver* Keys::Receiver() { return State::Instance().receiver.Get(); }
Event<bool>& Keys::ReceiverChanged() { return State::Instance().receiverChanged; }

void Keys::State::Update() {
    wentDown.clear();
    // Strokes that handlers add wait for the next update.
    for (const Stroke& stroke : std::exchange(strokes, {})) {
        // Asked anew for each stroke, since a handler may change the receiver.
        TextReceiver* receiver = Receiver();
        if (receiver) {
            CatchAndReport([&] { stroke.key ? receiver->OnKey(*stroke.key) : receiver->OnText(stroke.text); });
        } else if (stroke.key) {
            wentDown.push_back(*stroke.key);
        }
    }
}

}  // namespace Engine
