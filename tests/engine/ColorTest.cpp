/*
 * Checks how colours are written as hexadecimal text and read back.
 */
#include "engine/base/Color.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(Color, IsReadAndWrittenAsText) {
    EXPECT_EQ(ToText(Color{1, 0, 0, 0.5f}), "#FF000080");  // 127.5
    // Channels are clamped to 0 to 1, and halves go to the even byte: 0.5 to 00, 1.5 to 02.
    EXPECT_EQ(ToText(Color{2, -1, 0.5f / 255, 1.5f / 255}), "#FF000002");
    EXPECT_EQ(ParseColor("#ff000080"), (Color{1, 0, 0, 128 / 255.0f}));
    EXPECT_EQ(ParseColor("#0000FF"), (Color{0, 0, 1, 1}));
    for (const char* wrong : {"", "#", "FF0000", "#FF00", "#GG0000", "#-10000"}) {
        EXPECT_FALSE(ParseColor(wrong)) << wrong;
    }
}

}  // namespace
}  // namespace Engine
