#pragma once
#include <string>
#include <string_view>

#include "platform/data/Type.h"

/// Writes JSON text, for requests and reports:
///
///     JsonWriter json;
///     json.BeginObject().Member("user", name).Member("coins", 5);
///     json.Name("cars").BeginList();
///     for (const Car& car : cars) json.Value(car);
///     json.EndList().EndObject();
///     co_await Http::Send({.method = "POST", .url = url, .body = json.text});
///
/// Described classes are written with all their fields, enumerations by name.
class JsonWriter {
public:
    /// Saved records also tell the classes of their objects, and have numbers for enumerations. Messages are
    /// told in Records.h. What people read has a line for each value.
    enum class Form { Plain, Saved, Message, Readable };
    explicit JsonWriter(Form form = Form::Plain) : form(form) {}

    std::string text;

    JsonWriter& BeginObject() { return Begin('{'); }
    JsonWriter& EndObject() { return End('}'); }
    JsonWriter& BeginList() { return Begin('['); }
    JsonWriter& EndList() { return End(']'); }
    /// Of the member whose value comes next.
    JsonWriter& Name(std::string_view name);

    template <IsDescribed T>
    JsonWriter& Value(const T& value) {
        return Value(typeOf<T>, &value);
    }
    JsonWriter& Value(std::string_view value) { return Text(value); }
    JsonWriter& Value(const Json& value);
    JsonWriter& Value(const Type& type, const void* value);
    JsonWriter& Member(std::string_view name, const auto& value) { return Name(name).Value(value); }

    // What all values consist of.

    JsonWriter& Null() { return Raw("null"); }
    JsonWriter& Bool(bool value) { return Raw(value ? "true" : "false"); }
    JsonWriter& Integer(int64_t value);
    /// JSON has no infinity and no not-a-number: these become the largest number and 0.
    JsonWriter& Real(float value);
    JsonWriter& Real(double value);
    JsonWriter& Text(std::string_view value);
    JsonWriter& Enum(const EnumNames& names, int value);

private:
    JsonWriter& Begin(char bracket);
    JsonWriter& End(char bracket);
    JsonWriter& Raw(std::string_view value);
    void Separate();
    void NewLine();
    void Quote(std::string_view value);
    void BeginTyped(const Type& type);
    void Fields(const std::vector<Field>& fields, const void* record);
    void Items(const Type& type, const void* list);
    void Entries(const Type& type, const void* map);
    void Key(const Type& type, const void* key);
    void Object(const Described* object);

    const Form form;
    int depth = 0;
};
