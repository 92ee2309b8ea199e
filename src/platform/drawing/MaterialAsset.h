#pragma once
#include "platform/assets/Asset.h"
#include "platform/drawing/Material.h"

/// A material that many things share: `{ "type": "MaterialAsset", "colour": "#C4161C", "roughness": 0.3 }`.
class MaterialAsset : public Asset, public Material {};
