#pragma once

#include <vector>

#include "cards/MaterialId.h"
#include "engine/templates/Template.h"
#include "screens/clans/ClanPanel.h"

namespace Qarn {

struct MaterialDescriptor;

// Returns the material that the player should ask for: the one of which least is missing for an upgrade. Players who
// lack nothing ask for what they have least of. Legendary materials can't be asked for.
const MaterialDescriptor* GetRecommendedMaterial();

// Panel on which the player asks the clan for a material.
class ClanMaterialRequest final : public ClanPanel {
public:
    void OnCreate() override;
    void OnEnable() override;
    void Fields(Engine::FieldReader& f) override;

private:
    void BuildView(std::int32_t tier);
    void Choose(const MaterialDescriptor& material);
    void CbRequest();

    Engine::Template itemPrefab_;
    const MaterialDescriptor* chosen_ = nullptr;
};

}  // namespace Qarn
