#pragma once

#include <cstddef>
#include <optional>
#include <string>

#include "engine/base/Event.h"
#include "engine/input/Keys.h"
#include "engine/ui/controls/Control.h"
#include "engine/ui/controls/EditableText.h"

namespace Engine {

class Image;

// A text field. A tap starts the input; the enter key or a touch outside ends it. Its operation Paste inserts the text
// that the player has copied.
class TextInput final : public Control, public TextReceiver {
public:
    Event<const std::string&> Changed;  // after each key
    // Raised with the text, and whether the input ended without a confirmation, for example with the back key, which
    // hides the keyboard of a phone. The text stays, but the player doesn't want to send it yet.
    Event<const std::string&, bool> EditEnded;

    const std::string& Text() const { return text_; }
    void SetText(std::string text);

    // Starts the input.
    void Focus();
    bool IsFocused() const { return focused_; }
    void EndEdit(bool cancelled = false);
    void Paste();

    void OnEnable() override { Show(); }
    void OnUpdate(float dt) override;
    void OnDisable() override { EndEdit(true); }
    void OnRelease(Touch& touch) override;
    void OnText(std::string_view text) override;
    void OnKey(Key key) override;
    void Fields(FieldReader& f) override;

private:
    void OnTap() override;
    void OnTouch(Touch& touch);
    void Replace(std::size_t start, std::size_t end, std::string_view text);
    void Show();
    void ScrollTo(float x);
    SceneObject& LabelObject() const;
    // Convert byte offsets in the text to those in the label, which differ for secret texts.
    int ToLabelOffset(std::size_t offset) const;
    std::size_t FromLabelOffset(int offset) const;

    std::string text_;
    int limit_ = 0;            // maximum length in UTF-16 units, of which an emoji has two. 0 for none
    bool secret_ = false;      // shows a dot for each character
    Ref<EditableText> label_;  // shows the text
    Ref<SceneObject> hint_;    // shown if the text is empty
    Ref<SceneObject> tools_;   // shown during the input, such as a button that pastes

    bool focused_ = false;
    std::size_t caret_ = 0;       // byte offset in the text
    std::optional<Vec2> tapped_;  // position of the current tap, in world space
    Ref<Image> caretImage_;
    double lastInputTime_ = 0;
};

}  // namespace Engine
