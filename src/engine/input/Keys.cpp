#include "engine/input/Keys.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

#include "engine/base/Errors.h"

namespace Engine {

struct Keys::State {
    struct Stroke {
        std::optional<Key> key;
        std::string text;
    };
    std::vector<Stroke> strokes;
    std::vector<Key> wentDown;
    Ref<TextReceiver> receiver;
    Event<bool> receiverChanged;
};

std::unique_ptr<Keys::State> Keys::state_;

void Keys::Start() { state_ = std::make_unique<State>(); }

void Keys::Press(Key key) { state_->strokes.push_back({key, {}}); }
void Keys::Type(std::string text) { state_->strokes.push_back({{}, std::move(text)}); }

bool Keys::WentDown(Key key) {
    const auto& keys = state_->wentDown;
    return std::find(keys.begin(), keys.end(), key) != keys.end();
}

void Keys::SetReceiver(TextReceiver* receiver) {
    state_->receiver = receiver;
    state_->receiverChanged(receiver != nullptr);
}

TextReceiver* Keys::Receiver() { return state_->receiver.Get(); }
Event<bool>& Keys::ReceiverChanged() { return state_->receiverChanged; }

void Keys::Update() {
    state_->wentDown.clear();
    for (const State::Stroke& stroke : std::exchange(state_->strokes, {})) {
        TextReceiver* receiver = Receiver();
        if (receiver) {
            Guarded([&] { stroke.key ? receiver->OnKey(*stroke.key) : receiver->OnText(stroke.text); });
        } else if (stroke.key) {
            state_->wentDown.push_back(*stroke.key);
        }
    }
}

}  // namespace Engine
