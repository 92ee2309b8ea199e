/*
 * Tests how described C++ types travel to and from text, and how they are copied. Field lists
 * given by macros drive it all: the reader notes errors and goes on, records carry class names and
 * are strict about them, and messages leave out unset fields and tolerate additions. Sample types
 * with telling defaults are shared by the tests, so changing a default also changes several
 * expected texts. The last tests cover inherited fields, the mapping of references in copies, and
 * the map that remembers the order of insertion.
 */
#include <gtest/gtest.h>

#include <glm/gtc/quaternion.hpp>

#include "platform/data/Copier.h"
#include "platform/data/DataReader.h"
#include "platform/data/Fields.h"
#include "platform/data/Json.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/OrderedMap.h"
#include "platform/data/Records.h"
#include "platform/data/Registry.h"
#include "platform/drawing/Colour.h"
#include "platform/objects/Ref.h"
#include "platform/objects/RefType.h"
#include "platform/time/DateTime.h"

namespace {

// The values are -1, 0 and 1, so the number 1 reads as First.
ENUM(Gear, Reverse = -1, Neutral, First)

/// Reads a value from JSON text and writes it again; empty when it is refused.
template <class T>
std::string Again(std::string_view json) {
    // The value starts out zeroed, and a refusal gives an empty string, which no accepted value is
    // written as.
    T value{};
    if (!typeOf<T>.read(Json::Parse(json), &value)) return {};
    return JsonWriter().Value(value).text;
}

TEST(Values, AreReadWithinTheirRange) {
    EXPECT_EQ(Again<bool>("true"), "true");
    EXPECT_EQ(Again<bool>("1"), "");
    // 255 is the largest value that fits; 256 is refused instead of wrapping round to 0.
    EXPECT_EQ(Again<uint8_t>("255"), "255");
    EXPECT_EQ(Again<uint8_t>("256"), "");
    EXPECT_EQ(Again<uint32_t>("-1"), "");
    // A number with a point is accepted for a whole one as long as nothing would be lost: 3.0 is,
    // 3.5 is not.
    EXPECT_EQ(Again<int>("3.0"), "3");
    EXPECT_EQ(Again<int>("3.5"), "");
    EXPECT_EQ(Again<int>("2147483648"), "");
    // This can't have passed through a double, which would have rounded it up to
    // 9223372036854775808.
    EXPECT_EQ(Again<int64_t>("9223372036854775807"), "9223372036854775807");
    EXPECT_EQ(Again<float>("1"), "1.0");
    EXPECT_EQ(Again<float>("0.1"), "0.1");
    EXPECT_EQ(Again<float>("1e300"), "");
    EXPECT_EQ(Again<glm::vec3>("[1, 2.5, 3]"), "[1.0,2.5,3.0]");
    EXPECT_EQ(Again<glm::vec3>("[1, 2]"), "");
    // Without an alpha part the colour is opaque, and writing always spells out all four parts in
    // capitals.
    EXPECT_EQ(Again<Colour>("\"#ff8000\""), "\"#FF8000FF\"");
    EXPECT_EQ(Again<DateTime>("\"2024-03-05T07:08:09.5Z\""), "\"2024-03-05T07:08:09.5Z\"");
    EXPECT_EQ(Again<DateTime>("\"2024-13-05\""), "");
    EXPECT_EQ(Again<TimeSpan>("\"-1.02:03:04.5\""), "\"-1.02:03:04.5\"");
    // Minutes end at 59; ninety of them are not carried over into an hour.
    EXPECT_EQ(Again<TimeSpan>("\"00:90:00\""), "");
    EXPECT_EQ(Again<Gear>("\"Reverse\""), "\"Reverse\"");
    EXPECT_EQ(Again<Gear>("1"), "\"First\"");
    EXPECT_EQ(Again<Gear>("\"Second\""), "");
}

TEST(Values, RotationsLeanNodAndHead) {
    glm::quat rotation;
    // In the last case x is 90, where y and z turn about the same axis and many pairs give one
    // rotation. Reading it back must settle on the pair with z = 0.
    for (const glm::vec3 angles : {glm::vec3(10, 20, 30), glm::vec3(-80, 170, -100), glm::vec3(90, 40, 0)}) {
        JsonWriter json;
        ASSERT_TRUE(typeOf<glm::quat>.read(Json::Parse(json.Value(angles).text), &rotation));
        glm::vec3 again;
        ASSERT_TRUE(typeOf<glm::vec3>.read(Json::Parse(JsonWriter().Value(rotation).text), &again));
        EXPECT_LT(glm::distance(angles, again), 0.1f) << json.text;
    }
    ASSERT_TRUE(typeOf<glm::quat>.read(Json::Parse("[0, 90, 0]"), &rotation));
    // A quarter turn about y takes the z axis to the x axis, which fixes the sense of rotation;
    // the round trips above would also pass with the opposite one.
    EXPECT_LT(glm::distance(rotation * glm::vec3(0, 0, 1), glm::vec3(1, 0, 0)), 1e-5f);
}

// SAVED_AS gives the name that records write as "$type"; without it the full C++ name with its
// namespace would be used, as happens for Gear.
struct Wheel {
    int size = 17;
    std::optional<float> pressure;
    FIELDS(size, pressure)
    SAVED_AS("Wheel")
};
struct Car {
    std::string name = "Taxi";
    std::vector<Wheel> wheels{{}, {18, 2.5f}};
    // First is put before Reverse, against the order of their values, so that a map which sorted
    // its keys would show up in the expected texts.
    OrderedMap<Gear, int> ratios{{Gear::First, 4}, {Gear::Reverse, 3}};
    FIELDS(name, wheels, ratios)
    SAVED_AS("Car")
};

struct Strategy : Described {};
struct Named {
    virtual ~Named() = default;
    std::string name;
};
// Strategy is the second base, behind one that has data, so a Strategy pointer doesn't point to
// the start of the object. Code that makes or fills objects by class name has to convert pointers
// properly.
struct CoinStrategy : Named, Strategy {
    int coins = 10;
    FIELDS(coins)
    SAVED_AS("CoinStrategy")
};
REGISTER(CoinStrategy)
struct GemCase : Described {};
// Registered and described but not derived from Strategy, so it serves as the class that is known
// and still refused.
REGISTER(GemCase)

struct Garage {
    Gear gear = Gear::Neutral;
    uint8_t places = 3;
    std::vector<Car> cars;
    OrderedMap<int, std::string> signs;
    std::shared_ptr<Strategy> strategy, second;
    FIELDS(gear, places, cars, signs, strategy, second)
    SAVED_AS("Garage")
};

TEST(DataReader, FillsRecords) {
    DataReader reader("garage.json");
    Garage garage;
    reader.Read(Json::Parse(R"({
        "gear": "First",
        "cars": [{"name": "Van", "wheels": [{"pressure": 3}], "ratios": {"Neutral": 0}}, {}],
        "signs": {"7": "seven", "-1": "minus one"},
        "strategy": {"type": "CoinStrategy", "coins": 25}
    })"),
                garage);
    EXPECT_EQ(reader.errors, std::vector<std::string>());
    // A list or map in the text replaces the default one: the Van has one wheel, not three, and
    // one ratio. Its wheel still starts from the defaults, hence size 17, and the empty second car
    // keeps everything. The strategy is written without its class name.
    EXPECT_EQ(JsonWriter().Value(garage).text,
              R"({"gear":"First","places":3,"cars":[)"
              R"({"name":"Van","wheels":[{"size":17,"pressure":3.0}],"ratios":{"Neutral":0}},)"
              R"({"name":"Taxi","wheels":[{"size":17,"pressure":null},{"size":18,"pressure":2.5}],)"
              R"("ratios":{"First":4,"Reverse":3}}],)"
              R"("signs":{"7":"seven","-1":"minus one"},"strategy":{"coins":25},"second":null})");
}

