#pragma once
#include "engine/objects/Log.h"
#include "engine/objects/SceneObject.h"
#include "engine/objects/Time.h"

namespace Engine {
// When in a frame a subsystem takes its step. Between Input and Tweens run OnStart, OnUpdate and the routines that are
// due, between Motion and Layout OnLateUpdate, after Drawing the end-of-frame routines, destruction and scene changes.
enum class Phase { Input, Tweens, Motion, Layout, Drawing };

// What an engine folder keeps beside the scene objects: tweens, walkers, canvases, the renderer.
class Subsystem {
public:
    virtual ~Subsystem() = default;
    virtual void Step() {}
};

// Everything that changes, in one place: shutting the engine down is deleting it. One at a time.
class World {
public:
    World();
    ~World();
    World(const World&) = delete;
    static inline World* now = nullptr;

    void Frame(float seconds); // one whole frame; never looks at a clock or sleeps
    void StartNewOnes();       // OnStart of those enabled since; also before something else reaches them
    void Pause(bool paused);   // the app went to the background, or came back
    void Quit();               // tells every component; the process ends soon
    bool IsQuitting() const { return quitting; }

    // The world's own T, made at the first question. T::phase says when it takes its step.
    template <class T> T& Part();

    std::unique_ptr<SceneObject> root;   // objects of the scene and kept ones are its children
    std::unique_ptr<SceneObject> models; // templates that were read hang here; never active
    long frame = 0, frameEnds = 0;
    double time = 0, unscaledTime = 0;
    float delta = 0, unscaledDelta = 0, scale = 1;
    string sceneName, nextScene;
    IClock* clock;
    double clockStart;

    Run* stepping = nullptr;
    vector<std::unique_ptr<Run>> routines;

private:
    friend class Component;
    friend class SceneObject;
    friend struct Search;
    friend void Destroy(Object*);
    friend void DestroyNow(Object*, bool);
    void Step(Phase phase);
    void Updates(void (Component::*call)(), const char* where);
    void Routines(bool atFrameEnd);
    void Remove(Object* target);
    void Forget(Object& freed);
    void Sweep();
    void FreeGone();
    void ChangeScene();
    void LeaveScene();
    template <class Call> void Everyone(Call call);

    vector<Component*> updates; // running components; a gap where one stopped
    vector<Component*> fresh;   // enabled, not started yet
    vector<Ref<Object>> condemned;
    vector<std::unique_ptr<Object>> gone; // out of the tree; their memory is freed at the frame's end only
    vector<vector<Component*>> living;    // by number of the exact class, oldest first
    vector<const TypeRecord*> thinned;    // classes that lost some in this frame
    vector<Component*>& Living(const TypeRecord& type);
    static inline std::size_t partKinds = 0;
    vector<std::unique_ptr<Subsystem>> parts; // by number of their kind
    vector<Subsystem*> steps[5];
    unsigned births = 0;
    static inline unsigned stirs = 0; // grows when a class gets its first living component
    bool gaps = false, quitting = false;
};

struct Scenes {
    // Completes on a later frame; the code behind the call still runs in the old scene.
    static void Load(string_view name);
    static string ActiveName();
    static vector<SceneObject*> Roots();
};

template <class T> T& World::Part() {
    static const std::size_t kind = partKinds++;
    if (kind >= parts.size()) parts.resize(partKinds);
    if (!parts[kind]) {
        auto made = std::make_unique<T>(); // may ask for others
        if constexpr (requires { T::phase; }) steps[int(T::phase)].push_back(made.get());
        parts[kind] = std::move(made);
    }
    return static_cast<T&>(*parts[kind]);
}

// Everywhere: active components of all loaded scenes and kept ones, oldest first. Cheap enough to ask every frame.
struct Search {                        // one for each asked type
    vector<const TypeRecord*> fitting; // exact classes that are one
    vector<bool> judged;
    unsigned stirs = 0;
    void Judge(bool (*fits)(const Component*));
    Component* First(bool (*fits)(const Component*));
    vector<Component*> All(bool (*fits)(const Component*));
};
template <class T> bool Fits(const Component* part) {
    return Cast<T>(part);
}
template <class T> inline Search searchFor;
template <class T> T* FindFirst() {
    Component* first = searchFor<T>.First(&Fits<T>);
    return first ? Cast<T>(first) : nullptr;
}
template <class T> vector<T*> FindAll() {
    vector<T*> found;
    for (Component* part : searchFor<T>.All(&Fits<T>)) found.push_back(Cast<T>(part));
    return found;
}
} // namespace Engine
