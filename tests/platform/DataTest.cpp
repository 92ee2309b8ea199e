#include <gtest/gtest.h>

#include <glm/gtc/quaternion.hpp>

#include "platform/data/Fields.h"
#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/OrderedMap.h"
#include "platform/drawing/Colour.h"
#include "platform/time/DateTime.h"

namespace {

ENUM(Gear, Reverse = -1, Neutral, First)

/// Reads a value from JSON text and writes it again; empty when it is refused.
template <class T>
std::string Again(std::string_view json) {
    T value{};
    if (!typeOf<T>.read(Json::Parse(json), &value)) return {};
    return JsonWriter().Value(value).text;
}

TEST(Values, AreReadWithinTheirRange) {
    EXPECT_EQ(Again<bool>("true"), "true");
    EXPECT_EQ(Again<bool>("1"), "");
    EXPECT_EQ(Again<uint8_t>("255"), "255");
    EXPECT_EQ(Again<uint8_t>("256"), "");
    EXPECT_EQ(Again<uint32_t>("-1"), "");
    EXPECT_EQ(Again<int>("3.0"), "3");
    EXPECT_EQ(Again<int>("3.5"), "");
    EXPECT_EQ(Again<int>("2147483648"), "");
    EXPECT_EQ(Again<int64_t>("9223372036854775807"), "9223372036854775807");
    EXPECT_EQ(Again<float>("1"), "1.0");
    EXPECT_EQ(Again<float>("0.1"), "0.1");
    EXPECT_EQ(Again<float>("1e300"), "");
    EXPECT_EQ(Again<glm::vec3>("[1, 2.5, 3]"), "[1.0,2.5,3.0]");
    EXPECT_EQ(Again<glm::vec3>("[1, 2]"), "");
    EXPECT_EQ(Again<Colour>("\"#ff8000\""), "\"#FF8000FF\"");
    EXPECT_EQ(Again<DateTime>("\"2024-03-05T07:08:09.5Z\""), "\"2024-03-05T07:08:09.5Z\"");
    EXPECT_EQ(Again<DateTime>("\"2024-13-05\""), "");
    EXPECT_EQ(Again<TimeSpan>("\"-1.02:03:04.5\""), "\"-1.02:03:04.5\"");
    EXPECT_EQ(Again<TimeSpan>("\"00:90:00\""), "");
    EXPECT_EQ(Again<Gear>("\"Reverse\""), "\"Reverse\"");
    EXPECT_EQ(Again<Gear>("1"), "\"First\"");
    EXPECT_EQ(Again<Gear>("\"Second\""), "");
}

TEST(Values, RotationsLeanNodAndHead) {
    glm::quat rotation;
    for (const glm::vec3 angles : {glm::vec3(10, 20, 30), glm::vec3(-80, 170, -100), glm::vec3(90, 40, 0)}) {
        JsonWriter json;
        ASSERT_TRUE(typeOf<glm::quat>.read(Json::Parse(json.Value(angles).text), &rotation));
        glm::vec3 again;
        ASSERT_TRUE(typeOf<glm::vec3>.read(Json::Parse(JsonWriter().Value(rotation).text), &again));
        EXPECT_LT(glm::distance(angles, again), 0.1f) << json.text;
    }
    ASSERT_TRUE(typeOf<glm::quat>.read(Json::Parse("[0, 90, 0]"), &rotation));
    EXPECT_LT(glm::distance(rotation * glm::vec3(0, 0, 1), glm::vec3(1, 0, 0)), 1e-5f);
}

struct Wheel {
    int size = 17;
    std::optional<float> pressure;
    FIELDS(size, pressure)
};
struct Car {
    std::string name = "Taxi";
    std::vector<Wheel> wheels{{}, {18, 2.5f}};
    OrderedMap<Gear, int> ratios{{Gear::First, 4}, {Gear::Reverse, 3}};
    FIELDS(name, wheels, ratios)
};

TEST(JsonWriter, WritesByHandAndWhatIsDescribed) {
    JsonWriter json;
    json.BeginObject().Member("user", "Ann \"A\"\n\x01").Member("coins", 5).Member("car", Car());
    json.Name("list").BeginList().Value(true).Null().EndList().EndObject();
    EXPECT_EQ(json.text,
              R"({"user":"Ann \"A\"\n\u0001","coins":5,)"
              R"("car":{"name":"Taxi","wheels":[{"size":17,"pressure":null},{"size":18,"pressure":2.5}],)"
              R"("ratios":{"First":4,"Reverse":3}},"list":[true,null]})");
}

TEST(JsonWriter, NeverWritesWhatReadersRefuse) {
    JsonWriter json;
    json.BeginList().Value("half \xC3").Value("\xFFwhole é").Value(NAN).Value(INFINITY).EndList();
    const Json again = Json::Parse(json.text);
    EXPECT_EQ(*again.Items()[0].AsText(), "half \uFFFD");
    EXPECT_EQ(*again.Items()[1].AsText(), "\uFFFDwhole é");
    EXPECT_EQ(again.Items()[2].AsNumber(), 0);
}

TEST(OrderedMap, KeepsItsOrder) {
    OrderedMap<std::string, int> stock{{"wheel", 4}, {"door", 2}, {"horn", 1}};
    int& wheels = stock["wheel"];
    for (int i = 0; i < 5000; i++) stock["bolt " + std::to_string(i * 7919 % 5000)] = i;
    wheels++;
    EXPECT_EQ(*stock.Find("wheel"), 5);
    EXPECT_EQ(*stock.Find("bolt 2919"), 1);
    EXPECT_TRUE(stock.Erase("door"));
    EXPECT_FALSE(stock.Erase("door"));
    stock["door"] = 3;
    const OrderedMap<std::string, int> copy = stock;
    std::vector<std::string> keys;
    for (const auto& [key, value] : copy) keys.push_back(key);
    EXPECT_EQ(keys.size(), 5003u);
    EXPECT_EQ(keys[1], "horn");
    EXPECT_EQ(keys.back(), "door");
}

}  // namespace
