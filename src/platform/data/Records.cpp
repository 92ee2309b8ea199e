/*
 * Writes described values as saves and reads saves and messages back into them. `RecordReader`
 * goes down the `Json` tree and the `Type` together and fills the target in place, so what was
 * read before a failure stays there. Saves must name their types, which are checked on the way,
 * while messages have bare lists, small first letters and looser numbers. Problems are thrown as a
 * `JsonError` with the source and the line of the value, except those that `ReadSoundItems`
 * gathers.
 */
#include "platform/data/Records.h"

#include <fmt/format.h>

#include <algorithm>

#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"

namespace {
class RecordReader {
public:
    using Form = JsonWriter::Form;
    RecordReader(Form form, std::string_view source) : form(form), source(source) {}

    void Read(const Json& from, const Type& type, void* to) const {
        // Null empties an optional or an owned pointer; anything else keeps the value it had.
        if (from.IsNull()) return Clear(type, to);
        switch (type.kind) {
            case Type::Kind::Value:
                // The strict reading goes first, and the looser one is tried only when it refuses.
                if (!type.read(from, to) && !ReadOtherwise(from, type, to)) Fail(from, type.expected);
                break;
            case Type::Kind::Record:
                CheckType(from, type);
                ReadFields(from, type.fields(to), to);
                break;
            case Type::Kind::List:
                CheckType(from, type);
                ReadList(from, type, to);
                break;
            case Type::Kind::Map:
                CheckType(from, type);
                ReadMap(from, type, to);
                break;
            case Type::Kind::Optional:
                // Makes the place that the value is read into.
                type.list->resize(to, 1);
                Read(from, *type.element, type.list->at(to, 0));
                break;
            case Type::Kind::Owned:
                ReadOwned(from, type, to);
                break;
            case Type::Kind::Reference:
            case Type::Kind::Asset:
                break;  // never saved
        }
    }

    std::string ReadSoundItems(const Json& from, const Type& type, void* to) const {
        CheckType(from, type);
        std::string problem;
        // Counts the sound items and is also the place of the next one. If the second of three
        // fails, the third takes its place and the list ends with two. Only the last problem is
        // returned, and none gives an empty text. A wrong list as a whole still throws.
        size_t count = 0;
        for (const Json& item : ValuesOf(from).Items()) {
            type.list->resize(to, count + 1);
            try {
                Read(item, *type.element, type.list->at(to, count));
                count++;
            } catch (const JsonError& error) {
                problem = error.what();
                // Takes the half-read element away again.
                type.list->resize(to, count);
            }
        }
        return problem;
    }

private:
    [[noreturn]] void Fail(const Json& found, std::string_view expected) const {
        throw JsonError(source, found.line, fmt::format("expected {}, found {}", expected, found.Describe()));
    }

    static void Clear(const Type& type, void* to) {
        if (type.kind == Type::Kind::Optional) type.list->resize(to, 0);
        if (type.kind == Type::Kind::Owned) type.pointer->set(to, nullptr);
    }

    const std::string& ClassOf(const Json& from) const {
        const Json* name = from.Find("$type");
        if (!name || !name->AsText()) Fail(from, "an object with its $type");
        return *name->AsText();
    }

    /// Many services put numbers in quotes, or none around a text of digits.
    bool ReadOtherwise(const Json& from, const Type& type, void* to) const {
        if (form != Form::Message) return false;
        // A quoted `"12"` is read as a map key would be. The other way round, a bare 12 is written
        // out and offered as the text `12`.
        if (from.AsText()) return ReadKey(*from.AsText(), type, to);
        return from.AsNumber() && type.read(Json(JsonWriter().Value(from).text), to);
    }

    /// What a list or map holds is checked itself.
    static bool IsNameOf(const Type& type, std::string_view name) {
        if (type.kind == Type::Kind::List) return name.starts_with("List<");
        if (type.kind == Type::Kind::Map) return name.starts_with("Map<");
        return name == SavedName(type);
    }

