/*
 * Finds errors in content by reading each clip and building each template and scene. The results
 * are dropped, as only the messages of the exceptions matter.
 */
#include "engine/templates/ContentCheck.h"

#include <exception>

#include "engine/base/OrderedMap.h"
#include "engine/base/Text.h"
#include "engine/clips/Clip.h"
#include "engine/files/Assets.h"
#include "engine/scene/Scene.h"
#include "engine/templates/Template.h"
#include "engine/templates/TemplateBuilder.h"

namespace Engine {

std::vector<std::string> ContentCheck::Run() const {
    OrderedSet<std::string> errors;  // a set, because an error shows up in all files that use the wrong one
    const auto collect = [&](const AssetFiles& files, auto build) {
        for (const std::string& path : Assets::Keys(files)) {
            // Catching inside the loop ends only the file with the error, so one run covers the
            // others, too.
            try {
                build(path);
            } catch (const std::exception& error) {
                // One exception can carry several errors, one per line. Splitting them lets the
                // set drop an error that another file has already brought up.
                for (std::string_view error : Split(error.what(), '\n')) errors.Add(error);
            }
        }
    };
    collect(Clip::Files, [](const std::string& path) { Clip::ReadAsset(path); });
    collect(Template::Files, [this](const std::string& path) { TemplateBuilder(this).BuildTemplate(path); });
    collect(Scene::Files, [this](const std::string& name) { TemplateBuilder(this).BuildScene(name); });
    return {errors.begin(), errors.end()};
}

}  // namespace Engine
