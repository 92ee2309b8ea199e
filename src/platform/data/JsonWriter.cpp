/*
 * Appends JSON to one string and tells from its last sign whether a comma is due, so no record of
 * open brackets is kept beyond their depth. Values of described types are walked along their
 * `Type`: records field by field, lists and maps through their access functions, down to the plain
 * values. The form decides on class names, field names, enumerations and line breaks. Callers must
 * close what they begin and let a value follow each `Name`.
 */
#include "platform/data/JsonWriter.h"

#include <fmt/format.h>
#include <simdjson.h>

#include <stdexcept>

#include "platform/data/Json.h"
#include "platform/data/Records.h"
#include "platform/data/Registry.h"
#include "platform/data/TypeName.h"
#include "platform/text/NumberFormat.h"

namespace {
/// The bytes of the first sign of a text; 0 when they are not UTF-8.
size_t SignLength(std::string_view text) {
    // A UTF-8 sign has at most four bytes. For a sign of two, the first byte alone fails and both
    // together pass, which gives 2.
    for (size_t length = 1; length <= 4 && length <= text.size(); length++) {
        if (simdjson::validate_utf8(text.substr(0, length))) return length;
    }
    return 0;
}
}  // namespace

void JsonWriter::Separate() {
    // A colon or bracket inside a written text cannot mislead this, since such a text ends with
    // its quote.
    if (text.empty() || text.back() == ':') return;
    if (text.back() != '{' && text.back() != '[') text += ',';
    NewLine();
}

void JsonWriter::NewLine() {
    if (form == Form::Readable) text.append(1, '\n').append(4 * static_cast<size_t>(depth), ' ');
}

JsonWriter& JsonWriter::Raw(std::string_view value) {
    Separate();
    text += value;
    return *this;
}

JsonWriter& JsonWriter::Begin(char bracket) {
    // The limit is the one `Json::Parse` keeps, so nothing is written that would be too deep to
    // read back.
    if (depth == Json::mostDepth)
        throw std::logic_error("Data is nested too deeply to be written, or in a circle");
    // Written before `depth` grows: the bracket is indented like its neighbours, and its contents
    // one step further.
    Raw({&bracket, 1});
    depth++;
    return *this;
}

JsonWriter& JsonWriter::End(char bracket) {
    // Falls first, so that the closing bracket is indented like the line it was opened on. No
    // `Separate` here, as it would add a comma before the bracket.
    depth--;
    NewLine();
    text += bracket;
    return *this;
}

JsonWriter& JsonWriter::Name(std::string_view name) {
    // Brings the comma before the name. The colon after it then keeps `Separate` from putting one
    // before the value.
    Text(name);
    text += ':';
    return *this;
}

JsonWriter& JsonWriter::Integer(int64_t value) { return Raw(fmt::format_int(value).c_str()); }
JsonWriter& JsonWriter::Real(float value) { return Raw(ToJsonText(value)); }
JsonWriter& JsonWriter::Real(double value) { return Raw(ToJsonText(value)); }

JsonWriter& JsonWriter::Text(std::string_view value) {
    Separate();
    text += '"';
    if (simdjson::validate_utf8(value)) {
        Quote(value);
    } else {
        // Half a sign would make the whole text unreadable.
        while (!value.empty()) {
            const size_t length = SignLength(value);
            // One bad byte is replaced and skipped at a time, so the signs after it survive: `a`,
            // a lone 0xC3 and `b` become `a`, U+FFFD and `b`.
            Quote(length ? value.substr(0, length) : "\uFFFD");
            value.remove_prefix(length ? length : 1);
        }
    }
    text += '"';
    return *this;
}

void JsonWriter::Quote(std::string_view value) {
    for (const char c : value) {
        switch (c) {
            case '"':
            case '\\':
                text += '\\';
                text += c;
                break;
            case '\n':
                text += "\\n";
                break;
            case '\r':
                text += "\\r";
                break;
            case '\t':
                text += "\\t";
                break;
            default:
                if (static_cast<unsigned char>(c) < ' ') {
                    text += fmt::format("\\u{:04x}", static_cast<int>(c));
                } else {
                    text += c;
                }
        }
    }
}

JsonWriter& JsonWriter::Enum(const EnumNames& names, int value) {
    // A number without a name is written as a number in every form.
    const std::string_view name = form == Form::Saved ? std::string_view() : names.NameOf(value);
    return name.empty() ? Integer(value) : Text(name);
}

