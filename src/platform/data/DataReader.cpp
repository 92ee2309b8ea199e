/*
 * Walks JSON and a type description side by side and writes what fits into the value. Read chooses
 * by kind and comes back to itself through ReadPart, which keeps `path` at the current field so
 * that Note can name it. Problems are gathered in `errors` and reading goes on, so one pass finds
 * many of them. References and assets need a subclass; here they only leave a note.
 */
#include "platform/data/DataReader.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/data/Nearest.h"
#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"

namespace {
std::string DidYouMean(std::string_view name) {
    return name.empty() ? std::string() : fmt::format("; did you mean {}?", name);
}

const Field* FindField(const std::vector<Field>& fields, std::string_view name) {
    const auto found =
        std::find_if(fields.begin(), fields.end(), [&](const Field& field) { return field.name == name; });
    return found == fields.end() ? nullptr : &*found;
}
}  // namespace

void DataReader::Note(const Json& at, std::string_view problem) {
    // At the top `path` is empty, and its colon is left out with it.
    errors.push_back(fmt::format("{}:{}: {}{}{}", source, at.line, path, path.empty() ? "" : ": ", problem));
}

void DataReader::NoteUnexpected(const Json& found, std::string_view expected) {
    Note(found, fmt::format("expected {}, found {}", expected, found.Describe()));
}

void DataReader::Read(const Json& from, const Type& type, void* to) {
    switch (type.kind) {
        case Type::Kind::Value:
            return ReadValue(from, type, to);
        case Type::Kind::Record:
            return ReadFields(from, type.fields(to), to);
        case Type::Kind::List:
            return ReadList(from, type, to);
        case Type::Kind::Map:
            return ReadMap(from, type, to);
        case Type::Kind::Optional:
            // An optional is handled as a list of none or one: null empties it, all else is read
            // into element 0.
            type.list->resize(to, !from.IsNull());
            if (!from.IsNull()) Read(from, *type.element, type.list->at(to, 0));
            return;
        case Type::Kind::Owned:
            return ReadOwned(from, type, to);
        case Type::Kind::Reference:
            return ReadReference(from, type, to);
        case Type::Kind::Asset:
            return ReadAsset(from, type, to);
    }
}

void DataReader::ReadPart(std::string_view name, const Json& from, const Type& type, void* to) {
    const size_t length = path.size();
    if (length) path += '/';
    path += name;
    Read(from, type, to);
    // Back to the old length, so that the next field starts from the same parent: "wheels" becomes
    // "wheels/size" and then "wheels" again.
    path.resize(length);
}

void DataReader::ReadValue(const Json& from, const Type& type, void* to) {
    if (type.enumeration) return ReadEnum(from, type, to);
    if (!type.read(from, to)) NoteUnexpected(from, type.expected);
}

void DataReader::ReadEnum(const Json& from, const Type& type, void* to) {
    const EnumNames& names = type.enumeration();
    int value = 0;
    // A number that belongs to no member is refused too. Only a known value is assigned, so after
    // an error the target keeps what it had.
    if (type.read(from, &value) && !names.NameOf(value).empty()) return type.assign(to, &value);
    std::string list;
    // Data that is no text is compared as an empty name.
    Nearest nearest(from.AsText() ? std::string_view(*from.AsText()) : std::string_view());
    for (const EnumNames::Member& member : names.members) {
        if (!list.empty()) list += ", ";
        list += member.name;
        nearest.Consider(member.name);
    }
    constexpr size_t mostListed = 200;
    // Long lists would drown the message: beyond 200 characters it says "a name of ChestType"
    // instead. The suggestion still considers each member.
    if (list.size() > mostListed) list = fmt::format("a name of {}", names.enumeration);
    Note(from, fmt::format("expected {}, found {}{}", list, from.Describe(), DidYouMean(nearest.found)));
}

