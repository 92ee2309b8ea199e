/*
 * Turns failed conditions into notes for the reader, placed at the JSON value that the field's
 * path finds, or at the whole content when it finds none.
 */
#include "core/data/tables/ContentCheck.h"

#include <algorithm>

#include "platform/assets/Assets.h"

void ContentCheck::That(bool holds, std::string_view field, std::string_view problem) const {
    if (holds) return;
    std::string path(field);
    // FindPath gets "npcKeys.3" for "npcKeys/3", while the message keeps the slash.
    std::ranges::replace(path, '/', '.');
    const Json* at = content.FindPath(path);
    reader.Note(at ? *at : content, std::string(field) + ": " + std::string(problem));
}

void ContentCheck::Exists(std::string_view field, const std::string& key) const {
    That(Assets::Exists(key), field, "there is no asset " + key);
}
