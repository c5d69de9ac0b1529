/*
 * Turns a folder of drawings into texture pages, a text list that tells where each drawing is, and
 * a dependency file for make. BuildSheet reads everything with one SvgReader on one thread, then
 * renders the drawings in parallel, packs them and writes the pages in parallel. Drawings, boxes
 * and rendered pictures share the same index throughout. BuildPicture takes the short way for a
 * single drawing, without packing or a list.
 */
#include "art/Sheet.h"

#include <fmt/format.h>

#include <algorithm>
#include <set>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "art/Cards.h"
#include "art/Drawing.h"
#include "art/Packer.h"
#include "art/Parallel.h"
#include "art/Settings.h"
#include "art/SvgReader.h"
#include "engine/base/Text.h"
#include "engine/draw/gpu/TextureFile.h"
#include "engine/files/AtomicFile.h"

namespace Art {

namespace fs = std::filesystem;
using Engine::Color32;
using Engine::Picture;

namespace {

constexpr int Padding = 2;  // pixels around each drawing, so that texture filtering never shows its neighbours

// Copies a picture to its box. The padding repeats the pixels at its edge.
void CopyWithPadding(const Picture& picture, const Box& box, Picture& page) {
    for (int y = 0; y < box.height; ++y) {
        for (int x = 0; x < box.width; ++x) {
            // For a picture 10 pixels wide, the box is 14 wide: x 0 and 1 repeat column 0, x 2 to
            // 11 copy columns 0 to 9, and x 12 and 13 repeat column 9.
            page.At(box.x + x, box.y + y) = picture.At(std::clamp(x - Padding, 0, picture.width - 1),
                                                       std::clamp(y - Padding, 0, picture.height - 1));
        }
    }
}

// Formats one row of the list. The box includes the padding, so the picture itself starts
// `Padding` pixels further in. The order of the fields has to match the heading that WriteSheet
// puts at the top of the list.
std::string Line(const Drawing& drawing, const Box& box, double pixelsPerUnit) {
    const auto& border = drawing.border;
    return fmt::format("{}  {} {} {} {}  {} {}  {} {}  {:.6g} {:.6g}  {:.6g}  {} {} {} {}\n", drawing.name,
                       box.x + Padding, box.y + Padding, drawing.picture.width, drawing.picture.height, drawing.width,
                       drawing.height, drawing.trimX, drawing.trimY, drawing.pivotX, drawing.pivotY, pixelsPerUnit,
                       border.left, border.bottom, border.right, border.top);
}

}  // namespace

std::vector<fs::path> DrawingsIn(const fs::path& folder) {
    std::vector<fs::path> files;
    for (fs::recursive_directory_iterator entry(folder), end; entry != end; ++entry) {
        // This has to happen before the iterator advances, since that is when it would enter the
        // folder.
        if (entry->path().filename() == "parts") entry.disable_recursion_pending();
        if (entry->path().extension() == ".svg") files.push_back(entry->path());
    }
    // The order of a directory iteration is unspecified. Sorting makes it the same each time.
    std::ranges::sort(files);
    return files;
}

namespace {

// Reads all drawings of a sheet, in the order of their names.
std::vector<NamedSvg> ReadAll(const fs::path& folder, SvgReader& reader) {
    std::vector<NamedSvg> drawings;
    for (const fs::path& file : DrawingsIn(folder)) {
        try {
            const std::string name = file.stem();
            for (const std::string& variant : reader.Variants(file)) {
                // The file "flag.svg" with the variants "red" and "blue" gives "flag_red" and
                // "flag_blue". Folders aren't part of the name, so files with the same name in two
                // subfolders collide, which is found below.
                drawings.push_back(
                    {variant.empty() ? name : name + "_" + variant, file, reader.Read(file, {.color = variant})});
            }
        } catch (const std::exception& error) {
            // Adds the path, since errors such as a wrong viewBox don't name the file.
            throw std::runtime_error(fmt::format("{}: {}", file.string(), error.what()));
        }
    }
    if (const fs::path cards = folder / "cards.xml"; fs::exists(cards)) {
        for (NamedSvg& card : ReadCards(cards, reader)) drawings.push_back(std::move(card));
    }
    // Puts equal names next to each other for the search below. It also decides the order in which
    // Pack gets the boxes, and so which drawings share a page.
    std::ranges::sort(drawings, {}, &NamedSvg::name);
    const auto twice = std::ranges::adjacent_find(drawings, {}, &NamedSvg::name);
    if (twice != drawings.end()) {
        throw std::runtime_error(fmt::format("{}: there are two drawings '{}'", folder.string(), twice->name));
    }
    return drawings;
}

std::vector<Drawing> DrawAll(const std::vector<NamedSvg>& drawings, double pixelsPerUnit) {
    std::vector<Drawing> drawn(drawings.size());
    ForEachInParallel(drawings.size(), [&](std::size_t i) {
        try {
            // Each call writes only its own element of a vector that already has its final size,
            // so the threads need no lock.
            drawn[i] = Draw(drawings[i].name, drawings[i].svg, pixelsPerUnit);
        } catch (const std::exception& error) {
            throw std::runtime_error(fmt::format("{}: {}", drawings[i].file.string(), error.what()));
        }
    });
    return drawn;
}

}  // namespace

void WriteSheet(const std::vector<Drawing>& drawings, double pixelsPerUnit, const fs::path& output, int maxPageSize) {
    std::vector<Box> boxes;
    for (const Drawing& drawing : drawings) {
        boxes.push_back({drawing.picture.width + 2 * Padding, drawing.picture.height + 2 * Padding});
    }
    // Sets the position and the page number in each box, which the threads below only read.
    const std::vector<Page> pages = Pack(boxes, maxPageSize);

    std::vector<std::string> lists(pages.size());
    ForEachInParallel(pages.size(), [&](std::size_t number) {
        // The first page has no number and the second one has 2: "ui.texture", "ui-2.texture".
        const std::string file =
            fmt::format("{}{}.texture", output.filename().string(), number ? fmt::format("-{}", number + 1) : "");
        std::string& list = lists[number];
        list = fmt::format("page {} {} {}\n", file, pages[number].width, pages[number].height);
        Picture page(pages[number].width, pages[number].height);
        // Goes through the drawings in their own order and not by position, so the rows of a page
        // keep the order of the names.
        for (std::size_t i = 0; i < drawings.size(); ++i) {
            if (boxes[i].page != number) continue;
            CopyWithPadding(drawings[i].picture, boxes[i], page);
            list += Line(drawings[i], boxes[i], pixelsPerUnit);
        }
        Engine::WriteFileAtomically(output.parent_path() / file, Engine::TextureFile::Write(page));
    });
    // The list is written after all pages. If one of them fails, the exception leaves the function
    // before this, and the list isn't replaced.
    Engine::WriteFileAtomically(output.string() + ".txt",
                                "# name  place  size  trimmed  pivot  pixels/unit  border\n" + Engine::Join(lists, ""));
}

void WriteDependencies(const fs::path& output, const std::string& ending, const std::set<fs::path>& files) {
    std::string text = output.string() + ending + ":";
    // Each file gets its own line, continued by a backslash. Spaces in paths are escaped, because
    // make would otherwise see two files.
    for (const fs::path& file : files) text += " \\\n " + Engine::Replace(file.string(), " ", "\\ ");
    Engine::WriteFileAtomically(output.string() + ".d", text + "\n");
}

void BuildSheet(const fs::path& folder, const fs::path& output) {
    const Settings settings(folder);
    SvgReader reader(settings);
    const std::vector<NamedSvg> drawings = ReadAll(folder, reader);
    // Has to come after ReadAll, because the reader learns which parts a drawing uses only by
    // reading it.
    WriteDependencies(output, ".txt", reader.Files());
    if (settings.large != 0) {
        // Few of them are shown at a time, so the game should not have to load large pages.
        constexpr int MaxPageSize = 1024;
        // The large sheet is rendered anew from the vectors, not enlarged: 2 pixels per unit and a
        // `large` of 1.5 give 3 pixels per unit.
        const double pixelsPerUnit = settings.pixelsPerUnit * settings.large;
        WriteSheet(DrawAll(drawings, pixelsPerUnit), pixelsPerUnit, output.string() + "_large", MaxPageSize);
    }
    WriteSheet(DrawAll(drawings, settings.pixelsPerUnit), settings.pixelsPerUnit, output);
}

void BuildPicture(const fs::path& drawing, const fs::path& output) {
    SvgReader reader{Settings(SheetOf(drawing))};
    const pugi::xml_document svg = reader.Read(drawing, {});
    const Size size = SizeOf(svg.document_element());
    // A fraction of a unit is cut off: a width of 100.5 gives 100 pixels.
    const Picture picture = Render(svg, static_cast<int>(size.width), static_cast<int>(size.height));
    WriteDependencies(output, ".texture", reader.Files());
    Engine::WriteFileAtomically(output.string() + ".texture", Engine::TextureFile::Write(picture));
}

}  // namespace Art
