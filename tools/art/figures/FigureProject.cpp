#include "art/figures/FigureProject.h"

#include <fmt/format.h>

#include <algorithm>
#include <stdexcept>

#include "art/Settings.h"
#include "art/Sheet.h"
#include "art/figures/FigureFiles.h"
#include "art/figures/FigureReader.h"
#include "art/figures/Scml.h"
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
    std::ranges::sort(files);
    return files;
}

// Most likely its name is wrong.
void RequireAllShown(const FigureProject& project, const fs::path& folder) {
    std::set<int> shown;
    for (const Figure& figure : project.figures) {
        for (const Part& part : figure.parts) shown.insert(part.drawing);
        for (const Animation& animation : figure.animations) {
            for (const auto& [part, track] : animation.tracks) {
                for (const Key& key : track[Shown]) shown.insert(static_cast<int>(key.value));
            }
        }
        for (const CharacterMap& map : figure.maps) {
            for (const auto& [from, to] : map.drawings) shown.insert(to);
        }
    }
    for (std::size_t i = 0; i < project.drawings.All().size(); ++i) {
        if (shown.contains(static_cast<int>(i))) continue;
        const std::string& name = project.drawings.All()[i].name;
        throw std::runtime_error(fmt::format("{}: no figure shows the drawing '{}'", folder.string(), name));
    }
}

}  // namespace

FigureProject::FigureProject(const fs::path& folder, std::optional<double> pixelsPerUnit) {
    const fs::path sheet = SheetOf(folder / "any");
    const Settings settings(sheet);
    SvgReader reader(sheet.parent_path() / "palette", settings.outline);
    const double scale = pixelsPerUnit.value_or(settings.pixelsPerUnit);
    drawings = DrawingList(DrawAll(folder, reader, scale), scale);
    files = reader.Files();
    if (fs::exists(settings.file)) files.insert(settings.file);
    for (const fs::path& file : FiguresIn(folder)) {
        const FigureFiles source(file);
        figures.push_back(FigureReader(drawings).Read(source));
        for (const fs::path& path : source.Paths()) files.insert(path);
    }
}

void BuildFigures(const fs::path& folder, const fs::path& output) {
    const FigureProject project(folder);
    RequireAllShown(project, folder);
    WriteDependencies(output, ".scml", project.files);
    std::vector<Drawing> sheet = project.drawings.All();
    std::ranges::sort(sheet, {}, &Drawing::name);
    WriteSheet(sheet, project.drawings.PixelsPerUnit(), output);
    Engine::WriteFileAtomically(output.string() + ".scml", ToScml(project.figures, project.drawings));
}

}  // namespace Art
