/*
 * Adds to a failure's reason the names of those reference members that are empty and whose class
 * the reason mentions.
 */
#include "platform/objects/MissingMembers.h"

#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/objects/Component.h"

std::string WithMissingMembers(std::string reason, const Component& component) {
    const ClassInfo* info = Registry::Find(typeid(component));
    if (!info || !info->type) return reason;
    const auto [object, fields] = Registry::Open(component);
    std::string_view before = ": ";
    for (const Field& field : fields) {
        const PointerAccess* pointer = field.type->pointer;
        if (field.type->kind != Type::Kind::Reference || pointer->get(field.In(object))) continue;
        // Fits the text of ThrowMissing: an empty Button member counts only if the reason holds "
        // destroyed Button was".
        if (reason.find(" destroyed " + TypeName(*pointer->target) + " was") == reason.npos) continue;
        reason.append(before).append(field.name);
        before = ", ";
    }
    return reason;
}
