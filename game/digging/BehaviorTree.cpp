#include "game/digging/BehaviorTree.h"

namespace BehaviorTree {
void Node::_Attach(std::unique_ptr<Node> node) {
    node->parent = this;
    children.push_back(std::move(node));
}
const std::any* Node::Find(string_view key) const {
    for (const Node* node = this; node; node = node->parent) {
        auto found = node->dataContext.find(key);
        if (found != node->dataContext.end()) return &found->second;
    }
    return nullptr;
}
bool Node::ClearData(string_view key) {
    for (Node* node = this; node; node = node->parent) {
        auto found = node->dataContext.find(key);
        if (found == node->dataContext.end()) continue;
        node->dataContext.erase(found);
        return true;
    }
    return false;
}
NodeState Selector::Evaluate() {
    for (auto& child : children) {
        state = child->Evaluate();
        if (state != NodeState::FAILURE) return state;
    }
    return state = NodeState::FAILURE;
}
NodeState Sequence::Evaluate() {
    bool anyRunning = false;
    for (auto& child : children) {
        NodeState result = child->Evaluate();
        if (result == NodeState::FAILURE) return state = result;
        anyRunning |= result == NodeState::RUNNING;
    }
    return state = anyRunning ? NodeState::RUNNING : NodeState::SUCCESS;
}
} // namespace BehaviorTree
