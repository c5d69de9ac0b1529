/*
 * Edits a line of UTF-8 text at a caret that is kept as a byte offset. Focus takes the keys and
 * listens for touches until EndEdit gives both up. In between, typed text and deletions go through
 * Replace, which applies the limit and raises Changed, and Show brings the label and the hint up
 * to date.
 */
#include "engine/ui/TextInput.h"

#include <utility>

#include "engine/base/Text.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"

namespace Engine {

ENGINE_COMPONENT(TextInput);

namespace {

// In UTF-8 the bytes after the first of a character have the form 10xxxxxx. The caret must not
// stand before one of them, or the text would be split within a character.
bool IsInsideCharacter(const std::string& text, std::size_t place) {
    return place < text.size() && (text[place] & 0xC0) == 0x80;
}

std::size_t Before(const std::string& text, std::size_t place) {
    if (place > 0) --place;
    while (IsInsideCharacter(text, place)) --place;
    return place;
}

std::size_t After(const std::string& text, std::size_t place) {
    if (place < text.size()) ++place;
    while (IsInsideCharacter(text, place)) ++place;
    return place;
}

std::string Dots(std::string_view text) {
    std::string dots;
    while (!text.empty()) {
        TakeCharacter(text);
        dots += "•";
    }
    return dots;
}

}  // namespace

void TextInput::SetText(std::string text) {
    text_ = std::move(text);
    // The old caret could lie beyond the end of the new text. Changed is not raised here, only by
    // edits of the player.
    caret_ = text_.size();
    Show();
}

void TextInput::Focus() {
    if (std::exchange(focused_, true)) return;
    // The other input must end before this one takes the keys, because its EndEdit gives them to
    // nobody.
    if (auto* other = dynamic_cast<TextInput*>(Keys::Receiver())) other->EndEdit();
    textBefore_ = text_;
    caret_ = text_.size();
    Keys::GiveTo(this);
    Touches::Pressed().Add(this, &TextInput::OnTouch);
    Show();
}

void TextInput::EndEdit(bool cancelled) {
    if (!std::exchange(focused_, false)) return;
    Touches::Pressed().Remove(this, &TextInput::OnTouch);
    Keys::GiveTo(nullptr);
    if (cancelled) text_ = textBefore_;
    Show();
    EditEnded(std::string(text_), cancelled);
}

void TextInput::OnTouch(Touch& touch) {
    if (!touch.Object() || !touch.Object()->IsChildOf(Object())) EndEdit();
}

void TextInput::OnText(std::string_view text) { Replace(caret_, caret_, text); }

void TextInput::OnKey(Key key) {
    switch (key) {
        case Key::Back:
            return EndEdit(true);
        case Key::Enter:
            return EndEdit();
        case Key::Backspace:
            return Replace(Before(text_, caret_), caret_, {});
        case Key::Delete:
            return Replace(caret_, After(text_, caret_), {});
        case Key::Left:
            caret_ = Before(text_, caret_);
            break;
        case Key::Right:
            caret_ = After(text_, caret_);
            break;
        case Key::Home:
            caret_ = 0;
            break;
        case Key::End:
            caret_ = text_.size();
            break;
    }
    Show();
}

void TextInput::Replace(std::size_t start, std::size_t end, std::string_view text) {
    std::string rest = text_.substr(0, start) + text_.substr(end);
    // With a limit of 10 and 8 units in the rest, "abc" is cut to "ab". The minimum keeps the
    // unsigned difference from wrapping around when the rest is already longer, as SetText does
    // not apply the limit.
    if (limit_ > 0) text = Utf16Prefix(text, limit_ - std::min<std::size_t>(limit_, Utf16Length(rest)));
    text_ = rest.insert(start, text);
    caret_ = start + text.size();
    Show();
    Changed(std::string(text_));
}

void TextInput::Show() {
    if (hint_) hint_->SetActive(text_.empty() && !focused_);
    if (!label_) return;
    std::string before = text_.substr(0, caret_), after = text_.substr(caret_);
    // Each part is replaced by itself, as a dot may have more bytes than its letter and caret_
    // would not fit the dotted text.
    if (secret_) before = Dots(before), after = Dots(after);
    label_->ShowPlain(focused_ ? before + '|' + after : before + after);
}

void TextInput::Fields(FieldReader& f) {
    Control::Fields(f);
    f("text", text_)("limit", limit_)("secret", secret_)("label", label_)("hint", hint_);
}

}  // namespace Engine
