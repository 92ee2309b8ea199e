#include "core/data/ScreenDataSO.h"

REGISTER(Scriptables::ScreenDataSO)
