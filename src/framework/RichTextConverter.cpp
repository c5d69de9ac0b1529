/*
 * Splits a rich text into plain text and tags, so that it can be cut to a visible length with its
 * tags intact. The constructor strips the tags and records where they were in the plain text;
 * GetShorterString cuts that text and puts them back. Positions count UTF-16 units but strings are
 * edited in bytes, so ByteOffset converts between them.
 */
#include "framework/RichTextConverter.h"

#include <algorithm>
#include <regex>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/base/Text.h"
#include "engine/files/Log.h"

namespace Brimwick::RichText {

namespace {

int LengthOf(std::string_view text) { return static_cast<int>(Engine::Utf16Length(text)); }

// The offset of a character in bytes.
std::size_t ByteOffset(std::string_view text, int position) {
    if (position < 0 || position > LengthOf(text)) throw std::out_of_range("a rich text has no such character");
    return Engine::Utf16Prefix(text, position).size();
}

struct Tag {
    std::string text;
    int position;
};

std::vector<Tag> FindAll(const std::string& text, const std::string& pattern) {
    std::vector<Tag> tags;
    const std::regex regex(pattern);
    for (std::sregex_iterator match(text.begin(), text.end(), regex), end; match != end; ++match) {
        tags.push_back({match->str(), LengthOf(std::string_view(text).substr(0, match->position()))});
    }
    return tags;
}

}  // namespace

RichTextConverter::RichTextConverter(std::string text, const IRichTextMatchPair& tags)
    : original_(std::move(text)), plain_(original_) {
    const std::vector<Tag> starts = FindAll(original_, tags.MatchStart()), ends = FindAll(original_, tags.MatchEnd());
    // The text then keeps its tags, which count as visible characters.
    if (starts.size() != ends.size()) return;

    int removed = 0;
    for (std::size_t i = 0; i < starts.size(); ++i) {
        const int startLength = LengthOf(starts[i].text);
        // Converts positions to those in the plain text: in "a<b>cd</b>e" the tags are at 1 and 6,
        // which become 1 and 3.
        const int startPos = starts[i].position - removed, endPos = ends[i].position - removed - startLength;
        if (i > 0 && trackers_.back().endPos >= startPos) {
            Engine::Log::Error(
                "There has been an error processing this String. The End and Start Matches are interconnected.");
        }
        trackers_.push_back({starts[i].text, ends[i].text, startPos, endPos});
        // The start tag must go first, since endPos assumes that it is gone.
        plain_.erase(ByteOffset(plain_, startPos), starts[i].text.size());
        plain_.erase(ByteOffset(plain_, endPos), ends[i].text.size());
        removed += startLength + LengthOf(ends[i].text);
    }
}

std::string RichTextConverter::GetShorterString(int visibleLength) const {
    // Throws std::out_of_range if visibleLength is negative or longer than the plain text.
    std::string result = plain_.substr(0, ByteOffset(plain_, visibleLength));
    int inserted = 0;
    for (const RichTextMatchTracker& tracker : trackers_) {
        if (tracker.startPos > visibleLength) continue;
        const int startLength = LengthOf(tracker.matchStart);
        result.insert(ByteOffset(result, tracker.startPos + inserted), tracker.matchStart);
        // The cut is inside this pair, so its end tag moves to the end: the example above, cut to
        // 2, gives "a<b>c</b>".
        if (tracker.endPos > visibleLength) {
            result += tracker.matchEnd;
            continue;
        }
        result.insert(ByteOffset(result, tracker.endPos + inserted + startLength), tracker.matchEnd);
        inserted += startLength + LengthOf(tracker.matchEnd);
    }
    return result;
}

}  // namespace Brimwick::RichText
