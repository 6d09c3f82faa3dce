#pragma once
#include "engine/scene/VisibleNode.h"

class Loader;
class Mesh;
class SceneLoader;
struct ParserOptions;

// A node that owns an ordered list of children.
class Group : public VisibleNode {
public:
    Group() : Group("Group") {}
    explicit Group(const std::vector<Ref<AbstractSceneNode>>& children);
    ~Group() override;

    Signal<Group&, AbstractSceneNode&> descendantAdded{"Group.descendantAdded"};
    Signal<Group&, AbstractSceneNode&> descendantRemoved{"Group.descendantRemoved"};

    size_t numChildren() const { return _children.size(); }
    size_t numDescendants() const { return _numDescendants; }
    const std::vector<Ref<AbstractSceneNode>>& children() const { return _children; }

    Group& addChild(const Ref<AbstractSceneNode>& node) { return addChildAt(node, numChildren()); }
    Group& addChildAt(const Ref<AbstractSceneNode>& node, size_t position);
    Group& removeChild(const Ref<AbstractSceneNode>& node);
    Group& removeChildAt(size_t position);
    Group& removeAllChildren();
    Ref<AbstractSceneNode> getChildAt(size_t position) const;  // null past the end
    int getChildIndex(const Ref<AbstractSceneNode>& node) const;
    bool contains(const Ref<AbstractSceneNode>& node) const { return getChildIndex(node) >= 0; }
    Ref<AbstractSceneNode> getChildByName(std::string_view name) const;

    // Returns all descendants of this type. Parents come before their descendants.
    template <class T>
    std::vector<Ref<T>> getDescendantsByType() const {
        std::vector<Ref<T>> found;
        collect(found);
        return found;
    }

    // Returns the meshes whose bounding boxes the ray hits, nearest first.
    std::vector<Ref<Mesh>> cast(vec3 origin, vec3 direction,
                                double maxDistance = std::numeric_limits<double>::infinity()) const;

    // Adds a copy of the model or effect in a file as soon as it has loaded.
    Ref<SceneLoader> load(const std::string& url, const ParserOptions& options);
    void addLoader(const Ref<SceneLoader>& loader);  // like load(), for a loader that is already running

protected:
    explicit Group(std::string_view type) : VisibleNode(type) {}
    Ref<AbstractSceneNode> cloneNode() override;

    void addedBelow(Group& ancestor) override;
    void removedBelow(Group& ancestor) override;

private:
    friend class AbstractSceneNode;
    template <class T>
    void collect(std::vector<Ref<T>>& found) const {
        for (const auto& child : _children) {
            if (auto wanted = std::dynamic_pointer_cast<T>(child)) found.push_back(std::move(wanted));
            if (const auto* group = dynamic_cast<const Group*>(child.get())) group->collect(found);
        }
    }
    void computeVisibility() override;
    void loaded(Loader& loader);
    // Raises `signal` on this group and all its ancestors, for a node that was added to or removed from
    // `group`.
    void bubbleSignal(Signal<Group&, AbstractSceneNode&> Group::* signal, AbstractSceneNode& node,
                      Group& group);

    std::vector<Ref<AbstractSceneNode>> _children;
    size_t _numDescendants = 0;
    std::vector<Ref<SceneLoader>> _awaited;
};
