#include "shell/utils/StringExtensions.h"

#include <fmt/ranges.h>
#include <openssl/evp.h>

#include <span>
#include <stdexcept>

#include "engine/base/Text.h"

namespace Qarn {

std::string StringExtensions::ToMD5(std::string_view text) {
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned int length = 0;
    if (!EVP_Digest(text.data(), text.size(), digest, &length, EVP_md5(), nullptr)) {
        throw std::runtime_error("there is no MD5 here");
    }
    return fmt::format("{:02X}", fmt::join(std::span(digest, length), ""));
}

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
