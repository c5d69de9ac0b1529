#pragma once

#include <cstddef>
#include <string>

#include "engine/base/Event.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/ui/Control.h"

namespace Engine {

// Shows a text as it is, without reading it as markup: texts do.
class PlainText {
public:
    virtual void ShowPlain(std::string text) = 0;

protected:
    virtual ~PlainText() = default;
};

// A line that the player types into. A tap begins; the enter key or a finger elsewhere ends.
class TextInput final : public Control, public Typewriter {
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
    void OnDisable() override { EndEdit(true); }
    void OnText(std::string_view text) override;
    void OnKey(Key key) override;
    void Fields(FieldReader& f) override;

private:
    void OnTap() override { Focus(); }
    void OnTouch(Touch& touch);
    void Replace(std::size_t start, std::size_t end, std::string_view text);
    void Show();

    std::string text_;
    int limit_ = 0;
    bool secret_ = false;    // shows a dot for each letter
    Ref<PlainText> label_;   // where it is shown
    Ref<SceneObject> hint_;  // shown in place of an empty text

    bool focused_ = false;
    std::size_t caret_ = 0;   // a place in the text, in bytes
    std::string textBefore_;  // when the edit began
};

}  // namespace Engine
