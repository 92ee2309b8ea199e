/*
 * Collects log lines in one list for each level and turns them into text for a report on request.
 * Lines are stored as they came; long words that look like keys are masked only when Lines puts
 * the report together, so the stored text must not be handed out by another way.
 */
#include "publishing/debug/LogStore.h"

#include "core/hub/PipwhistleAPI.h"
#include "platform/storage/Files.h"
#include "platform/storage/Preferences.h"
#include "platform/text/Format.h"

namespace {
constexpr size_t mostLines = 1001;

// Indexed by the number of the LogLevel, as the lists are, so the order has to match it.
constexpr struct {
    const char *type, *whenFull;
} levels[] = {{"Log", "Information log stack full."},
              {"Warning", "Warning log stack full."},
              {"Error", "Error log stack full."}};

/// They tell which progress was lost, and where the damaged file is now.
bool IsNameOfWhatIsSaved(std::string_view word) {
    return Preferences::IsKey(word) || Files::Size(std::string(word)) > 0;
}

/// Other long words of letters and digits are keys, tokens and ids.
std::string WithoutSecrets(std::string_view text) {
    std::string clean;
    for (size_t i = 0; i < text.size();) {
        size_t end = i, digits = 0;
        // The cast matters: isalnum and isdigit are undefined for negative characters, which bytes
        // beyond ASCII can be.
        while (end < text.size() && (std::isalnum(uint8_t(text[end])) || std::strchr("-_.+/=", text[end])))
            digits += std::isdigit(uint8_t(text[end++])) != 0;
        // For example, "user-1234567890abcdef" has 21 characters with digits among them and
        // becomes "***", unless it names something saved. A long word without digits stays, as
        // does "level-12", which is too short.
        if (end - i >= 20 && digits > 0 && !IsNameOfWhatIsSaved(text.substr(i, end - i))) {
            clean += "***";
        } else {
            clean += text.substr(i, end - i);
        }
        // The character that ended the word is kept as it is. Two in a row just give an empty word
        // between them.
        if (end < text.size()) clean += text[end];
        i = end + 1;
    }
    return clean;
}
}  // namespace

void LogStore::OnLog(LogLevel level, std::string_view text) {
    if (!isStoring) return;
    auto& list = lines[static_cast<int>(level)];
    if (list.size() < mostLines) {
        list.push_back({std::string(text), CallStack()});
    } else {
        list.clear();
        PipwhistleAPI::WriteLine(levels[static_cast<int>(level)].whenFull);
    }
}

std::vector<std::string> LogStore::Lines() const {
    std::vector<std::string> all;
    for (int level = 0; level < 3; level++) {
        for (auto line = lines[level].rbegin(); line != lines[level].rend(); ++line)
            all.push_back(Text::Format("[LogType: {0}] [StackTrace: {1}] Log: {2}", levels[level].type,
                                       line->calls.ToText(), WithoutSecrets(line->text)));
    }
    return all;
}
