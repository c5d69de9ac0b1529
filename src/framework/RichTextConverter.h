#pragma once

#include <string>
#include <vector>

namespace Brimwick::RichText {

// Regular expressions that match the start and end tags of one kind.
class IRichTextMatchPair {
public:
    virtual ~IRichTextMatchPair() = default;
    virtual std::string MatchStart() const = 0;
    virtual std::string MatchEnd() const = 0;
};

class ColorRichMatchPair : public IRichTextMatchPair {
public:
    std::string MatchStart() const override { return "<color=#([A-Fa-f0-9]+)>"; }
    std::string MatchEnd() const override { return "</color>"; }
};

// The start and end tag of a span, with their positions in the text without tags.
struct RichTextMatchTracker {
    std::string matchStart, matchEnd;
    int startPos = 0, endPos = 0;
};

// A rich text that can be cut after any number of visible characters, so that it can be shown letter by letter. Its
// spans must not be nested, and there must be something between them.
class RichTextConverter {
public:
    // If a start or end tag is missing, all tags count as visible text.
    RichTextConverter(std::string text, const IRichTextMatchPair& tags);

    const std::string& OriginalString() const { return original_; }
    const std::string& StringWORichText() const { return plain_; }
    const std::vector<RichTextMatchTracker>& TrackerList() const { return trackers_; }

    // Returns the first visible characters with their tags. Throws if the text has fewer.
    std::string GetShorterString(int visibleLength) const;

private:
    std::string original_, plain_;
    std::vector<RichTextMatchTracker> trackers_;
};

}  // namespace Brimwick::RichText
