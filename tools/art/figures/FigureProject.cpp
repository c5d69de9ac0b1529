/*
 * Turns a folder of figures into an animation file, a sprite sheet and a dependency file. All
 * figures put their drawings into one shared list and refer to them by index, so a look that
 * several figures use is drawn once. BuildFigures reads the figures and checks that each drawing
 * of the folder is used before it writes anything.
 */
#include "art/figures/FigureProject.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "art/Settings.h"
#include "art/Sheet.h"
#include "art/figures/FigureFiles.h"
#include "art/figures/FigureReader.h"
#include "art/figures/Scml.h"
#include "engine/animation/ScmlBinary.h"
#include "engine/files/AtomicFile.h"

namespace Art {

namespace fs = std::filesystem;

namespace {

std::vector<fs::path> FiguresIn(const fs::path& folder) {
    std::vector<fs::path> files;
    for (const auto& entry : fs::directory_iterator(folder)) {
        if (entry.path().extension() == ".xml") files.push_back(entry.path());
    }
    if (files.empty()) throw std::runtime_error(fmt::format("there is no figure in {}", folder.string()));
    // The order of a directory_iterator is unspecified, so sorting is needed to get the same
    // output on each run.
    std::ranges::sort(files);
    return files;
}

// Throws if a drawing isn't used by any figure, because its name is probably misspelt.
void RequireAllShown(const FigureProject& project, const fs::path& folder) {
    std::set<fs::path> shown;
    // Files are compared, not variants: one colour in use is enough.
    for (const FigureDrawing& drawing : project.drawings.All()) shown.insert(drawing.file);
    for (const fs::path& file : DrawingsIn(folder)) {
        if (!shown.contains(file)) throw std::runtime_error(fmt::format("{}: no figure shows it", file.string()));
    }
}

}  // namespace

FigureProject::FigureProject(const fs::path& folder, SvgReader& reader) : drawings(reader) {
    for (const fs::path& file : FiguresIn(folder)) {
        const FigureFiles source(file);
        figures.push_back(FigureReader(source, drawings).Read());
        for (const fs::path& path : source.Paths()) files.insert(path);
    }
}

void BuildFigures(const fs::path& folder, const fs::path& output) {
    const Settings settings(SheetOf(folder / "any"));
    SvgReader reader(settings);
    const FigureProject project(folder, reader);
    RequireAllShown(project, folder);

    // By now the project has read each drawing once to measure it, so the reader's files include
    // them.
    std::set<fs::path> files = reader.Files();
    files.insert(project.files.begin(), project.files.end());
    WriteDependencies(output, ".scml", files);

    std::vector<Drawing> drawings = project.drawings.Draw(settings.pixelsPerUnit);
    // This sorts only a copy: the figures refer to the project's list by index, so its order
    // mustn't change.
    std::ranges::sort(drawings, {}, &Drawing::name);
    WriteSheet(drawings, settings.pixelsPerUnit, output);
    Engine::WriteFileAtomically(output.string() + ".scml",
                                Engine::ToBinaryScml(ToScml(project.figures, project.drawings)));
}

}  // namespace Art
