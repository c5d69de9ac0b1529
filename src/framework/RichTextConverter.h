#pragma once

#include <string>
#include <vector>

namespace Brimwick::RichText {

// Regular expressions for a kind of tag.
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

// The two tags of a span as they stood in the text, and where they stood, not counting any tags.
struct RichTextMatchTracker {
    std::string matchStart, matchEnd;
    int startPos = 0, endPos = 0;
};

// Takes tags out of a text and puts them back into its beginning, so that a text can be shown letter by letter. Spans
// must stand one after the other, with something between them.
class RichTextConverter {
public:
    // If some tag has no partner, all of them stay in the text.
    RichTextConverter(std::string text, const IRichTextMatchPair& tags);

    const std::string& OriginalString() const { return original_; }
    const std::string& StringWORichText() const { return plain_; }
    const std::vector<RichTextMatchTracker>& TrackerList() const { return trackers_; }

    // The first characters, not counting tags, with their tags. Throws if the text has fewer.
    std::string GetShorterString(int visibleLength) const;

private:
    std::string original_, plain_;
    std::vector<RichTextMatchTracker> trackers_;
};

}  // namespace Brimwick::RichText
