/*
 * Measures how an action reaches its subscribers, and what writing and reading a large save costs.
 * The three save benchmarks work on the data that LateGame builds: one only serializes it in
 * memory, the other two go through a PersistentDataStorage in the folder that Disk deletes at the
 * end. What stands before the timed loops isn't counted.
 */
#include <benchmark/benchmark.h>

#include "app/ActionService.h"
#include "app/storage/DataStorage.h"
#include "platform/Services.h"

using namespace Tovan;

namespace {
struct TickAction : Kz::IAction {
    int second = 0;
    double value = 0;
};
struct Counter : Engine::Component {
    // The sum of 1, 2, 3 and so on leaves the range of an int at the 65,536th tick, hence a long.
    long heard = 0;
    void OnTick(const TickAction& tick) { heard += tick.second; }
};

// A late-game save: 1 MB in 24 records, most of it in long lists.
struct Exhibit {
    string id;
    int level = 0, place = 0;
    float dirt = 0;
    static void Describe(Engine::TypeBuilder<Exhibit>& type) {
        type.Field("id", &Exhibit::id)
            .Field("level", &Exhibit::level)
            .Field("place", &Exhibit::place)
            .Field("dirt", &Exhibit::dirt);
    }
};
REGISTER_TYPE(Exhibit);
PersistentData LateGame() {
    PersistentData data;
    for (int record = 0; record < 24; ++record) {
        auto& node = data.GetOrCreate("Manager" + std::to_string(record));
        vector<Exhibit> exhibits;
        for (int i = 0; i < 600; ++i) exhibits.push_back({"fossil_" + std::to_string(i * 31), i, record, 0.5f});
        node.Set("exhibits", exhibits);
        for (int i = 0; i < 40; ++i) node.Set("counter" + std::to_string(i), i);
    }
    return data;
}

void Dispatch(benchmark::State& state) {
    Engine::World world;
    Kz::ActionService service;
    Kz::IActionService& actions = service;
    auto* object = Engine::Create("listeners");
    for (int i = 0; i < state.range(0); ++i) actions.Subscribe<TickAction>(object->Add<Counter>(), &Counter::OnTick);
    int second = 0;
    for (auto _ : state) actions.Dispatch<TickAction>(++second, 2.5);
}
// With 0 listeners it shows the bare price of a dispatch; a twentieth of the difference to the
// second run is one listener's share.
BENCHMARK(Dispatch)->Arg(0)->Arg(20);

// What a frame pays for a save that is written elsewhere.
void SaveOnMainThread(benchmark::State& state) {
    PersistentData data = LateGame();
    BinarySerializer serializer;
    string buffer;
    // The last result moves into the SavedValue and the new one takes its place, so after the loop
    // the buffer holds a whole save, whose size is reported.
    for (auto _ : state) buffer = serializer.Serialize(SavedValue(data, std::move(buffer)));
    state.counters["bytes"] = double(buffer.size());
}
BENCHMARK(SaveOnMainThread)->Unit(benchmark::kMillisecond);

struct Disk {
    // Must stay above services, which is initialized from it.
    std::filesystem::path folder = std::filesystem::temp_directory_path() / "loamwright-benchmark";
    Platform::Services services{{.data = folder}};
    ~Disk() { std::filesystem::remove_all(folder); }
};
void SaveWhole(benchmark::State& state) {
    Disk disk;
    // Declared after the disk and so destroyed before it: the folder is deleted only when no
    // storage uses it any more.
    PersistentDataStorage storage(disk.folder / "save", std::make_shared<BinarySerializer>());
    storage.Data() = LateGame();
    for (auto _ : state) storage.Save();
}
BENCHMARK(SaveWhole)->Unit(benchmark::kMillisecond);
void Load(benchmark::State& state) {
    Disk disk;
    {
        PersistentDataStorage storage(disk.folder / "save", std::make_shared<BinarySerializer>());
        storage.Data() = LateGame();
        storage.Save();
    }
    // Each round builds and destroys a storage of its own on the file that the block above has
    // written.
    for (auto _ : state) PersistentDataStorage(disk.folder / "save", std::make_shared<BinarySerializer>());
}
BENCHMARK(Load)->Unit(benchmark::kMillisecond);
} // namespace
