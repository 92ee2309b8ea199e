#include "platform/drawing/ModelAsset.h"

#include "platform/data/Registry.h"

REGISTER(ModelAsset)

void ModelAsset::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    mesh = Mesh(shapes);
}
