// Reading and writing a record of the save file's size and shape, beside nlohmann's own parse and dump of the
// same text.
#include <benchmark/benchmark.h>

#include <nlohmann/json.hpp>

#include "engine/json/Json.h"

namespace Engine {
namespace {

// Stands for one saved entry of mixed member kinds. Here expires goes out as Unix seconds, while
// Section::endDate keeps the default date form, so both ways of writing dates are measured.
struct Row {
    int kind = 3;
    int count = 250;
    DateTime expires{2026, 5, 1};
    std::string id = "semi_unique_level_0123";
    float progress = 0.35f;
    bool claimed = true;
    static constexpr auto Fields() {
        return FieldList(Field("k", &Row::kind), Field("c", &Row::count),
                         Field("e", &Row::expires, AsUnixSeconds), Field("id", &Row::id),
                         Field("p", &Row::progress), Field("cl", &Row::claimed));
    }
};

// Each section holds 22 rows: 20 in the list and two in the map. With name left unset, an empty
// optional is part of the load too.
struct Section {
    int state = 1;
    DateTime endDate{2026, 6, 1};
    std::vector<Row> rows = std::vector<Row>(20);
    std::map<std::string, Row> byName{{"all", {}}, {"world", {}}};
    std::optional<std::string> name;
    static constexpr auto Fields() {
        return FieldList(Field("state", &Section::state), Field("endDate", &Section::endDate),
                         Field("rows", &Section::rows), Field("byName", &Section::byName),
                         Field("name", &Section::name));
    }
};

// 20 sections of 22 rows make 440 rows, which sets the size of the measured text.
struct SaveRecord {
    std::array<Section, 20> sections;
    static constexpr auto Fields() { return FieldList(Field("sections", &SaveRecord::sections)); }
};

// Built on the first call and kept, so all the benchmarks count their bytes by the same text.
const std::string& Text() {
    static const std::string text = ToJson(SaveRecord());
    return text;
}

void ReadSaveRecord(benchmark::State& state) {
    for (auto _ : state) benchmark::DoNotOptimize(FromJson<SaveRecord>(Text()));
    // Iterations times text length gives a rate in bytes, which makes the mapped and the bare runs
    // directly comparable.
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Text().size()));
}
BENCHMARK(ReadSaveRecord)->Unit(benchmark::kMicrosecond);

void ReadSaveRecord_BareParse(benchmark::State& state) {
    // Stops at nlohmann's own tree and fills no C++ objects, so it is the yardstick for
    // ReadSaveRecord.
    for (auto _ : state) benchmark::DoNotOptimize(nlohmann::ordered_json::parse(Text()));
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Text().size()));
}
BENCHMARK(ReadSaveRecord_BareParse)->Unit(benchmark::kMicrosecond);

void WriteSaveRecord(benchmark::State& state) {
    // Made before the loop so that building the record is not timed.
    SaveRecord record;
    for (auto _ : state) benchmark::DoNotOptimize(ToJson(record));
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Text().size()));
}
BENCHMARK(WriteSaveRecord)->Unit(benchmark::kMicrosecond);

void WriteSaveRecord_BareDump(benchmark::State& state) {
    // Parsed outside the loop, so only dump is timed; ordered_json keeps the members in the order
    // of the text.
    auto parsed = nlohmann::ordered_json::parse(Text());
    for (auto _ : state) benchmark::DoNotOptimize(parsed.dump());
    state.SetBytesProcessed(static_cast<int64_t>(state.iterations() * Text().size()));
}
BENCHMARK(WriteSaveRecord_BareDump)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Engine
