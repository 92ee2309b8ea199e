/*
 * Registers the asset type, which adds no behaviour of its own.
 */
#include "platform/drawing/MaterialAsset.h"

#include "platform/data/Registry.h"

REGISTER(MaterialAsset)
