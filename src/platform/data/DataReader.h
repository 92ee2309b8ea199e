#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Json.h"
#include "platform/data/Type.h"

/// Fills described values from JSON that a person wrote: content files. Unknown fields and wrong values are
/// errors; each is noted with file, line, field and what was expected, and the rest is read all the same.
/// What the data leaves out stays as it is.
class DataReader {
public:
    /// `source` is the file as messages name it.
    explicit DataReader(std::string source) : source(std::move(source)) {}
    virtual ~DataReader() = default;

    void Read(const Json& from, const Type& type, void* to);
    template <IsDescribed T>
    void Read(const Json& from, T& to) {
        Read(from, typeOf<T>, &to);
    }
    /// The described fields of a registered object, but for members named in `alsoKnown`, which somebody else
    /// reads.
    void ReadObject(const Json& from, Described& to,
                    const std::vector<std::string_view>& alsoKnown = {"type"});
    void ReadFields(const Json& from, const std::vector<Field>& fields, void* to,
                    const std::vector<std::string_view>& alsoKnown = {});
    /// A new object of the class that the data names, `{ "type": "GearSettings" }`, its fields not yet read.
    /// None, and a note, when there is no such class.
    std::unique_ptr<Described> Make(const Json& from);
    void Note(const Json& at, std::string_view problem);
    /// "expected ..., found ..."
    void NoteUnexpected(const Json& found, std::string_view expected);

    const std::string source;
    /// "cars/taxi.json:12: wheels/size: expected a number, found the text "big""
    std::vector<std::string> errors;

protected:
    /// What lies one step further down, by a name for messages.
    void ReadPart(std::string_view name, const Json& from, const Type& type, void* to);

    /// References to scene objects and components, and to assets: whoever loads these overrides them.
    virtual void ReadReference(const Json& from, const Type& type, void* to);
    virtual void ReadAsset(const Json& from, const Type& type, void* to);

private:
    void ReadValue(const Json& from, const Type& type, void* to);
    void ReadEnum(const Json& from, const Type& type, void* to);
    void ReadList(const Json& from, const Type& type, void* to);
    void ReadMap(const Json& from, const Type& type, void* to);
    void ReadOwned(const Json& from, const Type& type, void* to);

    std::string path;  // of the field that is read now
};
