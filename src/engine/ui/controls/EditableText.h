#pragma once

#include <string>

#include "engine/base/Rect.h"

namespace Engine {

// What can show the text of a TextInput: labels.
class EditableText {
public:
    virtual void SetText(std::string text) = 0;  // as it is, never read as markup
    // For a place in the text, in bytes, the rectangle without width where new letters would be typed; and back. Points
    // are in the object's own space.
    virtual Rect CaretAt(int offset) = 0;
    virtual int OffsetAt(const Vec2& point) = 0;

protected:
    virtual ~EditableText() = default;
};

}  // namespace Engine
