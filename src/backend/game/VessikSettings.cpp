/*
 * Layers the backend settings, content first and this installation's section over it, then checks
 * the outcome.
 */
#include "backend/game/VessikSettings.h"

#include "platform/data/DataReader.h"
#include "platform/data/Registry.h"
#include "platform/storage/Settings.h"

REGISTER(VessikSettings)

void VessikSettings::Read(const Json& content, DataReader& reader) {
    Asset::Read(content, reader);
    Settings::Fill("backend", typeOf<VessikSettings>, this);
    if (Timeout >= 1) return;
    reader.Note(content, "Timeout must be at least 1 second");
    // A fresh object supplies the declared default, so a Timeout of 0 becomes 30.
    Timeout = VessikSettings().Timeout;
}
