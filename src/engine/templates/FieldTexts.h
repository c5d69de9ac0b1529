#pragma once

#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "engine/base/Color.h"
#include "engine/base/Enum.h"
#include "engine/base/Names.h"
#include "engine/base/Numbers.h"
#include "engine/base/Vectors.h"

// Conversions from texts in files to values. To allow fields of another type, write a ReadText for it beside the type.
// It throws an exception for a wrong text, whose message is shown after file, line and field:
//
//   void ReadText(std::string_view text, Sprite& sprite);
namespace Engine {

void ReadText(std::string_view text, bool& value);
void ReadText(std::string_view text, std::string& value);
void ReadText(std::string_view text, Vec2& value);  // "10 20"
void ReadText(std::string_view text, Vec3& value);  // "10 20 30"; "10 20" keeps z
void ReadText(std::string_view text, Color& value);

// "10 20 30"
std::vector<float> ParseNumbers(std::string_view text);

template <class T>
    requires std::is_arithmetic_v<T>
void ReadText(std::string_view text, T& value) {
    value = RequireNumber<T>(text);
}

template <NamedEnum E>
void ReadText(std::string_view text, E& value) {
    const auto member = Enum::Parse<E>(text);
    if (!member) {
        const auto names = Enum::Names<E>();
        throw std::invalid_argument(UnknownNameMessage("value", text, {names.begin(), names.end()}));
    }
    value = *member;
}

}  // namespace Engine