TEST(DataReader, NotesEachErrorAndReadsOn) {
    DataReader reader("garage.json");
    Garage garage;
    reader.Read(Json::Parse(R"({
        "gear": "Frist",
        "places": 300,
        "cars": [{}, {"wheels": {}}, {"wheels": [{"size": "big"}], "nmae": 1}],
        "signs": {"x": "y"},
        "strategy": {"type": "ConStrategy"},
        "second": {"type": "GemCase"},
        "strategy2": {"coins": 1}
    })"),
                garage);
    const std::vector<std::string> expected = {
        "garage.json:2: gear: expected Reverse, Neutral, First, found the text \"Frist\"; did you mean "
        "First?",
        "garage.json:3: places: expected a whole number from 0 to 255, found 300",
        "garage.json:4: cars/1/wheels: expected a list, found an object",
        "garage.json:4: cars/2/wheels/0/size: expected a whole number from -2147483648 to 2147483647, found "
        "the text "
        "\"big\"",
        "garage.json:4: cars/2: there is no field \"nmae\"; did you mean name?",
        "garage.json:5: signs: expected a whole number from -2147483648 to 2147483647 as a key, found \"x\"",
        "garage.json:6: strategy: no class is called ConStrategy, or more than one; did you mean "
        "CoinStrategy?",
        "garage.json:7: second: (anonymous namespace)::GemCase is no (anonymous namespace)::Strategy",
        "garage.json:8: there is no field \"strategy2\"; did you mean strategy?",
    };
    EXPECT_EQ(reader.errors, expected);
    // A refused value leaves the field alone, so places is 3 and not 300 cut down to a byte, which
    // would be 44.
    EXPECT_EQ(garage.places, 3);
    // Cars with errors inside still take their place in the list, so later indices such as cars/2
    // stay true to the text.
    EXPECT_EQ(garage.cars.size(), 3u);
}

