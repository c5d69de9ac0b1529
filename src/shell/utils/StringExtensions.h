#pragma once

#include <string>
#include <string_view>

namespace Qarn {

class StringExtensions {
public:
    // 32 digits, from 0 to F.
    static std::string ToMD5(std::string_view text);

    // Without the characters that need two units of UTF-16: emoji, mostly.
    static std::string RemoveUTF16(std::string_view text);
};

}  // namespace Qarn
