#include "engine/motion/Animator.h"

#include <gtest/gtest.h>

#include <map>

#include "engine/drawing/Solid.h"
#include "engine/motion/Controller.h"
#include "engine/ui/Graphics.h"
#include "tests/support/TestWorld.h"

using namespace Engine;

namespace {
struct Puppet : Component, IPosable { // has every bone that is asked for, but the names of objects
    std::map<string, int, std::less<>> names;
    vector<BonePose> bones = vector<BonePose>(40);
    bool figure = false;
    int BoneNamed(string_view bone) const override {
        if (std::isupper(bone[0])) return -1;
        auto& all = const_cast<Puppet*>(this)->names;
        return all.try_emplace(string(bone), int(all.size())).first->second;
    }
    int BoneCount() const override { return int(names.size()); }
    bool IsFigure() const override { return figure; }
    BonePose& Bone(int index) override { return bones[std::size_t(index)]; }
    void PoseChanged() override {}
    BonePose& operator[](string_view bone) { return bones[std::size_t(BoneNamed(bone))]; }
    static void Describe(TypeBuilder<Puppet>& type) { type.Base<Component>(); }
};
REGISTER_TYPE(Puppet);
struct Gatekeeper : Component { // hears what the animation calls
    string heard;
    void Hit() { heard += "h"; }
    void OpenEffectCompleted() { heard += "o"; }
    void Vanish() { DestroyNow(object); }
    static void Describe(TypeBuilder<Gatekeeper>& type) {
        type.Base<Component>()
            .Method("Hit", &Gatekeeper::Hit)
            .Method("OpenEffectCompleted", &Gatekeeper::OpenEffectCompleted)
            .Method("Vanish", &Gatekeeper::Vanish);
    }
};
REGISTER_TYPE(Gatekeeper);

struct Animators : testing::Test {
    TestWorld test;
    TestFolder folder;
    ~Animators() override { Assets::UseFolder("assets/"); }
    Animator* Play(string_view controller, bool figure = false) {
        string name = "Test" + std::to_string(++count);
        folder.Put(name + ".json", controller);
        Assets::UseFolder(folder.Path()); // finds new files
        auto* object = Create("actor");
        object->SetActive(false);
        puppet = object->Add<Puppet>();
        puppet->figure = figure;
        keeper = object->Add<Gatekeeper>();
        auto* animator = object->Add<Animator>();
        animator->controller = name;
        object->SetActive(true);
        return animator;
    }
    Puppet* puppet = nullptr;
    Gatekeeper* keeper = nullptr;
    int count = 0;
};
} // namespace