TEST(JsonWriter, WritesByHandAndWhatIsDescribed) {
    JsonWriter json;
    json.BeginObject().Member("user", "Ann \"A\"\n\x01").Member("coins", 5).Member("car", Car());
    // Null and true follow each other without any separator being asked for; the writer puts in
    // the commas itself.
    json.Name("list").BeginList().Value(true).Null().EndList().EndObject();
    EXPECT_EQ(json.text,
              R"({"user":"Ann \"A\"\n\u0001","coins":5,)"
              R"("car":{"name":"Taxi","wheels":[{"size":17,"pressure":null},{"size":18,"pressure":2.5}],)"
              R"("ratios":{"First":4,"Reverse":3}},"list":[true,null]})");
}

TEST(JsonWriter, NeverWritesWhatReadersRefuse) {
    JsonWriter json;
    // A lone lead byte at the end and a byte that can't occur in UTF-8 each become U+FFFD, while
    // the valid é stays. JSON has no form for NAN or INFINITY; NAN comes back as 0.
    json.BeginList().Value("half \xC3").Value("\xFFwhole é").Value(NAN).Value(INFINITY).EndList();
    const Json again = Json::Parse(json.text);
    EXPECT_EQ(*again.Items()[0].AsText(), "half \uFFFD");
    EXPECT_EQ(*again.Items()[1].AsText(), "\uFFFDwhole é");
    EXPECT_EQ(again.Items()[2].AsNumber(), 0);
}

TEST(Records, HaveOneExactText) {
    Garage garage;
    garage.gear = Gear::First;
    garage.cars.resize(1);
    garage.signs = {{7, "seven"}};
    garage.strategy = std::make_shared<CoinStrategy>();
    const std::string text = WriteRecord(garage);
    // Records differ from plain JSON output: objects, lists and maps state their type, lists move
    // into "$values", and an enum value is a number, gear being 1, though enum keys of a map
    // remain names.
    EXPECT_EQ(text,
              R"({"$type":"Garage","gear":1,"places":3,)"
              R"("cars":{"$type":"List<Car>","$values":[)"
              R"({"$type":"Car","name":"Taxi",)"
              R"("wheels":{"$type":"List<Wheel>","$values":[)"
              R"({"$type":"Wheel","size":17,"pressure":null},)"
              R"({"$type":"Wheel","size":18,"pressure":2.5}]},)"
              R"("ratios":{"$type":"Map<(anonymous namespace)::Gear, Integer>","First":4,"Reverse":3}}]},)"
              R"("signs":{"$type":"Map<Integer, Text>","7":"seven"},)"
              R"("strategy":{"$type":"CoinStrategy","coins":10},"second":null})");
    // Reading and writing again must give the same text to the last character, so field order, map
    // order and number format are all part of the format.
    EXPECT_EQ(WriteRecord(ReadRecord<Garage>(text)), text);
    EXPECT_EQ(WriteRecord(5), "5");
    EXPECT_EQ(WriteRecord(std::string("five")), "\"five\"");
    EXPECT_EQ(ReadRecord<float>("5"), 5);
}

