#pragma once

#include <string>

#include "engine/base/Rect.h"

namespace Engine {

// Interface for components that show the text of a TextInput, such as labels.
class EditableText {
public:
    virtual void SetText(std::string text) = 0;  // without markup
    // The caret as a rectangle of width 0, for a byte offset in the text; and the offset nearest to a point. Both are
    // in local space.
    virtual Rect CaretAt(int offset) = 0;
    virtual int OffsetAt(const Vec2& point) = 0;

protected:
    virtual ~EditableText() = default;
};

}  // namespace Engine
