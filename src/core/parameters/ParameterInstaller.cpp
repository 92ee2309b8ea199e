#include "core/parameters/ParameterInstaller.h"

#include <fmt/format.h>

#include <cmath>
#include <stdexcept>

#include "core/data/tables/TableReader.h"
#include "core/parameters/GenericParameter.h"
#include "core/save/SaveSystem.h"
#include "core/vocabulary/Chests.h"
#include "core/vocabulary/Driving.h"
#include "core/vocabulary/Levels.h"
#include "core/vocabulary/Races.h"
#include "core/vocabulary/Screens.h"
#include "platform/assets/Assets.h"
#include "platform/data/JsonWriter.h"
#include "platform/injection/Container.h"
#include "platform/log/Log.h"
#include "platform/storage/Files.h"
#include "platform/text/NumberFormat.h"
#include "platform/text/Parse.h"

namespace QuillmereSDK::ParameterSystem {

namespace {

struct Row {
    std::string Name;
    std::string Type;
    ParameterSystem::Kept Kept = Kept::Run;
    std::string Default;  // empty for 0, false and the like
    FIELDS(Name, Type, Kept, Default)
};

// Each type of value as text.

std::string Write(const std::string& text) { return text; }
template <class T>
std::string Write(const std::vector<T>& list) {
    return std::move(JsonWriter().Value(list).text);
}
template <NamedEnum E>
std::string Write(E member) {
    const std::string_view name = NameOf(member);
    return name.empty() ? ToText(static_cast<int>(member)) : std::string(name);
}
template <class T>
    requires std::is_arithmetic_v<T>
std::string Write(T value) {
    return ToText(value);
}

void Read(std::string_view text, std::string& to) { to = text; }
template <class T>
void Read(std::string_view text, std::vector<T>& to) {
    DataReader reader("");
    const Json list = Json::Parse(text);
    if (!list.IsNull()) reader.Read(list, to);
    if (!reader.errors.empty()) throw std::invalid_argument(reader.errors.front());
}
template <NamedEnum E>
void Read(std::string_view text, E& to) {
    std::optional<int> value = EnumNamesOf(to).ValueOf(text);
    if (!value) value = Parse<int>(text);
    if (!value)
        throw std::invalid_argument(fmt::format("there is no {} \"{}\"", EnumNamesOf(to).enumeration, text));
    to = static_cast<E>(*value);
}
template <class T>
    requires std::is_arithmetic_v<T>
void Read(std::string_view text, T& to) {
    // Levels, counts and ids stay far below this, and many of them are added up.
    constexpr double mostWhole = 500'000'000;
    const std::optional<T> value = Parse<T>(text);
    if (!value || (std::is_same_v<T, int> && std::abs(static_cast<double>(*value)) > mostWhole))
        throw std::invalid_argument(fmt::format("expected {}, found \"{}\"", ValueFormat<T>::expected, text));
    to = *value;
}

template <class T>
class Parameter final : public GenericParameter<T> {
public:
    Parameter(const Row& row, T defaultValue)
        : GenericParameter<T>(row.Name, row.Kept, std::move(defaultValue)) {}

    std::string GetAsString() const override { return Write(this->Value()); }
    void SetFromString(std::string_view text) override {
        T value{};
        Read(text, value);
        this->SetValue(std::move(value));
    }
};

template <class T>
std::unique_ptr<ParameterAsset> Install(const Row& row, Container& container) {
    T defaultValue{};
    if (!row.Default.empty()) Read(row.Default, defaultValue);
    auto parameter = std::make_unique<Parameter<T>>(row, std::move(defaultValue));
    container.Bind<GenericParameter<T>, ParameterAsset>(row.Name).To(*parameter);
    return parameter;
}

constexpr struct {
    std::string_view name;
    std::unique_ptr<ParameterAsset> (*install)(const Row&, Container&);
} types[] = {
    {"bool", Install<bool>},
    {"int", Install<int>},
    {"float", Install<float>},
    {"double", Install<double>},
    {"string", Install<std::string>},
    {"list of int", Install<std::vector<int>>},
    {"list of string", Install<std::vector<std::string>>},
    {"CustomizationChestOpenType", Install<CustomizationChestOpenType>},
    {"DriftDirection", Install<DriftDirection>},
    {"LaneType", Install<LaneType>},
    {"LevelMode", Install<LevelMode>},
    {"RaceMode", Install<RaceMode>},
    {"SceneType", Install<SceneType>},
    {"ScreenType", Install<ScreenType>},
};

std::unique_ptr<ParameterAsset> Install(const Row& row, Container& container) {
    for (const auto& type : types) {
        if (type.name == row.Type) return type.install(row, container);
    }
    throw std::invalid_argument(fmt::format("there is no type \"{}\"", row.Type));
}

}  // namespace

void ParameterInstaller::InstallBindings(Container& container) {
    constexpr const char* file = "Parameters.csv";
    TableReader table(file);
    std::vector<Row> rows;
    const std::optional<std::string> text = Files::Read(Assets::Folder() + '/' + file);
    const std::vector<uint32_t> lines = table.ReadRows(text.value_or(""), typeOf<std::vector<Row>>, &rows);
    std::vector<ParameterAsset*> assets;
    for (size_t i = 0; i < rows.size(); i++) {
        try {
            parameters.push_back(Install(rows[i], container));
            assets.push_back(parameters.back().get());
        } catch (const std::exception& error) {
            table.errors.push_back(fmt::format("{}:{}: {}: {}", file, lines[i], rows[i].Name, error.what()));
        }
    }
    for (const std::string& error : table.errors) Log::Error("{}", error);

    // At once, so that nothing can save its first value over the player's.
    Managers::SaveSystem::SetAllTargetParameterAssets(assets);
    Managers::SaveSystem::LoadCommonParameterAssets();
}

ParameterInstaller::~ParameterInstaller() { Managers::SaveSystem::SetAllTargetParameterAssets({}); }

}  // namespace QuillmereSDK::ParameterSystem
