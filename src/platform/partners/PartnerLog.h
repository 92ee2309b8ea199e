#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/partners/EventParameters.h"

/// What the game has told its outside services, a line each, as long as stand-ins take their place.
namespace PartnerLog {
/// Writes to "partners.log" in this folder from now on. Before that, and in tests, lines stay in memory.
void Open(const std::string& folder);

/// "2024-03-05T07:08:09Z analytics: level_up level=3 car=taxi"
void Write(std::string_view service, std::string_view event, const EventParameters& parameters = {});

/// Those in memory.
const std::vector<std::string>& Lines();
/// How many of them contain the text.
int Count(std::string_view text);
}  // namespace PartnerLog
