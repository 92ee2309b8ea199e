/*
 * Reports a failed rule at its field, or at the whole content when the field is absent.
 */
#include "core/data/ContentCheck.h"

void ContentCheck::That(bool holds, std::string_view field, std::string_view problem) const {
    if (holds) return;
    const Json* at = content.Find(field);
    reader.Note(at ? *at : content, std::string(field) + ": " + std::string(problem));
}
