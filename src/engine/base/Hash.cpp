/*
 * Computes digests, password hashes and random tokens with OpenSSL. The three digest functions
 * differ only in the algorithm they pass to Digest. Digests and password hashes are raw bytes that
 * may contain zeros, so ToHex is needed before they are shown as text. Failures of the library are
 * thrown as std::runtime_error.
 */
#include "engine/base/Hash.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <stdexcept>

namespace Engine {

static std::string Digest(std::string_view data, const EVP_MD* type) {
    // Has room for the longest digest; the resize below cuts it to the length that was written,
    // such as 16 bytes for MD5.
    std::string digest(EVP_MAX_MD_SIZE, '\0');
    unsigned length = 0;
    if (!EVP_Digest(data.data(), data.size(), reinterpret_cast<unsigned char*>(digest.data()), &length, type, nullptr))
        throw std::runtime_error("The system has no such hash function");
    digest.resize(length);
    return digest;
}

std::string Md5(std::string_view data) { return Digest(data, EVP_md5()); }
std::string Sha1(std::string_view data) { return Digest(data, EVP_sha1()); }
std::string Sha256(std::string_view data) { return Digest(data, EVP_sha256()); }

std::string HashPassword(std::string_view password, std::string_view salt) {
    std::string hash(32, '\0');
    // scrypt needs about 128 * Cost * BlockSize bytes, here 32 MiB, and fails if that exceeds
    // MostMemory. Another Cost, BlockSize or Parallelization gives other hashes for the same
    // passwords, so stored ones would no longer match.
    constexpr std::uint64_t Cost = 1 << 15, BlockSize = 8, Parallelization = 1, MostMemory = 64 << 20;
    if (EVP_PBE_scrypt(password.data(), password.size(), reinterpret_cast<const unsigned char*>(salt.data()),
                       salt.size(), Cost, BlockSize, Parallelization, MostMemory,
                       reinterpret_cast<unsigned char*>(hash.data()), hash.size()) != 1) {
        throw std::runtime_error("The password can't be hashed");
    }
    return hash;
}

std::string ToHex(std::string_view bytes) {
    std::string text;
    text.reserve(bytes.size() * 2);
    // The bytes must be unsigned: a negative char would give a negative index after the shift.
    for (const unsigned char byte : bytes) {
        text += "0123456789abcdef"[byte >> 4];
        text += "0123456789abcdef"[byte & 15];
    }
    return text;
}

std::string RandomToken(std::size_t length) {
    // 32 characters, so that each is equally likely. Those that look alike are left out.
    static constexpr std::string_view Characters = "abcdefghijkmnpqrstuvwxyz23456789";
    std::string token(length, '\0');
    if (RAND_bytes(reinterpret_cast<unsigned char*>(token.data()), static_cast<int>(length)) != 1)
        throw std::runtime_error("The system has no random numbers");
    for (char& character : token) character = Characters[static_cast<unsigned char>(character) % Characters.size()];
    return token;
}

}  // namespace Engine
