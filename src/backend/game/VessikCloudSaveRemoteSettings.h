#pragma once
#include <optional>
#include <string_view>

#include "platform/data/Fields.h"

/// What the remote configuration says about the cloud save, as
/// {"vessik_settings":{"cloud_save_settings":{"enabled":true,"batch_size":60,"flush_interval":120}}}.
struct VessikCloudSaveRemoteSettings {
    bool enabled = false;
    int batch_size = 0;      // 0: the mirror's own
    int flush_interval = 0;  // seconds; 0: the mirror's own
    FIELDS(enabled, batch_size, flush_interval)

    /// None, with a warning, when a text has no such settings. An empty text is as good as any.
    static std::optional<VessikCloudSaveRemoteSettings> TryParse(std::string_view json);
};
