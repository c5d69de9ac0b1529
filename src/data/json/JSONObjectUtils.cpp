/*
 * Converts dates, time spans, colours, vectors and simple lists between JSON and engine types, and
 * sorts object keys in natural order. The load functions differ in how they treat bad input: a
 * date throws, a colour logs an error and falls back, and a list puts a neutral item in its place.
 * The sort cuts both keys into runs of digits and other characters and compares them run by run.
 */
#include "data/json/JSONObjectUtils.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "framework/ColorUtilityNoEngine.h"
#include "framework/Logging.h"

namespace Qarn::JSONObjectUtils {

using Brimwick::Logging;

namespace {

bool IsDigit(char c) { return c >= '0' && c <= '9'; }

// Removes and returns the digits at the start of the text, or, if it doesn't start with one, everything up to the first
// digit.
std::string_view TakeChunk(std::string_view& text) {
    // The text must not be empty, as its first character decides the kind of run. Repeated calls
    // on "item10b" give "item", "10" and "b".
    const auto end = std::find_if(text.begin(), text.end(), [&](char c) { return IsDigit(c) != IsDigit(text[0]); });
    const std::string_view chunk = text.substr(0, end - text.begin());
    text.remove_prefix(chunk.size());
    return chunk;
}

int CompareChunks(std::string_view a, std::string_view b) {
    if (IsDigit(a[0]) && IsDigit(b[0])) {
        const int x = Engine::RequireNumber<std::int32_t>(a), y = Engine::RequireNumber<std::int32_t>(b);
        // Equal numbers give 0 even if they are written differently, such as "07" and "7".
        return x < y ? -1 : x > y;
    }
    return Engine::ToLower(a).compare(Engine::ToLower(b));
}

bool IsBeforeInNaturalOrder(std::string_view a, std::string_view b) {
    while (!a.empty() && !b.empty()) {
        // Both runs are removed even when they are equal, so the loop moves on. For "a2b" and
        // "a10", "a" ties and 2 < 10 decides, whereas a plain text comparison would put "a10"
        // first.
        const int order = CompareChunks(TakeChunk(a), TakeChunk(b));
        if (order != 0) return order < 0;
    }
    // The key that ends first comes first: "item" before "item2". Two equal keys give false, which
    // a strict ordering requires.
    return a.empty() && !b.empty();
}

}  // namespace

Engine::DateTime LoadDateTime(const Json& json) {
    if (const auto date = Engine::DateTime::Parse(json.AsText())) {
        // Converting an unset date without a time zone would shift it by the local offset, and it
        // might no longer count as unset.
        const bool isUnset = !date->IsSet() && date->Kind() == Engine::DateKind::None;
        return isUnset ? *date : date->ToUtc();  // an unset date is saved as it was loaded
    }
    throw JsonError('"' + json.AsText() + "\" is no date");
}

Json SaveDateTime(Engine::DateTime date) { return date.ToText(); }

Engine::TimeSpan LoadTimeSpan(const Json& json) {
    return json.Exists() ? Engine::TimeSpan::FromMilliseconds(json.AsFloat()) : Engine::TimeSpan();
}

Json SaveTimeSpan(Engine::TimeSpan span) { return span.TotalMilliseconds(); }

Engine::Color LoadColor(const Json& json) {
    if (!json.Exists()) return DEFAULT_COLOR;
    const auto color = Brimwick::ColorUtilityNoEngine::TryParseHtmlString(json.AsText());
    if (!color) {
        Logging::LogErrorFormat("Failed to parse {0} string to engine color, result color {1}", json.AsText(),
                                Engine::ToText(DEFAULT_COLOR));
    }
    return color.value_or(DEFAULT_COLOR);
}

Json SaveColor(const Engine::Color& color) { return Engine::ToText(color); }

Engine::Vec2 LoadVector2(const Json& json) {
    if (!json.Exists()) return Engine::Vec2(0);
    Engine::Vec2 vector;
    // ReadAt puts "x" or "y" into the error message, so a bad coordinate can be located.
    ReadAt(X_FIELD_KEY, [&] { vector.x = json[X_FIELD_KEY].AsFloat(); });
    ReadAt(Y_FIELD_KEY, [&] { vector.y = json[Y_FIELD_KEY].AsFloat(); });
    return vector;
}

Json SaveVector2(const Engine::Vec2& vector) { return Json::Object(X_FIELD_KEY, vector.x, Y_FIELD_KEY, vector.y); }

std::vector<std::string> LoadStringsFromArray(const Json& json) {
    // Replacing an item instead of skipping it keeps the positions: ["a", 5, "b"] becomes "a", "",
    // "b".
    return LoadFromArray<std::string>(
        json, [](const Json& item) { return item.GetKind() == Json::Kind::Text ? item.AsText() : std::string(); });
}

std::vector<std::int32_t> LoadIntegersFromArray(const Json& json) {
    return LoadFromArray<std::int32_t>(json, [](const Json& item) { return item.Integer().value_or(0); });
}

void SortKeys(Json& json) { json.SortKeys(IsBeforeInNaturalOrder); }

}  // namespace Qarn::JSONObjectUtils
