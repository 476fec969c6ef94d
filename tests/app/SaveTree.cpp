#include "app/storage/DataStorage.h"
#include "tests/support/TestServices.h"

using namespace Tovan;

namespace {
enum class Mood { Sad = -1, Calm, Glad = 3 };
enum class Other { Zero, One, Two, Three };
constexpr auto Names(Mood) {
    return std::array{std::pair("Sad", Mood::Sad), std::pair("Calm", Mood::Calm), std::pair("Glad", Mood::Glad)};
}
struct Hidden { // as the masked numbers are
    std::uint64_t key = 0, masked = 0;
    double Value() const { return std::bit_cast<double>(key ^ masked); }
    bool operator==(const Hidden&) const = default;
};
struct Place {
    Mood region = Mood::Calm;
    int index = 0;
    auto operator<=>(const Place&) const = default;
    static void Describe(Engine::TypeBuilder<Place>& type) {
        type.Field("region", &Place::region).Field("index", &Place::index);
    }
};
struct Task {
    string id;
    Place place;
    float progress = 0;
    vector<int> steps;
    vector<Place> visited;
    bool operator==(const Task&) const = default;
    static void Describe(Engine::TypeBuilder<Task>& type) {
        type.Field("id", &Task::id)
            .Field("place", &Task::place)
            .Field("progress", &Task::progress)
            .Field("steps", &Task::steps)
            .Field("visited", &Task::visited);
    }
};
REGISTER_TYPE(Place);
REGISTER_TYPE(Task);

struct Keeper : IDataPersistent {
    std::map<string, int> written;
    int loads = 0;
    string Key() const override { return "keeper"; }
    void SavePersistentData(PersistentData& data) override {
        for (auto& [key, value] : written) data.Set(key, value);
    }
    void LoadPersistentData(PersistentData& data) override {
        ++loads;
        written["a"] = data.Get("a", -1);
    }
};
PersistentData Sample() {
    PersistentData data;
    data.Set("flag", true);
    data.Set("short", std::int16_t(-300));
    data.Set("int", INT32_MIN);
    data.Set("long", INT64_MAX);
    data.Set("float", 0.1f);
    data.Set("double", 1e-320);
    data.Set("text", string("a\0\"ü\n", 6));
    data.Set("mood", Mood::Glad);
    data.Set("hidden", Hidden{~0ull, 0x7FF0000000000001});
    data.Set("point", Engine::Vec3(1, -2, 3.5f));
    data.Set("tasks", vector<Task>{{"dig", {Mood::Sad, 2}, 0.5f, {1, 2}, {{Mood::Glad, 1}}}, {}});
    data.Set("levels", std::map<Place, std::map<int, vector<string>>>{{{Mood::Calm, 1}, {{5, {"a", ""}}}}, {{}, {}}});
    data.Set("flags", vector<bool>{true, false, true});
    data.Set("nodes", vector<PersistentData>(2));
    data.GetOrCreate("child").GetOrCreate("deeper").Set("x", 1);
    return data;
}
} // namespace

