/*
 * Checks the JSON reader from three sides: the values it gives for good text, the message it gives
 * for bad text, and its conduct on text damaged at random. Good text is read through lookups that
 * answer with an empty result where a value is absent or of another kind. Bad text has to end in a
 * JsonError, the one exception these tests catch.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "Damager.h"
#include "platform/data/Json.h"

namespace {

TEST(Json, KeepsValuesOrderAndLines) {
    const Json car = Json::Parse(R"({
        // what the garage shows
        "site": "http://cars.test", // not a comment inside the text
        "wheels": [4, 4.0, 4.5, -1e3],
        "engine": { "kind": "V\u0038 \"big\"", "on": true, "note": null }
    })");
    ASSERT_EQ(car.Members().size(), 3u);
    EXPECT_EQ(car.Members()[0].first, "site");
    EXPECT_EQ(*car.Find("site")->AsText(), "http://cars.test");
    const std::vector<Json>& wheels = car.Find("wheels")->Items();
    EXPECT_EQ(wheels[0].AsInteger(), 4);
    // A number written as 4.0 still counts as an integer because it has no fraction, whereas 4.5
    // below is had through AsNumber alone.
    EXPECT_EQ(wheels[1].AsInteger(), 4);
    EXPECT_EQ(wheels[2].AsInteger(), std::nullopt);
    EXPECT_EQ(wheels[2].AsNumber(), 4.5);
    EXPECT_EQ(wheels[3].AsNumber(), -1000);
    EXPECT_EQ(*car.FindPath("engine.kind")->AsText(), "V8 \"big\"");
    EXPECT_EQ(car.FindPath("engine.on")->AsBool(), true);
    // Kinds are not converted into each other: true does not become 1.
    EXPECT_EQ(car.FindPath("engine.on")->AsNumber(), std::nullopt);
    EXPECT_TRUE(car.FindPath("engine.note")->IsNull());
    // A path that breaks off halfway gives null, so callers need not test each step.
    EXPECT_EQ(car.FindPath("engine.missing.deeper"), nullptr);
    EXPECT_EQ(car.FindPath("engine.on")->line, 5u);
    // A UTF-8 byte order mark and blanks around the value are skipped.
    EXPECT_EQ(*Json::Parse("\xEF\xBB\xBF \"alone\" ").AsText(), "alone");
}

TEST(Json, ErrorsNameTheirLine) {
    // One text is built with an explicit length because it holds a null byte, at which the plain
    // constructor would stop.
    const std::pair<std::string, const char*> cases[] = {
        {"", "car.json:1: there is nothing in it"},
        {"{\n\"a\": 1,\n\"b\": 2,\n\"a\": 3}", "car.json:4: \"a\" stands here twice"},
        {"{\"a\": 1}\n{}", "car.json:2: a comma"},
        {"1]", "car.json:1: there is more after the end"},
        {"{\"a\":\n \"b}\n", "car.json:2: a text has no closing quote"},
        {"{\"a\":\n 1 \"b\": 2}", "car.json:2: a comma"},
        {"{\"a\":\n tru}", "car.json:2: neither"},
        {"{\"a\":\n [1, 2}", "car.json:2: a comma"},
        {"{\"a\":\n [1, 2]", "car.json:2: a comma"},
        {"[1,\n 99999999999999999999999]", "car.json:2: a number"},
        {"{\n\"a\": \"\xFF\"}", "car.json:2: a sign that is not UTF-8"},
        {"{\n\"a\": \"\xC3", "car.json:2: a text has no closing quote"},
        {"{\n\"a\":\n\"1\t2\"}", "car.json:3: a tab"},
        {std::string("\"\0\"", 3), "car.json:1: a tab"},
        {"\x01", "car.json:1: "},
        {std::string(100, '['), "car.json:1: brackets are nested too deeply"},
    };
    for (const auto& [text, message] : cases) {
        try {
            Json::Parse(text, "car.json");
            // Reached when Parse accepts a text that it has to refuse.
            ADD_FAILURE() << text;
        } catch (const JsonError& error) {
            // Comparing just the start pins the file name, the line and the kind of error, and
            // leaves the rest of the wording free.
            EXPECT_THAT(error.what(), testing::StartsWith(message)) << text;
        }
    }
}

TEST(Json, DamagedTextIsReadOrRefused) {
    const std::string text =
        R"({"$type":"Garage","name":"V\u0038 é","cars":[1,-2.5,1e3,true,null,{"a":[[]]}]} // last)";
    int refused = 0;
    for (const int seed : Damager::Seeds(2000)) {
        Damager damager(seed);
        std::string damaged = damager.Damage(text);
        // Odd seeds damage the text a second time, going on with the same Damager.
        if (seed % 2) damaged = damager.Damage(damaged);
        try {
            Json::Parse(damaged);
        } catch (const JsonError&) {
            // Both outcomes are fine for a single text, but any exception other than JsonError
            // escapes from here and fails the test.
            refused++;
        }
    }
    // Guards against damage so mild that the refusing branch is never taken.
    EXPECT_GT(refused, 0);
}

}  // namespace
