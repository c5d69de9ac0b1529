/*
 * Checks that Gunzip restores what Gzip packed, and throws for bad input or too much output.
 */
#include "engine/files/Gzip.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace Engine {
namespace {

TEST(Gzip, ReturnsWhatWasPacked) {
    const std::string text = std::string(100'000, 'a') + "b";
    const std::string file = Gzip(text);
    EXPECT_LT(file.size(), 1000u);
    EXPECT_EQ(Gunzip(file, text.size()), text);
    EXPECT_EQ(Gunzip(Gzip(""), 0), "");
}

TEST(Gzip, RefusesDamagedAndEndlessFiles) {
    const std::string file = Gzip(std::string(100'000, 'a'));
    // The limit is one byte below the unpacked size of 100,000.
    EXPECT_THROW(Gunzip(file, 99'999), std::runtime_error);
    // Cuts one byte off the trailer, after all packed data.
    EXPECT_THROW(Gunzip(file.substr(0, file.size() - 1), 1 << 20), std::runtime_error);
    EXPECT_THROW(Gunzip("no gzip file", 1 << 20), std::runtime_error);
    EXPECT_THROW(Gunzip("", 1 << 20), std::runtime_error);
}

}  // namespace
}  // namespace Engine
