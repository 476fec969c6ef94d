#pragma once
#include <map>

#include "app/KzMono.h"

// Small trees that decide, once a frame, what a character does.
namespace BehaviorTree {
using std::string, std::string_view, std::vector;
enum class NodeState { RUNNING, SUCCESS, FAILURE };

class Node {
public:
    template <class... Children> explicit Node(std::unique_ptr<Children>... nodes) { (_Attach(std::move(nodes)), ...); }
    virtual ~Node() = default;
    void _Attach(std::unique_ptr<Node> node);
    virtual NodeState Evaluate() { return NodeState::FAILURE; }

    // Data that all nodes of a tree share. It lies at the root.
    void SetData(const string& key, std::any value) { Root().dataContext[key] = std::move(value); }
    template <class T> const T* GetData(string_view key) const { // none when nobody has it
        const std::any* value = Find(key);
        return value ? std::any_cast<T>(value) : nullptr;
    }
    bool ClearData(string_view key);

    NodeState state = NodeState::RUNNING; // of the last evaluation, as composites record it

protected:
    Node* parent = nullptr;
    vector<std::unique_ptr<Node>> children;

private:
    Node& Root() { return parent ? parent->Root() : *this; }
    const std::any* Find(string_view key) const;
    std::map<string, std::any, std::less<>> dataContext;
};
class Selector : public Node { // the first child that doesn't fail
public:
    using Node::Node;
    NodeState Evaluate() override;
};
class Sequence : public Node { // all children, until one fails
public:
    using Node::Node;
    NodeState Evaluate() override;
};

// Builds its nodes when it starts, and asks them every frame.
class Tree : public Tovan::Kz::KzMono {
public:
    void OnStart() override { root = SetupTree(); }
    void OnUpdate() override {
        if (root) root->Evaluate();
    }
    static void Describe(Engine::TypeBuilder<Tree>& type) { type.Base<KzMono>(); }

protected:
    virtual std::unique_ptr<Node> SetupTree() = 0;
    std::unique_ptr<Node> root;
};
} // namespace BehaviorTree
