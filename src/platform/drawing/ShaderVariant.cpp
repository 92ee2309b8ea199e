/*
 * Makes the collection known to the registry; its fields stand in the header.
 */
#include "platform/drawing/ShaderVariant.h"

#include "platform/data/Registry.h"

REGISTER(ShaderVariantCollection)
