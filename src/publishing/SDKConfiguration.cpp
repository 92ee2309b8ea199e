#include "publishing/SDKConfiguration.h"

#include "platform/assets/BindAsset.h"
#include "platform/data/Records.h"
#include "platform/data/Registry.h"
#include "platform/injection/Installer.h"
#include "platform/storage/Settings.h"

REGISTER(SDKConfiguration)

/// The file may hold more than the game reads: it is also made for other tools.
void SDKConfiguration::Read(const Json& content, DataReader&) {
    const Type& type = typeOf<SDKConfiguration>;
    ReadMessage(content, type, this);
    for (const Field& section : type.fields(this)) {
        Settings::Fill(section.name, *section.type, section.In(this));
    }
}
