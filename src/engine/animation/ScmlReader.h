#pragma once

#include <map>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <utility>

#include "engine/animation/ScmlProject.h"

namespace Engine {

// Reads the XML of an SCML project, where elements refer to each other by numbers. Throws for invalid XML, but most of
// these numbers are checked afterwards, by ScmlProject::Parse.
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
    void ReadMainlineKey(pugi::xml_node element, ScmlAnimation& animation) const;
    void ReadCues(pugi::xml_node element, ScmlAnimation& animation) const;
    void ReadTags(pugi::xml_node element, ScmlAnimation& animation) const;

    // Index of the file that an element names by the ids of its folder and file.
    int FileOf(pugi::xml_node element, const char* folder = "folder", const char* file = "file") const;

    pugi::xml_document document_;
    pugi::xml_node root_;
    ScmlProject project_;
    std::map<std::pair<int, int>, int> fileIndex_;
    std::map<int, std::string> tagNames_;
};

}  // namespace Engine
