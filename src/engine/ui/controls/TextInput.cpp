/*
 * Edits one line of UTF-8 text with a caret. Focus makes this input the receiver of keys and text,
 * typing and deleting go through Replace, and EndEdit gives the keys back and reports the result.
 * The caret is a byte offset into text_ at the start of a character or at the end. A secret text
 * is shown as dots, so offsets are converted whenever the label is asked about positions.
 */
#include "engine/ui/controls/TextInput.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "engine/Time.h"
#include "engine/base/Text.h"
#include "engine/input/Touches.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/ui/Image.h"
#include "engine/ui/layout/RectTransform.h"

namespace Engine {

ENGINE_COMPONENT(TextInput);

namespace {

constexpr std::string_view Dot = "•";
constexpr float CaretWidth = 4;

bool IsInsideCharacter(const std::string& text, std::size_t offset) {
    // In UTF-8 the bytes after the first one of a character have the form 10xxxxxx. At the end of
    // the text this is false, which stops the loops below.
    return offset < text.size() && (text[offset] & 0xC0) == 0x80;
}

std::size_t PreviousCharacter(const std::string& text, std::size_t offset) {
    // For "aé", which has 3 bytes, offset 3 becomes 2, which is inside "é", and then 1. Offset 0
    // stays 0.
    if (offset > 0) --offset;
    while (IsInsideCharacter(text, offset)) --offset;
    return offset;
}

std::size_t NextCharacter(const std::string& text, std::size_t offset) {
    if (offset < text.size()) ++offset;
    while (IsInsideCharacter(text, offset)) ++offset;
    return offset;
}

}  // namespace

void TextInput::SetText(std::string text) {
    text_ = std::move(text);
    // The limit applies to typing and pasting, not to a text set here, and Changed isn't raised.
    caret_ = text_.size();
    Show();
}

void TextInput::Focus() {
    if (std::exchange(focused_, true)) return;
    // The other input has to finish before SetReceiver(this), because its EndEdit sets the
    // receiver to null.
    if (auto* other = dynamic_cast<TextInput*>(Keys::Receiver())) other->EndEdit();
    caret_ = text_.size();
    Keys::SetReceiver(this);
    Touches::Pressed().Add(this, &TextInput::OnTouch);
    Show();
}

void TextInput::EndEdit(bool cancelled) {
    if (!std::exchange(focused_, false)) return;
    Touches::Pressed().Remove(this, &TextInput::OnTouch);
    Keys::SetReceiver(nullptr);
    if (caretImage_) Destroy(caretImage_->Object());
    if (label_) ScrollTo(0);
    Show();
    // Comes last, when the input is no longer focused, and passes a copy, so a handler can set a
    // new text without changing the string it was given.
    EditEnded(std::string(text_), cancelled);
}

void TextInput::OnTouch(Touch& touch) {
    if (!touch.Object() || !touch.Object()->IsChildOf(Object())) EndEdit();
}

void TextInput::OnRelease(Touch& touch) {
    // Kept only during the release, for OnTap. A call of Tap from code has no position and so
    // doesn't place the caret by one.
    tapped_ = touch.InWorld(touch.Position());
    Control::OnRelease(touch);
    tapped_.reset();
}

void TextInput::OnTap() {
    Focus();
    // Comes after Focus, which puts the caret at the end.
    if (tapped_ && label_) caret_ = FromLabelOffset(label_->OffsetAt(LabelObject().ToLocal(Vec3(*tapped_, 0))));
}

void TextInput::Paste() {
    Focus();
    OnText(Window::CopiedText());
}

// A copied text may have line breaks, often at its end.
void TextInput::OnText(std::string_view text) {
    std::string line(text);
    // The parameter is unsigned because bytes of non-ASCII characters could be negative as plain
    // char and would be erased.
    std::erase_if(line, [](unsigned char character) { return character < ' '; });
    if (!line.empty()) Replace(caret_, caret_, line);
}

void TextInput::OnKey(Key key) {
    switch (key) {
        case Key::Back:
            return EndEdit(true);
        case Key::Enter:
            return EndEdit();
        case Key::Backspace:
            return Replace(PreviousCharacter(text_, caret_), caret_, {});
        case Key::Delete:
            return Replace(caret_, NextCharacter(text_, caret_), {});
        case Key::Left:
            caret_ = PreviousCharacter(text_, caret_);
            break;
        case Key::Right:
            caret_ = NextCharacter(text_, caret_);
            break;
        case Key::Home:
            caret_ = 0;
            break;
        case Key::End:
            caret_ = text_.size();
            break;
        default:
            return;  // space and digits also come as text
    }
    lastInputTime_ = Time::RealNow();
}

void TextInput::Replace(std::size_t start, std::size_t end, std::string_view text) {
    std::string rest = text_.substr(0, start) + text_.substr(end);
    // The limit counts UTF-16 units, and 0 means none. With a limit of 10 and 8 units remaining,
    // "abcd" is cut to "ab". The min keeps the unsigned subtraction from wrapping if the rest is
    // already too long.
    if (limit_ > 0) text = Utf16Prefix(text, limit_ - std::min<std::size_t>(limit_, Utf16Length(rest)));
    text_ = rest.insert(start, text);
    caret_ = start + text.size();
    lastInputTime_ = Time::RealNow();
    Show();
    Changed(std::string(text_));
}

void TextInput::Show() {
    if (hint_) hint_->SetActive(text_.empty() && !focused_);
    if (tools_) tools_->SetActive(focused_);
    if (!label_) return;
    std::string shown = text_;
    if (secret_) {
        shown.clear();
        for (std::size_t offset = 0; offset < text_.size(); offset = NextCharacter(text_, offset)) shown += Dot;
    }
    label_->SetText(std::move(shown));
}

int TextInput::ToLabelOffset(std::size_t offset) const {
    if (!secret_) return static_cast<int>(offset);
    int shown = 0;
    // A dot has 3 bytes, so in a secret "aé" the caret at byte 3, after two characters, is at byte
    // 6 of the label.
    for (std::size_t at = 0; at < offset; at = NextCharacter(text_, at)) shown += static_cast<int>(Dot.size());
    return shown;
}

std::size_t TextInput::FromLabelOffset(int offset) const {
    if (!secret_) return offset;
    std::size_t at = 0;
    // Stops at the end of the text even for a larger offset, because NextCharacter doesn't go
    // beyond it.
    for (int shown = 0; shown < offset; shown += static_cast<int>(Dot.size())) at = NextCharacter(text_, at);
    return at;
}

// EditableText has no object of its own, so the label also has to be a Component. Otherwise the
// cast throws std::bad_cast.
SceneObject& TextInput::LabelObject() const { return dynamic_cast<Component&>(*label_).Object(); }

// A text that is longer than the field moves along, so that this place in it stays visible.
void TextInput::ScrollTo(float x) {
    RectTransform& line = LabelObject().GetRectTransform();
    const Rect visible = line.Rect();
    // If -100 to 100 is visible, a caret at 130 moves the line by -30, and one at 50 puts it back
    // to 0.
    line.SetAnchoredPosition({std::clamp(x, visible.min.x, visible.max.x) - x, line.AnchoredPosition().y});
}

// Shows the caret, which blinks while the player doesn't type.
void TextInput::OnUpdate(float) {
    if (!focused_ || !label_) return;
    if (!caretImage_) {
        caretImage_ = &SceneObject::Create("Caret", &LabelObject()).Add<Image>();
        caretImage_->SetTakesTouches(false);
        if (auto* letters = LabelObject().Get<Graphic>()) caretImage_->SetColor(letters->GetColor());
        caretImage_->Object().GetRectTransform().SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    }
    const Rect caret = label_->CaretAt(ToLabelOffset(caret_));
    ScrollTo(caret.Center().x);
    caretImage_->Object().GetRectTransform().SetSize({CaretWidth, caret.Size().y});
    caretImage_->Object().SetLocalPosition(Vec3(caret.Center(), 0));
    // Visible in the first half of each second since the last input, so typing or moving the caret
    // shows it at once.
    caretImage_->SetEnabled(std::fmod(Time::RealNow() - lastInputTime_, 1) < 0.5);
}

void TextInput::Fields(FieldReader& f) {
    Control::Fields(f);
    f("text", text_)("limit", limit_)("secret", secret_)("label", label_)("hint", hint_)("tools", tools_);
    f.Operation("Paste", &TextInput::Paste);
}

}  // namespace Engine
