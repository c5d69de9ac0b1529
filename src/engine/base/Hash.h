#pragma once

#include <string>
#include <string_view>

namespace Engine {

// These return the digest as raw bytes.
std::string Md5(std::string_view data);
std::string Sha1(std::string_view data);
std::string Sha256(std::string_view data);
// Takes about 0.1 s and 32 MB, so that nobody can try many passwords. Runs on a worker thread.
std::string HashPassword(std::string_view password, std::string_view salt);

// "0a1f" for the bytes 10 and 31.
std::string ToHex(std::string_view bytes);

// Random letters and digits that nobody can guess, for passwords and keys.
std::string RandomToken(std::size_t length);

}  // namespace Engine