TEST_F(Animators, StatesFollowFlagsTriggersAndEnds) {
    auto* actor = Play(R"({
        "idle": { "loop": 1 },
        "free": { "layer": 1 },
        "run": { "while": "isMove !tired", "loop": 0.4 },
        "walk": { "while": "isMove", "loop": 0.4 },
        "dig": { "on": "dig", "then": "idle", "tool": { "turn": [[0, 0], [0.5, 40]] }, "call": [[0.2, "Hit"]] },
        "wave": { "layer": 1, "on": "wave", "then": "free", "hand": { "turn": [[0, 0], [0.3, 10]] } }
    })");
    actor->SetTrigger("dig"); // in the frame of its activation
    test.Frames(1);
    EXPECT_EQ(actor->State(), "dig");
    actor->SetFloat("isMove", 2);
    actor->SetTrigger("wave");
    test.Run(0.25f);
    EXPECT_EQ(actor->State() + " " + actor->State(1), "dig wave") << "what a trigger began goes first";
    EXPECT_EQ(keeper->heard, "h");
    test.Run(0.3f);
    EXPECT_EQ(actor->State() + " " + actor->State(1), "run free");
    actor->SetBool("tired", true);
    test.Frames(1);
    EXPECT_EQ(actor->State(), "walk");
    actor->SetTrigger("dig");
    test.Frames(1);
    actor->SetTrigger("dig"); // anew
    test.Run(0.4f);
    EXPECT_EQ(actor->State(), "dig");
    EXPECT_EQ(keeper->heard, "hh") << "the second blow ended before it hit";
    actor->SetBool("isMove", false);
    test.world.Frame(3);
    EXPECT_EQ(actor->State(), "idle");

    actor->SetBool("unheard of", true);
    actor->SetBool("unheard of", true);
    actor->Play("nowhere");
    EXPECT_TRUE(actor->GetBool("unheard of"));
    EXPECT_TRUE(test.errors.empty());
    EXPECT_EQ(test.lines.size(), 2u) << "one warning for each";
}
TEST_F(Animators, TracksMoveModelsAndObjects) {
    auto* actor = Play(R"({
        "rest": {},
        "go": {
            "on": "go", "model": { "z": [[0, -10], [1, 0, "linear"]], "active": 1 }, "door": { "open": [[0, 0], [1, 1, "in"]] },
            "Sign": { "y": [[0, 0], [1, -2, "linear"]], "scale": [[0, 1], [1, 0, "jump"]], "turn": 90 },
            "Note": { "y": [[0, 0], [1, 40, "linear"]], "alpha": [[0, 1], [1, 0, "linear"]], "turn": 30 },
            "call": [[1, "OpenEffectCompleted"]]
        },
        "spin": { "on": "spin", "loop": 1, "wheel": { "turn": [[0, 0], [0.5, 180, "linear"]] } },
        "roll": { "on": "roll", "loop": 2, "speed": "pace", "phase": "ahead", "wheel": { "turn": [[0, 0], [2, 360, "linear"]] } }
    })");
    Transform* sign = Create("Sign", actor->transform)->transform;
    sign->SetLocalPosition({1, 5, 0});
    sign->SetLocalScale(Vec3(0.6f));
    auto* canvas = Create("Canvas", actor->transform);
    canvas->Add(RecordOf<RectTransform>());
    auto* note = static_cast<RectTransform*>(Create("Note", canvas->transform)->transform);
    note->SetAnchored({10, 100});
    test.Frames(1);
    EXPECT_EQ(sign->LocalPosition(), Vec3(1, 5, 0)) << "what a state doesn't name is left alone";
    actor->SetTrigger("go");
    test.Frames(1);
    sign->SetLocalPosition({2, 5, 0}); // the game moves it on
    test.Run(0.5f);
    EXPECT_NEAR((*puppet)["model"].offset.z, -5, 0.01f);
    EXPECT_NEAR((*puppet)["door"].open, 0.25f, 0.01f);
    EXPECT_LT(Distance(sign->LocalPosition(), {2, 4, 0}), 0.02f);
    EXPECT_LT(Distance(sign->LocalScale(), Vec3(0.6f)), 1e-4f);
    EXPECT_NEAR(sign->LocalEuler().x, 90, 0.1f);
    EXPECT_NEAR(note->Anchored().y, 80, 0.5f) << "down on a screen";
    EXPECT_NEAR(note->LocalEuler().z, 30, 0.1f);
    EXPECT_NEAR(note->object->Get<CanvasGroup>()->alpha, 0.5f, 0.01f);
    test.Run(0.6f);
    EXPECT_EQ(sign->LocalScale(), Vec3(0));
    EXPECT_EQ(keeper->heard, "o");

    actor->SetTrigger("spin");
    test.Frames(1 + 45);
    EXPECT_NEAR((*puppet)["wheel"].turn.x, 90, 2) << "the last key leads on to the first";
    actor->SetFloat("pace", -1); // backwards
    actor->SetFloat("ahead", 0.5f);
    actor->SetTrigger("roll");
    test.Frames(1 + 30);
    EXPECT_NEAR((*puppet)["wheel"].turn.x, 90, 4);
}
TEST_F(Animators, FiguresReturnToRestAndBlend) {
    auto* actor = Play(R"({
        "idle": { "arm": { "turn": -80 } },
        "free": { "layer": 1 },
        "bow": { "while": "bow", "chest": { "turn": [40, 0, 0] } },
        "wave": { "layer": 1, "while": "wave", "arm": { "turn": 100 } }
    })",
                       true);
    (*puppet)["brush"].turn = {1, 2, 3}; // no state names it: the game's own
    test.Frames(1);
    EXPECT_EQ((*puppet)["arm"].turn.x, -80);
    actor->SetBool("bow", true);
    test.Frames(1);
    float first = (*puppet)["arm"].turn.x;
    EXPECT_LT(first, -70) << "comes in gradually";
    test.Run(0.2f);
    EXPECT_EQ((*puppet)["arm"].turn.x, 0);
    EXPECT_EQ((*puppet)["chest"].turn.x, 40);
    actor->SetBool("wave", true);
    test.Run(0.2f);
    EXPECT_EQ((*puppet)["arm"].turn.x, 100);
    EXPECT_EQ((*puppet)["chest"].turn.x, 40);
    actor->SetBool("wave", false);
    test.Run(0.2f);
    EXPECT_EQ((*puppet)["arm"].turn.x, 0);
    EXPECT_EQ((*puppet)["brush"].turn, Vec3(1, 2, 3));
}
TEST_F(Animators, CallsMayEndTheirAnimator) {
    auto* actor = Play(R"({ "go": { "call": [[0.1, "Vanish"]] } })");
    Ref<Animator> gone = actor;
    test.Run(0.2f);
    EXPECT_FALSE(gone);

    actor = Play(R"({ "start": { "wheel": { "open": [[0, 0], [1, 1]] }, "call": [[0.5, "Hit"]] } })");
    test.Run(1.1f);
    actor->object->SetActive(false);
    actor->object->SetActive(true); // shown again, it plays again
    EXPECT_EQ((*puppet)["wheel"].open, 0);
    test.Run(1);
    EXPECT_EQ(keeper->heard, "hh");

    // One that is about to go has no parts any more; those beside it belong to another.
    actor = Play(R"({ "start": { "Flag": { "x": 5 } } })");
    Create("Flag", actor->transform);
    Transform* other = Create("Flag")->transform;
    Destroy(actor->object);
    test.Frames(2);
    EXPECT_EQ(other->LocalPosition(), Vec3(0));
}
TEST_F(Animators, CrowdFiguresPlayWhatTheyAreTold) {
    Play("{}");
    folder.Put("Crowd.json", R"({
        "idle": { "loop": 0.5, "phase": "offset", "then": "look" },
        "look": { "loop": 0.5, "then": "idle" },
        "walk": { "while": "isWalking", "loop": 0.4 }
    })");
    Assets::UseFolder(folder.Path());
    auto* object = Create("visitor");
    object->SetActive(false);
    auto* one = object->Add<CrowdFigure>();
    one->controller = "Crowd";
    int rounds = 0;
    one->onLoopEnd.Add(one, [&](CrowdFigure&) { ++rounds; });
    object->SetActive(true);
    for (int i = 0; i < 70; ++i) { // every frame the same
        one->Play("walk");
        test.Frames(1);
    }
    EXPECT_EQ(rounds, 2);
    EXPECT_NEAR(one->frame, (70 / 60.f - 0.8f) * 30, 0.1f);
    EXPECT_NEAR(one->frameCount, 12, 0.01f);
    one->Play("look");
    test.Run(0.6f);
    one->Play("look"); // it has gone on meanwhile
    test.Frames(1);
    EXPECT_LT(one->frame, 5);
}
TEST(AnimationData, EveryControllerLoads) {
    TestWorld test;
    auto paths = Assets::Names("Animations");
    EXPECT_GT(paths.size(), 20u);
    for (const string& path : paths) EXPECT_FALSE(Controller(path).states.empty()) << path;
    for (const string& error : test.errors) ADD_FAILURE() << error;
}
