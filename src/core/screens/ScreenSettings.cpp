/*
 * Registers ScreenSettings, the switches that a screen's template carries on its root.
 */
#include "core/screens/ScreenSettings.h"

#include "platform/data/Registry.h"

REGISTER(ScreenSettings)
