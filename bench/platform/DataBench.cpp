/*
 * Times how tables and saves become text and come back, and how a table is copied. The structs
 * name their fields through macros, and their default values are the test data. The big table goes
 * through JSON, while a single row goes through the record format. Texts to be read are written
 * once before the loop by the matching writer, so that writing is not timed with reading.
 */
#include <benchmark/benchmark.h>

#include "platform/data/Copier.h"
#include "platform/data/DataReader.h"
#include "platform/data/Fields.h"
#include "platform/data/JsonWriter.h"
#include "platform/data/Records.h"
#include "platform/data/Registry.h"

namespace {
struct Price {
    std::string currency = "coins";
    int64_t amount = 1500;
    FIELDS(currency, amount)
    SAVED_AS("Price")
};
struct Row {
    std::string id = "car_taxi_yellow_07";
    float speed = 12.5f, weight = 1350;
    int level = 7;
    bool isRare = false;
    std::vector<int> upgrades{1, 2, 3, 5, 8};
    Price price;
    FIELDS(id, speed, weight, level, isRare, upgrades, price)
    SAVED_AS("Row")
};
struct Table : Described {
    std::vector<Row> rows;
    FIELDS(rows)
};
REGISTER(Table)

/// About 1 MB as content.
Table BigTable() {
    Table table;
    // Each row is a default `Row`, so a change to the defaults above also changes the size of the
    // text and the times.
    table.rows.resize(7000);
    return table;
}

void ParseContent(benchmark::State& state) {
    const std::string text = JsonWriter().Value(BigTable()).text;
    for (auto _ : state) benchmark::DoNotOptimize(Json::Parse(text));
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ParseContent)->Unit(benchmark::kMillisecond);

void ReadContent(benchmark::State& state) {
    const std::string text = JsonWriter().Value(BigTable()).text;
    for (auto _ : state) {
        // New in each round, so that reading starts from an empty table and its growth is timed
        // too. Parsing is inside the loop as well; compare with `ParseContent` to see the share of
        // the reader.
        Table table;
        DataReader("table").Read(Json::Parse(text), table);
        benchmark::DoNotOptimize(table);
    }
    state.SetBytesProcessed(state.iterations() * text.size());
}
BENCHMARK(ReadContent)->Unit(benchmark::kMillisecond);

void WriteSave(benchmark::State& state) {
    const Row row;
    for (auto _ : state) benchmark::DoNotOptimize(WriteRecord(row));
}
BENCHMARK(WriteSave);

void ReadSave(benchmark::State& state) {
    const std::string text = WriteRecord(Row());
    for (auto _ : state) benchmark::DoNotOptimize(ReadRecord<Row>(text));
}
BENCHMARK(ReadSave);

/// 7000 records of 8 fields.
void CopyTable(benchmark::State& state) {
    const Table table = BigTable();
    Table copy;
    for (auto _ : state) Copier().CopyObject(table, copy);
}
BENCHMARK(CopyTable)->Unit(benchmark::kMicrosecond);
}  // namespace
