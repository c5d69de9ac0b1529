#pragma once

#include "art/figures/DrawingList.h"
#include "art/figures/Figure.h"
#include "art/figures/FigureFiles.h"
#include "art/figures/Measures.h"

namespace Art {

// Reads the form that art/README.md describes.
class FigureReader {
public:
    explicit FigureReader(DrawingList& drawings) : drawings_(drawings) {}
    Figure Read(const FigureFiles& files);

private:
    using Tracks = std::map<std::size_t, Track>;
    using Movement = std::vector<std::pair<Channel, double>>;

    void ReadPart(pugi::xml_node element);
    void ReadStance(pugi::xml_node element);
    void ReadAnimation(pugi::xml_node element);
    void ReadPose(pugi::xml_node element, const Animation& animation, Tracks& tracks) const;
    void ReadRest(pugi::xml_node element, const Animation& animation, Tracks& tracks) const;
    void ReadEcho(pugi::xml_node element, const Animation& animation, Tracks& tracks) const;
    void ReadRepeat(pugi::xml_node element, const Animation& animation, Tracks& tracks) const;
    void ReadMap(pugi::xml_node element);
    void ShadeTwins();

    // What a pose says of a part: "-12", "x 2 y -1 turn 10" or "head_angry".
    Movement MovementOf(std::string_view text) const;
    double TimeOf(pugi::xml_node pose, const Animation& animation) const;
    Point PointOf(std::string_view text) const;
    std::size_t PartOf(std::string_view name) const;
    int DrawingOf(std::string_view name) const;

    DrawingList& drawings_;
    Measures measures_;
    Figure figure_;
    std::map<std::size_t, std::size_t> twins_;  // parts that show the drawing of another one, in the shade
};

}  // namespace Art
