#pragma once
#include <vector>

#include "platform/drawing/ModelAsset.h"

/// Somebody, put together from what others wear, too. Each thing may have other colours than its model.
class PersonAsset final : public ModelAsset {
public:
    struct Thing {
        AssetRef<ModelAsset> model;
        std::vector<Colour> colours;  // of its first materials
        FIELDS(model, colours)
        std::vector<Material> Materials() const;
    };
    std::vector<Thing> things;
    FIELDS_AFTER(ModelAsset, things)

private:
    void Read(const Json& content, DataReader& reader) override;
};