TEST(SaveTree, EverySerializerGivesEveryValueBack) {
    TestWorld world;
    PersistentData data = Sample();
    std::pair<const char*, std::shared_ptr<ISerializer>> serializers[] = {
        {"binary", std::make_shared<BinarySerializer>()},
        {"json", std::make_shared<JsonSerializer>()},
        {"bson", std::make_shared<BsonSerializer>()},
    };
    for (auto& [name, serializer] : serializers) {
        auto back = serializer->Deserialize(serializer->Serialize(SavedValue(data))).As<PersistentData>();
        EXPECT_EQ(back.Get("flag", false), true) << name;
        EXPECT_EQ(back.Get("short", std::int16_t()), -300) << name;
        EXPECT_EQ(back.Get("int", 0), INT32_MIN) << name;
        EXPECT_EQ(back.Get("long", int64_t()), INT64_MAX) << name;
        EXPECT_EQ(back.Get("float", 0.f), 0.1f) << name;
        EXPECT_EQ(back.Get("double", 0.), 1e-320) << name;
        EXPECT_EQ(back.Get("text", ""), string("a\0\"ü\n", 6)) << name;
        EXPECT_EQ(back.Get("mood", Mood::Calm), Mood::Glad) << name;
        EXPECT_EQ(back.Get("hidden", Hidden()), (Hidden{~0ull, 0x7FF0000000000001})) << name;
        EXPECT_EQ(back.Get("point", Engine::Vec3()), Engine::Vec3(1, -2, 3.5f)) << name;
        EXPECT_EQ(back.Get<vector<Task>>("tasks"), data.Get<vector<Task>>("tasks")) << name;
        using Levels = std::map<Place, std::map<int, vector<string>>>;
        EXPECT_EQ(back.Get<Levels>("levels"), data.Get<Levels>("levels")) << name;
        EXPECT_EQ(back.Get<vector<bool>>("flags"), (vector<bool>{true, false, true})) << name;
        EXPECT_EQ(back.Get<vector<PersistentData>>("nodes").size(), 2u) << name;
        ASSERT_TRUE(back.FindNode("child")) << name;
        EXPECT_EQ(back.GetOrCreate("child").GetOrCreate("deeper").Get("x", 0), 1) << name;
        EXPECT_EQ(back == data, string(name) == "binary") << "exact types and bits";
    }
}
TEST(SaveTree, NumbersConvertAndNothingElseDoes) {
    PersistentData data;
    data.Set("five", int64_t(5));
    data.Set("large", int64_t(INT32_MAX) + 1);
    data.Set("2.5", 2.5), data.Set("3.5", 3.5);
    data.Set("text", "12");
    data.Set("other", Other::Three);
    data.Set("infinite", INFINITY);
    data.Set("hidden", Hidden());
    EXPECT_EQ(data.Get("five", 0), 5);
    EXPECT_EQ(data.Get("2.5", 0), 2);
    EXPECT_EQ(data.Get("3.5", 0), 4);
    EXPECT_EQ(data.Get("text", 0), 12);
    EXPECT_EQ(data.Get("five", ""), "5");
    EXPECT_EQ(data.Get("five", false), true);
    EXPECT_EQ(data.Get("other", Mood::Calm), Mood::Glad) << "the member of the same number";
    EXPECT_THROW(data.Get("large", 0), std::overflow_error);
    EXPECT_THROW(data.Get("infinite", 0), std::overflow_error);
    EXPECT_THROW(data.Get("2.5", Hidden()), std::invalid_argument);
    EXPECT_THROW(data.Get("hidden", 0.), std::invalid_argument);
    EXPECT_THROW(data.Get<vector<int>>("five"), std::invalid_argument);
    EXPECT_THROW(data.GetOrCreate("five"), std::invalid_argument);
    EXPECT_EQ(data.Get("five", 0), 5) << "nothing was changed";
    int value = 7;
    EXPECT_FALSE(data.TryGet("missing", value));
    EXPECT_EQ(value, 0);
}
TEST(SaveTree, RecordsAreReusedOrReplaced) {
    PersistentData data;
    Keeper keeper;
    data.Load(keeper, false);
    EXPECT_TRUE(data.FindNode("keeper")) << "an empty record for its defaults";
    data.Load("absent", keeper);
    EXPECT_EQ(keeper.loads, 1);
    EXPECT_FALSE(data.ContainsKey("absent"));
    for (bool fewer : {false, true}) {
        keeper.written = fewer ? std::map<string, int>{{"a", 1}} : std::map<string, int>{{"a", 2}, {"b", 2}};
        data.Store(keeper, false);
        data.Store("own", keeper);
    }
    EXPECT_EQ(data.GetOrCreate("keeper").Get("b", 0), 2) << "the last record's other keys stay";
    EXPECT_EQ(data.GetOrCreate("own").Keys(), vector<string>{"a"});

    PersistentDataHelper::SaveList(data, "list", vector<Keeper*>{&keeper, &keeper});
    Keeper loaded[3];
    PersistentDataHelper::LoadList(data, "list", vector<Keeper*>{loaded, loaded + 1, loaded + 2});
    EXPECT_EQ(loaded[1].written["a"], 1);
    EXPECT_EQ(loaded[2].loads, 0);
    data.ClearMaintainChildren();
    EXPECT_EQ(data.Keys(), (vector<string>{"keeper", "own"}));
    EXPECT_TRUE(data.GetOrCreate("keeper").IsEmpty());
}
TEST(SaveTree, HostileBytesNeitherCrashNorFillTheMemory) {
    auto marked = [](SaveKind kind, std::uint32_t count) {
        SaveWriter writer;
        writer.Mark(kind), writer.Length(count);
        return writer.bytes;
    };
    string deep;
    for (int i = 0; i < 100'000; ++i) deep += marked(SaveKind::List, 1);
    std::pair<const char*, string> cases[] = {
        {"nothing", ""},
        {"unknown kind", "\xFF"},
        {"forged list", marked(SaveKind::List, ~0u)},
        {"forged text", marked(SaveKind::Text, ~0u) + "abc"},
        {"forged node", marked(SaveKind::Node, ~0u)},
        {"deep", deep},
    };
    for (auto& [name, bytes] : cases) {
        PersistentData data;
        SaveReader reader(bytes), skipping(bytes);
        EXPECT_ANY_THROW(data.Read(reader)) << name;
        EXPECT_ANY_THROW(skipping.Skip()) << name;
    }
    string nodes = marked(SaveKind::Node, 0);
    for (int i = 0; i < 200; ++i) {
        SaveWriter outer;
        outer.Mark(SaveKind::Node), outer.Length(1), outer.Text("x"), outer.Text(nodes);
        nodes = outer.bytes;
    }
    PersistentData data;
    SaveReader reader(nodes);
    EXPECT_ANY_THROW(data.Read(reader)) << "nested nodes";
    EXPECT_ANY_THROW(JsonSerializer().Deserialize(string(100'000, '[')));
}