    void CheckType(const Json& from, const Type& type) const {
        // `ClassOf` has already failed if there is no `$type`, so the member is there to tell its
        // line.
        if (form == Form::Saved && !IsNameOf(type, ClassOf(from))) Fail(*from.Find("$type"), SavedName(type));
    }

    void ReadFields(const Json& from, const std::vector<Field>& fields, void* to) const {
        if (from.kind != Json::Kind::Object) Fail(from, "an object");
        // Goes by the fields, not by the members: a field that the data lacks keeps its value, and
        // a member that no field has is ignored.
        for (const Field& field : fields) {
            const Json* value =
                form == Form::Message ? from.Find(NameInMessage(field.name)) : from.Find(field.name);
            if (value) Read(*value, *field.type, field.In(to));
        }
    }

    const Json& ValuesOf(const Json& from) const {
        // The counterpart of `JsonWriter::Items`, which wraps a list only in saves.
        const Json* values = form == Form::Message ? &from : from.Find("$values");
        if (!values || values->kind != Json::Kind::List) Fail(from, "a list");
        return *values;
    }

    void ReadList(const Json& from, const Type& type, void* to) const {
        const Json& values = ValuesOf(from);
        // Emptied first so that no old element shows through, since fields missing in the data are
        // left as they are.
        type.list->resize(to, 0);
        type.list->resize(to, values.Items().size());
        for (size_t i = 0; i < values.Items().size(); i++) {
            Read(values.Items()[i], *type.element, type.list->at(to, i));
        }
    }

    void ReadMap(const Json& from, const Type& type, void* to) const {
        if (from.kind != Json::Kind::Object) Fail(from, "an object");
        type.map->clear(to);
        for (const auto& [name, value] : from.Members()) {
            if (name == "$type") continue;
            // Turns the name back into a key. None means that it does not read as the key's type.
            void* place = type.map->add(to, name);
            if (!place) Fail(Json(name), type.key->expected);
            Read(value, *type.element, place);
        }
    }

    void ReadOwned(const Json& from, const Type& type, void* to) const {
        const ClassInfo* info = Registry::Find(ClassOf(from));
        Described* object = info ? info->make() : nullptr;
        // Once `set` accepts the object, the pointer owns it, and a failure among its fields
        // further down leaks nothing. A refused one still belongs here and is deleted; for an
        // unknown class that is null, and deleting it does nothing.
        if (!object || !type.pointer->set(to, object)) {
            delete object;
            Fail(*from.Find("$type"), "a kind of " + TypeName(*type.pointer->target));
        }
        const auto [record, fields] = Registry::Open(*object);
        ReadFields(from, fields, record);
    }

    const Form form;
    const std::string_view source;
};
}  // namespace

std::string WriteRecord(const Type& type, const void* record) {
    JsonWriter writer(JsonWriter::Form::Saved);
    writer.Value(type, record);
    // Moved by hand, because a member of a local is not moved on return by itself.
    return std::move(writer.text);
}

void ReadRecord(std::string_view text, const Type& type, void* to, std::string_view source) {
    RecordReader(JsonWriter::Form::Saved, source).Read(Json::Parse(text, source), type, to);
}

std::string ReadSoundItems(std::string_view text, const Type& list, void* to, std::string_view source) {
    return RecordReader(JsonWriter::Form::Saved, source).ReadSoundItems(Json::Parse(text, source), list, to);
}

std::string NameInMessage(std::string_view field) {
    std::string name(field);
    // Only the first letter changes: `UserName` becomes `userName`. Writer and reader both go
    // through here, so the names agree.
    name[0] = static_cast<char>(std::tolower(name[0]));
    return name;
}

void ReadMessage(const Json& from, const Type& type, void* to) {
    RecordReader(JsonWriter::Form::Message, "message").Read(from, type, to);
}
