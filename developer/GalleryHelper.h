#pragma once
#include "engine/Engine.h"
#include "foundation/MasterTool.h"

// Prepares a place for each group of templates that designers want to look at side by side.
class GalleryHelper : public Engine::Component, public Tovan::Helper::MasterTool::IToolProvider {
public:
    struct Item {
        std::string Group, Name;
        Engine::Ref<Engine::SceneObject> Prefab;
    };
    struct IGalleryItemProvider {
        virtual ~IGalleryItemProvider() = default;
        virtual std::vector<Item> Items() const = 0;
    };
    Engine::Ref<Engine::SceneObject> provider; // an object with such a component
    void Create() { Lay(true); }
    void Add() { Lay(false); } // keeps what is there
    int Order() const override { return 50; }
    std::string Label() const override { return "Gallery"; }
    static void Describe(Engine::TypeBuilder<GalleryHelper>& type);

private:
    void Lay(bool clears);
};
