#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>

#include "core/parameters/GenericParameter.h"
#include "platform/data/Fields.h"
#include "platform/injection/Container.h"

namespace QuillmereSDK::ParameterSystem {

/// A line of `content/parameters/`.
struct ParameterRow {
    std::string Name;
    std::string Type;
    ParameterSystem::Kept Kept = Kept::Run;
    std::string Default;  // empty for 0, false and the like
    FIELDS(Name, Type, Kept, Default)
};

/// A type of value as text: `Write`, and `Read`, which throws a std::invalid_argument when it is no such
/// value.
template <class T>
struct ParameterText;

std::string WriteMember(const EnumNames& names, int value);
int ReadMember(const EnumNames& names, std::string_view text);

template <NamedEnum E>
struct ParameterText<E> {
    static std::string Write(E member) { return WriteMember(EnumNamesOf(member), static_cast<int>(member)); }
    static E Read(std::string_view text) { return static_cast<E>(ReadMember(EnumNamesOf(E{}), text)); }
};

template <class T>
class Parameter final : public GenericParameter<T> {
public:
    Parameter(const ParameterRow& row, T defaultValue)
        : GenericParameter<T>(row.Name, row.Kept, std::move(defaultValue)) {}

    std::string GetAsString() const override { return ParameterText<T>::Write(this->Value()); }
    void SetFromString(std::string_view text) override { this->SetValue(ParameterText<T>::Read(text)); }
};

/// The types that parameters can have, by the names that `content/parameters/` has for them.
using InstallParameter = std::unique_ptr<ParameterAsset> (*)(const ParameterRow&, Container&);
std::map<std::string_view, InstallParameter>& ParameterTypes();

template <class T>
struct ParameterType {
    explicit ParameterType(std::string_view name) { ParameterTypes()[name] = Install; }

    static std::unique_ptr<ParameterAsset> Install(const ParameterRow& row, Container& container) {
        T defaultValue = row.Default.empty() ? T{} : ParameterText<T>::Read(row.Default);
        auto parameter = std::make_unique<Parameter<T>>(row, std::move(defaultValue));
        container.Bind<GenericParameter<T>, ParameterAsset>(row.Name).To(*parameter);
        return parameter;
    }
};

}  // namespace QuillmereSDK::ParameterSystem

/// Lets parameters hold an enumeration. Stands once, in a source file of the part of the game that owns it.
#define PARAMETER_TYPE(Enumeration)                                                                      \
    static const QuillmereSDK::ParameterSystem::ParameterType<Enumeration> parameterTypeOf##Enumeration( \
        #Enumeration);
