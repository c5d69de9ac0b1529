/*
 * Chooses a command by its first word and hands the other words to the function that does the
 * work. A wrong number of words counts as an unknown command and prints the usage. The exit code
 * is 0 on success, 1 if an exception was caught and 2 for wrong usage.
 */
#include <fmt/format.h>

#include <exception>
#include <string_view>
#include <vector>

#include "art/Lineup.h"
#include "art/Look.h"
#include "art/Sheet.h"
#include "art/figures/FigureProject.h"
#include "art/figures/Strip.h"

int main(int count, char** arguments) {
    // Views into the arguments, which last as long as the program.
    const std::vector<std::string_view> words(arguments + 1, arguments + count);
    try {
        if (words.size() == 3 && words[0] == "sheet") {
            Art::BuildSheet(words[1], words[2]);
        } else if (words.size() == 3 && words[0] == "picture") {
            Art::BuildPicture(words[1], words[2]);
        } else if (words.size() == 3 && words[0] == "figures") {
            Art::BuildFigures(words[1], words[2]);
        } else if (words.size() >= 3 && words[0] == "look") {
            // The output comes before the inputs here and in strip, because the list at the end
            // can have any length.
            Art::DrawOverview({words.begin() + 2, words.end()}, words[1]);
        } else if (words.size() >= 3 && words[0] == "strip") {
            // With just three words the list of animations is empty, which selects all of them.
            Art::DrawStrip(words[2], {words.begin() + 3, words.end()}, words[1]);
        } else if (words.size() == 3 && words[0] == "lineup") {
            Art::DrawLineup(words[1], words[2]);
        } else {
            fmt::print(stderr,
                       "art sheet FOLDER OUTPUT       builds a sheet\n"
                       "art picture DRAWING OUTPUT    builds a single picture\n"
                       "art figures FOLDER OUTPUT     builds figures and their sheet\n"
                       "art look PICTURE DRAWING...   draws an overview of drawings\n"
                       "art strip PICTURE FOLDER [ANIMATION...]   draws the frames of animations\n"
                       "art lineup ART PICTURE        draws the whole battlefield\n");
            return 2;
        }
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        return 1;
    }
}
