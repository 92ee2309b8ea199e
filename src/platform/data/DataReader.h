#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "platform/data/Json.h"
#include "platform/data/Type.h"

/// Fills described values from JSON that a person wrote: content files. Unknown fields and wrong values are
/// errors; each is noted with file, line, field and what was expected, and the rest is read all the same.
class DataReader {
public:
    /// `source` is the file as messages name it.
    explicit DataReader(std::string source) : source(std::move(source)) {}
    virtual ~DataReader() = default;

    void Read(const Json& from, const Type& type, void* to);
    /// The fields of a record or component, but for members named in `alsoKnown`, which somebody else reads.
    void ReadFields(const Json& from, const std::vector<Field>& fields, void* to,
                    const std::vector<std::string_view>& alsoKnown = {});
    void Note(const Json& at, std::string_view problem);

    const std::string source;
    /// "content/cars/taxi.json:12: wheels/size: expected a number, found \"big\""
    std::vector<std::string> errors;

protected:
    /// References to scene objects and components, and to assets: whoever loads these overrides them.
    virtual void ReadReference(const Json& from, const Type& type, void* to);
    virtual void ReadAsset(const Json& from, const Type& type, void* to);

private:
    std::string path;  // of the field that is read now
};
