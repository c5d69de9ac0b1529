#include <fmt/format.h>

#include <exception>
#include <filesystem>

#include "cards/CardRanks.h"
#include "engine/files/AtomicFile.h"

// card_ranks TABLE FOLDER: writes the rank files into the folder, and removes those of cards that are gone.
int main(int count, char** arguments) {
    try {
        if (count != 3) throw std::invalid_argument("usage: card_ranks TABLE FOLDER");
        const std::filesystem::path table = arguments[1], folder = arguments[2];
        const auto text = Engine::ReadFile(table);
        if (!text) throw std::runtime_error("there is no such file");
        std::filesystem::remove_all(folder);
        for (const auto& [name, rows] : Cards::BuildRankFiles(*text)) Engine::WriteFileAtomically(folder / name, rows);
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}: {}\n", count > 1 ? arguments[1] : "card_ranks", error.what());
        return 1;
    }
}
