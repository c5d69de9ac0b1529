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

// A line that the player types into. A tap begins; the enter key or a finger elsewhere ends.
class TextInput final : public Control, public TextReceiver {
public:
    Event<const std::string&> Changed;  // with each key
    // With the text, and whether the player has given up, with the back key for example. The text is the old one then.
    Event<const std::string&, bool> EditEnded;

    const std::string& Text() const { return text_; }
    void SetText(std::string text);
    // In UTF-16 units, of which an emoji has two; 0 for none.
    void SetLimit(int units) { limit_ = units; }

    // Lets the player type.
    void Focus();
    bool IsFocused() const { return focused_; }
    void EndEdit(bool cancelled = false);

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
    SceneObject& LabelObject() const;
    // Places in the text and in what the label shows of it.
    int ToShown(std::size_t offset) const;
    std::size_t FromShown(int offset) const;

    std::string text_;
    int limit_ = 0;
    bool secret_ = false;      // shows a dot for each letter
    Ref<EditableText> label_;  // where it is shown
    Ref<SceneObject> hint_;    // shown in place of an empty text

    bool focused_ = false;
    std::size_t caret_ = 0;   // a place in the text, in bytes
    std::string textBefore_;  // when the edit began
    std::optional<Vec2> tapped_;
    Ref<Image> caretImage_;
    double lastStroke_ = 0;
};

}  // namespace Engine