JsonWriter& JsonWriter::Value(const Json& value) {
    // Relies on `kind` agreeing with what is stored, since the results below are dereferenced
    // without a check.
    switch (value.kind) {
        case Json::Kind::Null:
            return Null();
        case Json::Kind::Bool:
            return Bool(*value.AsBool());
        case Json::Kind::Integer:
            return Integer(*value.AsInteger());
        case Json::Kind::Real:
            return Real(*value.AsNumber());
        case Json::Kind::Text:
            return Text(*value.AsText());
        case Json::Kind::List:
            BeginList();
            for (const Json& item : value.Items()) Value(item);
            return EndList();
        case Json::Kind::Object:
            BeginObject();
            for (const auto& [name, member] : value.Members()) Member(name, member);
            return EndObject();
    }
    return *this;
}

JsonWriter& JsonWriter::Value(const Type& type, const void* value) {
    switch (type.kind) {
        case Type::Kind::Value:
            type.write(*this, value);
            break;
        case Type::Kind::Record:
            BeginTyped(type);
            Fields(type.fields(value), value);
            EndObject();
            break;
        case Type::Kind::List:
            Items(type, value);
            break;
        case Type::Kind::Map:
            Entries(type, value);
            break;
        case Type::Kind::Optional:
            // An optional is reached like a list of no or one element. The cast is needed because
            // `at` takes a mutable pointer; the value is only read.
            type.list->size(value) ? Value(*type.element, type.list->at(const_cast<void*>(value), 0))
                                   : Null();
            break;
        case Type::Kind::Owned:
            Object(type.pointer->get(value));
            break;
        case Type::Kind::Reference:
        case Type::Kind::Asset:
            Null();  // they mean nothing outside the running game
            break;
    }
    return *this;
}

void JsonWriter::BeginTyped(const Type& type) {
    BeginObject();
    if (form == Form::Saved) Name("$type").Text(SavedName(type));
}

void JsonWriter::Fields(const std::vector<Field>& fields, const void* record) {
    for (const Field& field : fields) {
        const void* value = field.In(record);
        // Messages leave out an empty optional altogether, where the other forms write null.
        if (form != Form::Message) {
            Name(field.name).Value(*field.type, value);
        } else if (field.type->kind != Type::Kind::Optional || field.type->list->size(value)) {
            Name(NameInMessage(field.name)).Value(*field.type, value);
        }
    }
}

void JsonWriter::Items(const Type& type, const void* list) {
    // A saved list is wrapped to carry its type, as `{"$type":"...","$values":[1,2]}`, and so
    // takes two levels of depth.
    if (form == Form::Saved) {
        BeginTyped(type);
        Name("$values");
    }
    BeginList();
    const size_t size = type.list->size(list);
    for (size_t i = 0; i < size; i++) Value(*type.element, type.list->at(const_cast<void*>(list), i));
    EndList();
    if (form == Form::Saved) EndObject();
}

void JsonWriter::Entries(const Type& type, const void* map) {
    // In saves the type stands among the entries themselves, and `ReadMap` has to pass over it.
    BeginTyped(type);
    const size_t size = type.map->size(map);
    for (size_t i = 0; i < size; i++) {
        Key(*type.key, type.map->keyAt(map, i));
        Value(*type.element, type.map->valueAt(const_cast<void*>(map), i));
    }
    EndObject();
}

void JsonWriter::Key(const Type& type, const void* key) {
    // JSON names must be texts, so the key is first written alone, in plain form whatever the form
    // here. A key 5 comes out as `5` and gets quotes, while a text already has them.
    JsonWriter writer;
    type.write(writer, key);
    const bool isText = writer.text.starts_with('"');
    Raw(isText ? writer.text : '"' + writer.text + '"');
    text += ':';
}

void JsonWriter::Object(const Described* object) {
    if (!object) return void(Null());
    const auto [record, fields] = Registry::Open(*object);
    BeginObject();
    // Names the class of the object itself, which may be more special than the pointer's;
    // `ReadOwned` makes the new object by this name.
    if (form == Form::Saved) Name("$type").Text(Registry::ClassOf(*object).name);
    Fields(fields, record);
    EndObject();
}
