#pragma once

#include <string>
#include <string_view>

namespace Engine {

// These return the digest as raw bytes.
std::string Md5(std::string_view data);
std::string Sha1(std::string_view data);

// "0a1f" for the bytes 10 and 31.
std::string ToHex(std::string_view bytes);

// Random letters and digits that nobody can guess, for passwords and keys.
std::string RandomToken(std::size_t length);

}  // namespace Engine
