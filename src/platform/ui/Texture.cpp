/*
 * Registers the Texture asset, which holds data and no behaviour.
 */
#include "platform/ui/Texture.h"

#include "platform/data/Registry.h"

REGISTER(Texture)
