#include "shell/utils/StringExtensions.h"

#include "engine/base/Hash.h"
#include "engine/base/Text.h"

namespace Qarn {

std::string StringExtensions::ToMD5(std::string_view text) { return Engine::ToUpper(Engine::ToHex(Engine::Md5(text))); }

std::string StringExtensions::RemoveUTF16(std::string_view text) {
    constexpr char32_t FirstWithSurrogatePair = 0x10000;
    std::string kept;
    while (!text.empty()) {
        const char32_t character = Engine::TakeCharacter(text);
        if (character < FirstWithSurrogatePair) Engine::AppendCharacter(kept, character);
    }
    return kept;
}

}  // namespace Qarn