void DataReader::ReadFields(const Json& from, const std::vector<Field>& fields, void* to,
                            const std::vector<std::string_view>& alsoKnown) {
    if (from.kind != Json::Kind::Object) return NoteUnexpected(from, "an object");
    // Goes by the members of the data, not by the fields, so a field that the data leaves out is
    // never touched.
    for (const auto& [name, value] : from.Members()) {
        if (const Field* field = FindField(fields, name)) {
            // Described fields come first: a class with a field of its own called "type" gets it
            // read, even though the name is in `alsoKnown`. Other names in `alsoKnown` pass
            // without a note.
            ReadPart(name, value, *field->type, field->In(to));
        } else if (std::find(alsoKnown.begin(), alsoKnown.end(), name) == alsoKnown.end()) {
            Nearest nearest(name);
            for (const Field& field : fields) nearest.Consider(field.name);
            for (std::string_view known : alsoKnown) nearest.Consider(known);
            Note(value, fmt::format("there is no field \"{}\"{}", name, DidYouMean(nearest.found)));
        }
    }
}

void DataReader::ReadList(const Json& from, const Type& type, void* to) {
    if (from.kind != Json::Kind::List) return NoteUnexpected(from, "a list");
    const std::vector<Json>& items = from.Items();
    const PointerAccess* pointer = type.element->pointer;
    type.list->resize(to, 0);  // so that no element keeps what stood there
    type.list->resize(to, items.size());
    size_t count = 0;
    // `i` counts items in the data, `count` those kept. If the second of three is missing, the
    // third is read into place 1 and the list ends with two. Messages use `i`, so they name the
    // position in the file.
    for (size_t i = 0; i < items.size(); i++) {
        void* place = type.list->at(to, count);
        ReadPart(fmt::format_int(i).c_str(), items[i], *type.element, place);
        // What names something that isn't there is left out: users of the list can rely on each element.
        const bool isMissing = pointer && !items[i].IsNull() && !pointer->get(place);
        if (!isMissing) count++;
    }
    type.list->resize(to, count);
}

void DataReader::ReadMap(const Json& from, const Type& type, void* to) {
    if (from.kind != Json::Kind::Object) return NoteUnexpected(from, "an object");
    // Entries from before go, since the data gives the whole map. Data of the wrong kind has
    // returned above and leaves the map as it was.
    type.map->clear(to);
    for (const auto& [name, value] : from.Members()) {
        // No place means that the name doesn't fit the type of the key. Only this entry is
        // skipped.
        if (void* place = type.map->add(to, name)) {
            ReadPart(name, value, *type.element, place);
        } else {
            Note(value, fmt::format("expected {} as a key, found \"{}\"", type.key->expected, name));
        }
    }
}

std::unique_ptr<Described> DataReader::Make(const Json& from) {
    const Json* type = from.Find("type");
    const std::string* name = type ? type->AsText() : nullptr;
    // Covers data that is no object, one without "type", and a "type" that is no text.
    if (!name) {
        Note(from, "expected an object with its \"type\"");
        return nullptr;
    }
    const ClassInfo* info = Registry::Find(*name);
    if (info) return std::unique_ptr<Described>(info->make());
    // Noted at the "type" itself, so that the message has its line and not that of the object's
    // start.
    Note(*type, fmt::format("no class is called {}, or more than one{}", *name,
                            DidYouMean(Registry::Nearest(*name))));
    return nullptr;
}

void DataReader::ReadOwned(const Json& from, const Type& type, void* to) {
    if (from.IsNull()) return void(type.pointer->set(to, nullptr));
    std::unique_ptr<Described> made = Make(from);
    // Make has noted the reason. The pointer keeps what it had.
    if (!made) return;
    Described& object = *made;
    // The pointer refuses an object that is not of its class; `made` still owns it then and
    // destroys it on return.
    if (!type.pointer->set(to, &object)) {
        return Note(from,
                    fmt::format("{} is no {}", TypeName(typeid(object)), TypeName(*type.pointer->target)));
    }
    made.release();  // the pointer has it now
    // Fields are read once the pointer owns the object, through the reference taken above, as
    // `made` is empty by now.
    ReadObject(from, object);
}

void DataReader::ReadObject(const Json& from, Described& to, const std::vector<std::string_view>& alsoKnown) {
    // Open gives the object's address together with its fields, and the places of the fields are
    // found from that address.
    const auto [object, fields] = Registry::Open(to);
    ReadFields(from, fields, object, alsoKnown);
}

// Leaves the target alone. In a list it therefore stays null, and ReadList drops the element.
void DataReader::ReadReference(const Json& from, const Type&, void*) {
    Note(from, "a reference to a scene object can't stand here");
}

void DataReader::ReadAsset(const Json& from, const Type&, void*) { Note(from, "an asset can't stand here"); }
