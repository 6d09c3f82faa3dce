/*
 * Checks the tree of scene nodes without drawing anything: signals, order of children, visibility,
 * placement and copying. The fixture holds two empty groups and a third one with two meshes, and
 * the tests move that third group about. The listener turns signals into a short text, so one
 * comparison covers both which signals came and in what order.
 */
#include <gtest/gtest.h>

#include "engine/scene/Camera.h"
#include "engine/scene/Mesh.h"
#include "engine/scene/Scene.h"

namespace {

mat4 moved(float x, float y = 0, float z = 0) { return glm::translate(mat4(1), vec3(x, y, z)); }

// Returns the message of an Error that act throws, and no text if it returns normally. Exceptions
// of other types pass through and fail the test.
template <class Act>
std::string errorOf(const Act& act) {
    try {
        act();
    } catch (const Error& error) {
        return error.what();
    }
    return "";
}

// Records the signals of a scene tree.
struct Listener : Tracked {
    std::string heard;
    void listen(const Ref<AbstractSceneNode>& node) {
        node->added.add(this, &Listener::added);
        node->removed.add(this, &Listener::removed);
        if (auto* group = dynamic_cast<Group*>(node.get())) {
            group->descendantAdded.add(this, &Listener::descendantAdded);
            group->descendantRemoved.add(this, &Listener::descendantRemoved);
        }
    }
    void added(AbstractSceneNode& node, Group& to) { heard += node.name + "+" + to.name + " "; }
    void removed(AbstractSceneNode& node, Group& from) { heard += node.name + "-" + from.name + " "; }
    void descendantAdded(Group& to, AbstractSceneNode& node) { heard += to.name + ">" + node.name + " "; }
    void descendantRemoved(Group& from, AbstractSceneNode& node) {
        heard += from.name + "<" + node.name + " ";
    }
    // Hands over the text and clears it, so that each check sees only what came since the last
    // one.
    std::string told() { return std::exchange(heard, {}); }
};

struct SceneNodeTest : testing::Test {
    Ref<Group> top = make<Group>(), other = make<Group>(), group = make<Group>();
    Ref<Mesh> a = make<Mesh>(nullptr, nullptr, "a"), b = make<Mesh>(nullptr, nullptr, "b");
    Listener listener;
    SceneNodeTest() {
        top->name = "top", other->name = "other", group->name = "group";
        // The meshes are added before the listener is connected, so these signals are not heard.
        group->addChild(a).addChild(b);
        // Mesh b is left out, so its own signals do not appear in the texts; it shows up only
        // where a group reports it.
        for (const Ref<AbstractSceneNode>& node : std::vector<Ref<AbstractSceneNode>>{top, other, group, a})
            listener.listen(node);
    }
};

TEST_F(SceneNodeTest, TellsOfWhatComesAndGoes) {
    top->addChild(group);
    // The nodes are told from the bottom up: a first, then its group, and last the new parent. The
    // parent reports the moved group once and not the meshes within it.
    EXPECT_EQ(listener.told(), "a+top group+top top>group ");
    EXPECT_EQ(top->numDescendants(), 3u);
    // A node has one parent, so adding it elsewhere first removes it from the old one, with all
    // signals of the removal before those of the adding.
    other->addChild(group);
    EXPECT_EQ(listener.told(), "a-top group-top top<group a+other group+other other>group ");
    EXPECT_EQ(top->numChildren(), 0u);
    EXPECT_EQ(top->numDescendants(), 0u);
    top->addChild(other);
    listener.told();
    group->removeChild(b);
    // Each of the three groups above b gives the signal, and each names the direct parent as the
    // place it left.
    EXPECT_EQ(listener.told(), "group<b group<b group<b ");
    EXPECT_EQ(top->numDescendants(), 3u);
    EXPECT_EQ(&a->root(), top.get());
    EXPECT_EQ(a->scene(), nullptr);
}

TEST_F(SceneNodeTest, KeepsItsChildrenInOrder) {
    const auto c = make<Mesh>(nullptr, nullptr, "c");
    // Inserting at 0 moves the others up, so a is now at 1 and b at 2. An index of 3 is past the
    // end and gives null, while the wrong arguments below throw.
    group->addChildAt(c, 0);
    EXPECT_EQ(group->getChildAt(0), c);
    EXPECT_EQ(group->getChildIndex(b), 2);
    EXPECT_EQ(group->getChildByName("a"), a);
    EXPECT_EQ(group->getChildAt(3), nullptr);
    EXPECT_EQ(errorOf([&] { top->removeChild(c); }), "The scene node is not a child of the caller.");
    EXPECT_EQ(errorOf([&] { top->addChild(nullptr); }), "Parameter 'scene' must not be null.");
    EXPECT_EQ(errorOf([&] { top->contains(nullptr); }), "The 'child' parameter cannot be null.");
    EXPECT_NE(errorOf([&] { top->addChild(make<Scene>()); }), "");
}

// A node is seen only if its own flag and those of the groups above it are set. Hiding the top
// leaves the flags below alone, so b stays hidden when the top is shown again. Once the group has
// left the hidden top, a is visible at once.
TEST_F(SceneNodeTest, IsHiddenWithItsGroup) {
    top->addChild(group);
    b->setVisible(false);
    top->setVisible(false);
    EXPECT_FALSE(a->computedVisibility());
    top->setVisible(true);
    EXPECT_TRUE(a->computedVisibility());
    EXPECT_FALSE(b->computedVisibility());
    top->setVisible(false);
    top->removeChild(group);
    EXPECT_TRUE(a->computedVisibility());
}

TEST_F(SceneNodeTest, StandsWhereItIsPut) {
    a->transform = moved(1);
    // Replaces the earlier shift by 1 instead of adding to it. World point 6 then lies at 6 - 5 =
    // 1 in local terms.
    SceneNodeUtils::setLocalToWorld(a.get(), moved(5));
    EXPECT_EQ(a->getLocalToWorldTransform(), moved(5));
    EXPECT_EQ(a->worldToLocal(vec3(6, 0, 0)), vec3(1, 0, 0));

    const auto inner = make<Group>();
    const auto camera = make<Camera>();
    inner->transform = moved(10);
    group->addChild(inner);
    // Adding b here takes it out of its old group, so its place now includes the shift by 10.
    inner->addChild(b).addChild(camera);
    a->setVisible(false);
    // The new matrix goes down to the visible nodes: b and the camera get 10 + 0 and 0 + 2. The
    // hidden mesh a is passed over and keeps its 5, and the group itself still reports the
    // identity.
    SceneNodeUtils::setLocalToWorld(group.get(), moved(0, 2));
    EXPECT_EQ(a->getLocalToWorldTransform(), moved(5));
    EXPECT_EQ(b->getLocalToWorldTransform(), moved(10, 2));
    EXPECT_EQ(camera->position(), vec3(10, 2, 0));
    EXPECT_EQ(group->getLocalToWorldTransform(), mat4(1));
}

TEST_F(SceneNodeTest, CopiesATreeWithItsControllers) {
    struct Copied : Controller {
        // Gives the copied tree a controller of its own. The plain controller is expected to be
        // shared between the original and the copy.
        Ref<Controller> forClone(const Ref<Controller>&) const override { return make<Copied>(); }
    };
    const Ref<Controller> shared = make<Controller>(), copied = make<Copied>();
    a->addController(shared).addController(copied);
    b->addController(copied);
    a->properties.setProperty("alpha", 0.5);
    a->setTranslationZ(3);
    a->setRotationY(0.5);

    const auto copy = std::dynamic_pointer_cast<Group>(group->clone());
    const auto copyOfA = copy->getDescendantsByType<Mesh>().at(0);
    EXPECT_EQ(copy->name, "group");
    EXPECT_EQ(copyOfA->name, "a");
    EXPECT_EQ(copyOfA->properties.getProperty("alpha").number(), 0.5);
    EXPECT_EQ(copyOfA->translationZ(), 3);
    EXPECT_NEAR(copyOfA->rotationY(), 0.5, 1e-6);
    EXPECT_EQ(copyOfA->getController(0), shared);
    EXPECT_NE(copyOfA->getController(1), copied);
    // The controller sits on both a and b, and the copies must again have one in common, so a
    // clone makes one replacement for each controller and not one for each node.
    EXPECT_EQ(copyOfA->getController(1), copy->getDescendantsByType<Mesh>().at(1)->getController(0));
    EXPECT_EQ(errorOf([&] { b->removeController(shared); }), "The controller is not on the node.");
}

}  // namespace