TEST(Records, TakeOlderAndNewerOnesButNoOtherClasses) {
    constexpr std::string_view wheel = R"({"$type": "Wheel", )";
    // A field the class doesn't have is skipped, and null for a plain number leaves the default of
    // 17.
    EXPECT_EQ(ReadRecord<Wheel>(std::string(wheel) + R"("colour": 3, "pressure": 2})").size, 17);
    EXPECT_EQ(ReadRecord<Wheel>(std::string(wheel) + R"("size": null})").size, 17);
    const std::string garage = R"({"$type": "Garage", )";
    // Returns the message of the error, or an empty string if none was thrown, so comparing with
    // "" tells whether the text was refused.
    const auto error = [](auto read) -> std::string {
        try {
            read();
        } catch (const JsonError& error) {
            return error.what();
        }
        return "";
    };
    EXPECT_EQ(error([&] { ReadRecord<Wheel>(std::string(wheel) + R"("size": "big"})", "Wheel"); }),
              "Wheel:1: expected a whole number from -2147483648 to 2147483647, found the text \"big\"");
    // Among these are a missing or non-text "$type", a record of another class, a registered class
    // that is no Strategy, and a list whose stated element type is not Car.
    for (const std::string& refused :
         {std::string("{}"), std::string("[]"), std::string("{\"$type\": 5}"),
          std::string(wheel) + "\"size\": 1}",
          garage + R"("strategy": {"$type": "(anonymous namespace)::GemCase"}})",
          garage + R"("strategy": {"$type": "std::string"}})", garage + R"("cars": [])",
          garage + R"("cars": {"$type": "List<Integer>", "$values": [5]}})"}) {
        EXPECT_NE(error([&] { ReadRecord<Garage>(refused); }), "") << refused;
    }
}

// The field names become message names by lowering just the first letter: Display_name turns into
// display_name and FirstGear into firstGear.
struct Player {
    std::optional<std::string> Display_name, Rank;
    std::optional<int> Level;
    std::optional<Gear> FirstGear;
    std::optional<std::vector<std::string>> Friends;
    std::optional<Wheel> Best_wheel;
    FIELDS(Display_name, Rank, Level, FirstGear, Friends, Best_wheel)
};

TEST(Messages, LeaveOutWhatIsUnset) {
    EXPECT_EQ(WriteMessage(Player()), "{}");
    const std::string text =
        R"({"display_name":"","level":0,"firstGear":"First","friends":[],"best_wheel":{"size":17}})";
    // Empty text, 0 and an empty list are set values and must be written; Rank isn't set and is
    // left out. Friends needs the double braces, since a single pair would leave the optional
    // unset.
    EXPECT_EQ(WriteMessage(Player{.Display_name = "",
                                  .Level = 0,
                                  .FirstGear = Gear::First,
                                  .Friends = {{}},
                                  .Best_wheel = Wheel()}),
              text);
    EXPECT_EQ(WriteMessage(ReadMessage<Player>(Json::Parse(text))), text);
    const std::string anything = R"([{"a":null,"b":[true,1,2.5]},"c"])";
    EXPECT_EQ(JsonWriter().Value(Json::Parse(anything)).text, anything);
}

