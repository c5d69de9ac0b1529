/*
 * Plays an animation, chosen by its key, below the root of this node, and can remove the whole
 * node after a given number of rounds.
 */
#include "levels/scene/AnimNode.h"

#include <string>

#include "engine/draw/SpriteRenderer.h"
#include "engine/files/Assets.h"
#include "engine/scene/SceneObject.h"
#include "engine/templates/FieldReader.h"
#include "engine/templates/Template.h"
#include "framework/Logging.h"

namespace Qarn {

using namespace Engine;
using Brimwick::SpriteAnim;

ENGINE_COMPONENT(AnimNode);

void AnimNode::Init(std::string_view key, std::int32_t times) {
    const std::string path = "anims/" + std::string(key);
    // An unknown key is only logged. The animation then stays unset, which Bounds and SetMaterial
    // check for.
    if (!Assets::FindFile(Template::Files.PathOf(path))) {
        return Brimwick::Logging::LogErrorFormat("There is no animation {0}", key);
    }
    anim_ = &Instantiate(TemplateOf<SpriteAnim>(Template::Require(path)), root_.Get());
    // With zero or less no callback is passed, so the node stays until something else destroys it.
    if (times > 0) {
        anim_->Init(times, {this, &AnimNode::Remove});
    } else {
        anim_->Init();
    }
}

void AnimNode::Remove() { Destroy(Object()); }

Rect AnimNode::Bounds() const { return anim_ ? anim_->Renderer().Bounds() : Rect(); }

void AnimNode::SetMaterial(const std::shared_ptr<Material>& material) {
    if (anim_) anim_->Renderer().SetMaterial(material);
}

void AnimNode::Fields(FieldReader& f) { f("root", root_); }

}  // namespace Qarn
