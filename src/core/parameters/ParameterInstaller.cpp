/*
 * Builds the game's parameters from the CSV tables in the content folder and hands them to the
 * save system. Each row names a type, and the map of types leads from that name to the function
 * that creates the parameter. The templates at the top turn values into text and back, and throw
 * on text that doesn't fit. The installer must outlive the save system's use of the parameters,
 * which sees them through plain pointers.
 */
#include "core/parameters/ParameterInstaller.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "core/data/tables/TableReader.h"
#include "core/parameters/ParameterType.h"
#include "core/save/SaveSystem.h"
#include "platform/assets/Assets.h"
#include "platform/data/JsonWriter.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"
#include "platform/text/NumberFormat.h"
#include "platform/text/Parse.h"

namespace QuillmereSDK::ParameterSystem {

// The plain types. Enumerations stand with their owners.

template <class T>
    requires std::is_arithmetic_v<T>
struct ParameterText<T> {
    static std::string Write(T value) { return ToText(value); }
    static T Read(std::string_view text) {
        // Levels, counts and ids stay far below this, and many of them are added up.
        constexpr double mostWhole = 500'000'000;
        const std::optional<T> value = Parse<T>(text);
        // The limit holds for int alone and includes its bound: "500000000" is read, "500000001"
        // throws. The cast comes before `abs`, because the lowest int has no positive counterpart.
        if (!value || (std::is_same_v<T, int> && std::abs(static_cast<double>(*value)) > mostWhole))
            throw std::invalid_argument(
                fmt::format("expected {}, found \"{}\"", ValueFormat<T>::expected, text));
        return *value;
    }
};
template <>
struct ParameterText<std::string> {
    static std::string Write(const std::string& text) { return text; }
    static std::string Read(std::string_view text) { return std::string(text); }
};
template <class T>
struct ParameterText<std::vector<T>> {
    static std::string Write(const std::vector<T>& list) { return std::move(JsonWriter().Value(list).text); }
    static std::vector<T> Read(std::string_view text) {
        std::vector<T> list;
        DataReader reader("");
        const Json content = Json::Parse(text);
        // A JSON null gives an empty list. Of several errors only the first reaches the caller.
        if (!content.IsNull()) reader.Read(content, list);
        if (!reader.errors.empty()) throw std::invalid_argument(reader.errors.front());
        return list;
    }
};

// A value without a name is written as its number, which `ReadMember` takes back: an unnamed 7
// becomes "7" and is read as 7.
std::string WriteMember(const EnumNames& names, int value) {
    const std::string_view name = names.NameOf(value);
    return name.empty() ? ToText(value) : std::string(name);
}

int ReadMember(const EnumNames& names, std::string_view text) {
    std::optional<int> value = names.ValueOf(text);
    // Names come first, then numbers. A number is accepted even if no member has it.
    if (!value) value = Parse<int>(text);
    if (!value) throw std::invalid_argument(fmt::format("there is no {} \"{}\"", names.enumeration, text));
    return *value;
}

std::map<std::string_view, InstallParameter>& ParameterTypes() {
    // Made at the first call, so it is ready for whoever asks, even during static initialisation.
    // The keys are views: the text behind an added one must live as long as the map.
    static std::map<std::string_view, InstallParameter> types = {
        {"bool", ParameterType<bool>::Install},
        {"int", ParameterType<int>::Install},
        {"float", ParameterType<float>::Install},
        {"double", ParameterType<double>::Install},
        {"string", ParameterType<std::string>::Install},
        {"list of int", ParameterType<std::vector<int>>::Install},
        {"list of string", ParameterType<std::vector<std::string>>::Install},
    };
    return types;
}

void ParameterInstaller::InstallBindings(Container& container) {
    for (const std::string& key : Assets::List("parameters", ".csv")) ReadFile(key + ".csv", container);
    if (parameters.empty()) Log::Error("There are no parameters in {}/parameters", Assets::Folder());

    // At once, so that nothing can save its first value over the player's.
    std::vector<ParameterAsset*> assets;
    // Plain pointers; `parameters` stays the owner.
    for (const auto& parameter : parameters) assets.push_back(parameter.get());
    container.Bind<ParameterInstaller>().To(*this);
    Managers::SaveSystem::SetAllTargetParameterAssets(assets);
    Managers::SaveSystem::LoadCommonParameterAssets();
}

void ParameterInstaller::ReadFile(const std::string& file, Container& container) {
    TableReader table(file);
    std::vector<ParameterRow> rows;
    // A file that can't be read counts as empty text and so adds no parameters.
    const std::optional<std::string> text = Files::Read(Assets::Folder() + '/' + file);
    const std::vector<uint32_t> lines =
        table.ReadRows(text.value_or(""), typeOf<std::vector<ParameterRow>>, &rows);
    for (size_t i = 0; i < rows.size(); i++) {
        const ParameterRow& row = rows[i];
        try {
            const auto type = ParameterTypes().find(row.Type);
            if (type == ParameterTypes().end())
                throw std::invalid_argument(fmt::format("there is no type \"{}\"", row.Type));
            // Looks through the parameters of earlier files too, so a name is unique across all
            // tables and the first row with it wins.
            const bool isTaken = std::ranges::any_of(
                parameters, [&](const auto& other) { return other->SaveKey == row.Name; });
            if (isTaken) throw std::invalid_argument("there is a parameter of this name already");
            parameters.push_back(type->second(row, container));
        } catch (const std::exception& error) {
            // A bad row is left out and the loop goes on. `lines` runs parallel to `rows`, so the
            // message can point to the row's place in the file.
            table.errors.push_back(fmt::format("{}:{}: {}: {}", file, lines[i], row.Name, error.what()));
        }
    }
    for (const std::string& error : table.errors) Log::Error("{}", error);
}

// The body of a destructor runs before the members are destroyed, so the save system lets go of
// the pointers while they are still valid.
ParameterInstaller::~ParameterInstaller() { Managers::SaveSystem::SetAllTargetParameterAssets({}); }

}  // namespace QuillmereSDK::ParameterSystem