TEST(Messages, TakeWhatServicesAddButNoWrongValues) {
    const auto read = [](std::string_view text) { return ReadMessage<Player>(Json::Parse(text)); };
    // The unknown "new" is ignored and null means unset. Numbers and text convert both ways: "12"
    // becomes the level 12, and 25 becomes the text "25".
    const Player player = read(R"({"new": {}, "display_name": null, "level": "12", "friends": ["a", 25]})");
    EXPECT_FALSE(player.Display_name);
    EXPECT_EQ(player.Level, 12);
    EXPECT_EQ(player.Friends, (std::vector<std::string>{"a", "25"}));
    for (const char* wrong : {"[]", "\"text\"", R"({"display_name": {}})", R"({"level": "high"})",
                              R"({"friends": {}})", R"({"friends": [{}]})", R"({"best_wheel": []})"}) {
        EXPECT_THROW(read(wrong), JsonError) << wrong;
    }
}

// load is private, as class members are by default, so the field list has to reach it from inside
// the class.
class Trailer {
    int load = 5;
    FIELDS(load)
};
struct LongTrailer : Trailer {
    int axles = 3;
    FIELDS_AFTER(Trailer, axles)
};
// FIELDS instead of FIELDS_AFTER says nothing of the base's load; HasOneMark is false here, which
// lets such a slip be caught while compiling.
struct Forgetful : Trailer {
    int axles = 3;
    FIELDS(axles)
};

TEST(Fields, MayBePrivateAndGoOnFromTheBase) {
    EXPECT_EQ(JsonWriter().Value(LongTrailer()).text, R"({"load":5,"axles":3})");
    static_assert(FieldCollector::HasOneMark<LongTrailer> && !FieldCollector::HasOneMark<Forgetful>);
}

struct Truck : Referable {
    Ref<Truck> trailer;
    std::vector<Ref<Truck>> convoy;
    OrderedMap<std::string, std::shared_ptr<Strategy>> strategies;
    FIELDS(trailer, convoy, strategies)
};
REGISTER(Truck)

TEST(Copier, CopiesWhatIsOwnedAndMapsReferences) {
    struct ToCopy : Copier {
        Described* original;
        Described* copy;
        // Decides where each copied reference points: what referred to the original now refers to
        // the copy, and anything else, null included, stays the same.
        Described* Counterpart(Described* target) const override {
            return target == original ? copy : target;
        }
    };
    Truck original, copy, other;
    original.trailer = &other;
    original.convoy = {&original, nullptr, &other};
    const auto coins = std::make_shared<CoinStrategy>();
    coins->coins = 7;
    original.strategies["a"] = coins;
    ToCopy copier;
    // Both pointers start out uninitialised and must be set before CopyObject calls Counterpart.
    copier.original = &original;
    copier.copy = &copy;
    copier.CopyObject(original, copy);
    EXPECT_EQ(copy.trailer, &other);
    ASSERT_EQ(copy.convoy.size(), 3u);
    EXPECT_EQ(copy.convoy[0], &copy);
    EXPECT_EQ(copy.convoy[1], nullptr);
    coins->coins = 8;
    // The strategy is owned, so it was copied with its 7 coins; the later change to 8 on the
    // original doesn't reach it.
    EXPECT_EQ(static_cast<CoinStrategy&>(**copy.strategies.Find("a")).coins, 7);
}

TEST(OrderedMap, KeepsItsOrder) {
    OrderedMap<std::string, int> stock{{"wheel", 4}, {"door", 2}, {"horn", 1}};
    // This reference is used again after 5000 insertions, so entries must not move in memory as
    // the map grows.
    int& wheels = stock["wheel"];
    // 7919 and 5000 share no factor, so i * 7919 % 5000 takes every value from 0 to 4999 once, in
    // a scattered order. For i = 1 it gives 2919, which is looked up below.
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
    // wheel, horn, 5000 bolts and the door make 5003. Erasing door moved horn up to index 1, and
    // adding it again put it at the end, not in its old place.
    EXPECT_EQ(keys.size(), 5003u);
    EXPECT_EQ(keys[1], "horn");
    EXPECT_EQ(keys.back(), "door");
}

}  // namespace
