#pragma once

#include <string>
#include <string_view>

namespace Qarn {

// Conversions of texts.
class StringExtensions {
public:
    // Returns the MD5 hash as 32 hexadecimal digits with capital letters.
    static std::string ToMD5(std::string_view text);

    // Removes the characters that need two UTF-16 units, which are mostly emoji.
    static std::string RemoveUTF16(std::string_view text);

    // Whether there is more than spaces, of any script, and marks that only change or join other characters.
    static bool IsVisible(std::string_view text);
};

}  // namespace Qarn
