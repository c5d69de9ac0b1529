#pragma once

#include <optional>

#include "art/figures/DrawingFinder.h"
#include "art/figures/DrawingList.h"
#include "art/figures/Figure.h"
#include "art/figures/FigureFiles.h"
#include "art/figures/Measures.h"

namespace Art {

// Reads a figure from its XML files. art/README.md describes the format.
class FigureReader {
public:
    FigureReader(const FigureFiles& files, DrawingList& drawings)
        : files_(files), drawings_(drawings), finder_(files, drawings.Reader()) {}
    Figure Read();

private:
    using Tracks = std::map<std::size_t, Track>;
    using Movement = std::vector<std::pair<Channel, double>>;

    // The colours and the size of a part's drawings.
    struct Style {
        Coloring coloring;
        double size = 1;
        std::optional<std::size_t> twin;  // the part whose drawing it shows in darker colours, if it has none itself
    };

    void ReadRoot(pugi::xml_node root);
    void ReadPart(pugi::xml_node element);
    void ExchangeColors(ColorExchange& colors, std::string_view text) const;
    void ReadStance(pugi::xml_node element);
    void ReadAnimation(pugi::xml_node element);
    void ReadPose(pugi::xml_node element, const Animation& animation, Tracks& tracks);
    void ReadRest(pugi::xml_node element, const Animation& animation, Tracks& tracks) const;
    void ReadEcho(pugi::xml_node element, const Animation& animation, Tracks& tracks) const;
    void ReadRepeat(pugi::xml_node element, const Animation& animation, Tracks& tracks) const;
    void ReadAlias(pugi::xml_node element);
    void ReadMap(pugi::xml_node element);

    void SetDrawingsOfTwins();
    void ApplySizes();
    void AddDrawings();
    void FindEnds();

    // Parses the attribute of a pose for one part: "-12", "x 2 y -1 turn 10" or "head_angry".
    Movement MovementOf(std::string_view text);
    double TimeOf(pugi::xml_node pose, const Animation& animation) const;
    Point PointOf(std::string_view text) const;
    std::size_t PartOf(std::string_view name) const;
    int DrawingOf(std::string_view name);

    const FigureFiles& files_;
    DrawingList& drawings_;
    DrawingFinder finder_;
    Measures measures_;
    Figure figure_;
    double size_ = 1;
    ColorExchange exchangedColors_;
    std::vector<Style> styles_;  // by part

    // The drawings that parts refer to while the files are read. Their colours and sizes are only known afterwards.
    struct NamedDrawing {
        std::string name;
        DrawingFinder::Found found;
    };
    std::vector<NamedDrawing> named_;
};

}  // namespace Art
