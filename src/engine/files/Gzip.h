#pragma once

#include <cstddef>
#include <string>
#include <string_view>

namespace Engine {

// Compresses data to a gzip file.
std::string Gzip(std::string_view data);

// Unpacks a gzip file. Throws if it is damaged, or if the result would be longer than the limit.
std::string Gunzip(std::string_view file, std::size_t limit);

}  // namespace Engine
