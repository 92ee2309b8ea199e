#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/assets/Asset.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/ModelAsset.h"
#include "platform/ui/Sprite.h"

namespace InventorySystem {

/// How a thing that people wear looks: a model, mostly in colours of its own. So one cap makes many.
struct ItemObject {
    AssetRef<ModelAsset> Model;
    std::vector<Colour> Colours;  // in place of those of the model's first materials
    bool OverBareLook = false;    // it doesn't cover what he looks like without it, such as his hair
    FIELDS(Model, Colours, OverBareLook)

    std::vector<Material> Materials() const;
    Sprite Icon() const;
};

/// The looks of all things that the driver and his co-pilots wear, by the names of their kinds: "Hat3".
class ItemObjectContainer : public Asset {
public:
    OrderedMap<std::string, ItemObject> Items;
    FIELDS(Items)

    /// None, with an error, when it doesn't exist.
    static const ItemObjectContainer* Instance();
    /// None for a kind without a look.
    const ItemObject* GetItemObjectByTypeKey(std::string_view typeKey) const;

private:
    void Read(const Json& content, DataReader& reader) override;
};

}  // namespace InventorySystem
