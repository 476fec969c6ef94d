#pragma once
#include <memory>

#include "engine/objects/SceneObject.h"

namespace Engine {
// What designers make and the game shares: one object for each path, loaded at the first question. Classes that are no
// JSON (pictures, sounds) have a static Read(path).
class Asset : public Object {
public:
    static void Describe(TypeBuilder<Asset>& type);
};

// A resource path is the file's path below assets/ without its ending: "Configs/Region/FirstDino".
struct Assets {
    template <class T> static Ref<T> Load(string_view path) { // none when missing, without an error
        return dynamic_cast<T*>(Load(path, RecordOf<T>()));
    }
    template <class T> static vector<Ref<T>> LoadAll(string_view folder); // with sub-folders, sorted by path
    static Object* Load(string_view path, const TypeRecord& type);
    static vector<Object*> LoadList(string_view path, const TypeRecord& type);

    template <class T> static Ref<T> Keep(std::unique_ptr<T> made) { // assets of run time live as long as the others
        T* asset = made.get();
        Own(std::move(made));
        return asset;
    }

    // Which class an asset has: its "is", else the one that its file is named after, else the one that is asked for.
    // None: nothing of that kind can be made.
    static const TypeRecord* ClassOf(const Node& node, string_view path, const TypeRecord& asked);
    static bool HoldsAsset(string_view path); // a file that says by itself which class it is

    static void UseFolder(string_view folder); // ends with a slash
    static bool Exists(string_view path);
    static vector<string> Names(string_view folder); // all paths below it, sorted
    static string File(string_view path);            // with folder and ending; empty when missing
    static string ReadFile(string_view path);
    static Node ReadTree(string_view path); // with all that "like" takes from other files; none when missing
    static vector<std::unique_ptr<SceneObject>> ReadObjects(string_view path);
    static SceneObject* Template(string_view path); // built once, never active; to be copied
    static void Clear();

private:
    static void Own(std::unique_ptr<Object> made);
};

template <class T> vector<Ref<T>> Assets::LoadAll(string_view folder) {
    vector<Ref<T>> found;
    for (const string& path : Names(folder))
        for (Object* asset : LoadList(path, RecordOf<T>()))
            if (auto* fitting = dynamic_cast<T*>(asset)) found.emplace_back(fitting);
    return found;
}
} // namespace Engine
