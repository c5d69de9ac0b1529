/*
 * Checks that the project's Markdown documents don't point to things that are gone: link targets,
 * headings and source files named in backquotes. The documents are read as plain text and searched
 * with regular expressions. Paths such as "README.md" and "src" are relative, so the test has to
 * run in the project's root folder.
 */
#include <gtest/gtest.h>

#include <cctype>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <regex>
#include <string>
#include <vector>

namespace Qarn {
namespace {

namespace fs = std::filesystem;

std::string Read(const fs::path& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator(file), {}};
}

// The matches hold iterators into the text, so the caller must keep the string alive and unchanged
// while using them. With multiline, ^ and $ match at each line.
std::vector<std::smatch> FindAll(const std::string& text, const char* pattern) {
    const std::regex regex(pattern, std::regex::multiline);
    return std::vector<std::smatch>(std::sregex_iterator(text.begin(), text.end(), regex), std::sregex_iterator());
}

// Whether the document has a heading to which "#a-popup" leads.
bool HasHeading(const std::string& document, const std::string& anchor) {
    for (const std::smatch& heading : FindAll(document, "^#+ (.*)$")) {
        std::string found;
        // Builds the anchor as links write it: "How to play?" becomes "how-to-play". Other
        // punctuation is dropped.
        for (const char letter : heading.str(1)) {
            if (std::isalnum(static_cast<unsigned char>(letter)) || letter == '-') {
                found += static_cast<char>(std::tolower(static_cast<unsigned char>(letter)));
            } else if (letter == ' ') {
                found += '-';
            }
        }
        if (found == anchor) return true;
    }
    return false;
}

TEST(Documents, LeadToFilesAndHeadingsThatExist) {
    std::vector<fs::path> documents{"README.md"};
    for (const char* folder : {"art", "content", "src", "tools"}) {
        for (const auto& entry : fs::recursive_directory_iterator(folder)) {
            if (entry.path().extension() == ".md") documents.push_back(entry.path());
        }
    }
    for (const fs::path& path : documents) {
        const std::string document = Read(path);
        for (const std::smatch& link : FindAll(document, R"(\]\(([^)#]*)#?([^)]*)\))")) {
            // Group 1 is the file and group 2 the heading. A link such as "#a-popup" has no file
            // and means the document itself; others start from the document's folder.
            const fs::path target = link.length(1) ? path.parent_path() / link.str(1) : path;
            EXPECT_TRUE(fs::exists(target)) << path << " leads to " << target;
            if (link.length(2)) EXPECT_TRUE(HasHeading(Read(target), link.str(2))) << path << ": " << link.str();
        }
        for (const std::smatch& source : FindAll(document, R"(`([\w/]+/\w+\.(cpp|h))`)")) {
            // Documents may leave out "src": "ui/PopupManager.h" is also found as
            // "src/ui/PopupManager.h".
            const bool exists = fs::exists(source.str(1)) || fs::exists("src" / fs::path(source.str(1)));
            EXPECT_TRUE(exists) << path << " names " << source.str(1);
        }
    }
}

}  // namespace
}  // namespace Qarn
