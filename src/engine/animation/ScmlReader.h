#pragma once

#include <map>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <utility>

#include "engine/animation/ScmlProject.h"

namespace Engine {

// Reads the XML of a project, in which things refer to each other by their numbers.
class ScmlReader {
public:
    explicit ScmlReader(std::string_view text);
    ScmlProject Read();

private:
    void ReadFiles();
    ScmlEntity ReadEntity(pugi::xml_node element) const;
    ScmlCharacterMap ReadCharacterMap(pugi::xml_node element) const;
    ScmlAnimation ReadAnimation(pugi::xml_node element, const ScmlEntity& entity) const;
    void ReadTimeline(pugi::xml_node element, const ScmlEntity& entity, ScmlAnimation& animation) const;
    ScmlKey ReadKey(pugi::xml_node element, const ScmlTimeline& timeline) const;
    void ReadMoment(pugi::xml_node element, ScmlAnimation& animation) const;
    static ScmlReference ReadReference(pugi::xml_node element, const ScmlAnimation& animation, int boneCount);
    void ReadCues(pugi::xml_node element, ScmlAnimation& animation) const;
    void ReadTags(pugi::xml_node element, ScmlAnimation& animation) const;
    void CheckSubEntities() const;

    // The place of a file that an element names by its folder and its number.
    int FileOf(pugi::xml_node element, const char* folder = "folder", const char* file = "file") const;

    pugi::xml_document document_;
    pugi::xml_node root_;
    ScmlProject project_;
    std::map<std::pair<int, int>, int> fileIndex_;
    std::map<int, std::string> tagNames_;
};

}  // namespace Engine
