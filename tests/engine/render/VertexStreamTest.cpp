/*
 * Checks the local side of vertex streams: edits made under a lock, refused calls, lists that look
 * up components over several streams, and the release of local data after upload. Most streams
 * come from vertices(), whose floats count up from 0, so an expected value tells which vertex and
 * component it came from. Listener counts signals, and errorOf() turns a thrown Error into text to
 * compare.
 */
#include "engine/render/VertexStream.h"

#include <gtest/gtest.h>

#include <functional>

#include "engine/render/IndexStream.h"
#include "tests/TestRuntime.h"

namespace {

const VertexFormat places{&VertexComponent::XYZ}, textures{&VertexComponent::UV};
constexpr uint32_t both = StreamUsage::READ_WRITE;

Ref<VertexStream> vertices(uint32_t usage, int count) {
    std::vector<float> floats(count * 3);
    for (size_t i = 0; i < floats.size(); ++i) floats[i] = i;
    return VertexStream::fromVector(usage, places, floats);
}

struct Listener : Tracked {
    int changes = 0, bounds = 0;
    explicit Listener(VertexStream& stream) {
        stream.changed.add(this, [this](VertexStream&) { ++changes; });
        stream.boundsChanged.add(this, [this](VertexStream&) { ++bounds; });
    }
};

// Returns an empty text when the action throws nothing, so comparing with "" asserts success.
// Exceptions other than Error pass through and fail the test.
std::string errorOf(const std::function<void()>& action) {
    try {
        action();
    } catch (const Error& error) {
        return error.what();
    }
    return "";
}

}  // namespace

TEST(VertexStream, ReportsAllEditsUnderLockOnce) {
    const auto stream = vertices(both, 2);
    Listener listener(*stream);
    auto& data = stream->lock();
    // Two vertices hold 0 to 5, so index 4 is y of vertex 1; that is why the maximum of component
    // 1 becomes 40 below.
    data[4] = 40;
    stream->set(0, -7);
    stream->duplicateVertex(1);
    EXPECT_EQ(listener.changes, 0);
    stream->unlock();
    EXPECT_EQ(listener.changes, 1);
    EXPECT_EQ(listener.bounds, 1);
    EXPECT_EQ(stream->numVertices(), 3u);
    EXPECT_EQ(stream->getMinimum(0), -7);
    EXPECT_EQ(stream->getMaximum(1), 40);

    stream->lock()[0] = -100;
    // With `false` as the second argument, minimum and maximum are not updated.
    stream->unlock(true, false);
    EXPECT_EQ(listener.changes, 2);
    EXPECT_EQ(stream->getMinimum(0), -7);
}

TEST(VertexStream, RefusesWhatWouldBreakItAndStaysAsItWas) {
    const std::string noRead =
        "Unable to read from vertex stream: stream usage is not set to StreamUsage.READ.";
    const std::string noWrite =
        "Unable to write in vertex stream: stream usage is not set to StreamUsage.WRITE.";
    const auto stream = vertices(both, 2), mute = vertices(StreamUsage::STATIC, 2);
    // A vertex of three floats takes 12 bytes, so 13 bytes leave one over.
    const Bytes odd(13);
    const std::pair<std::string, std::function<void()>> cases[] = {
        {"Incompatible format/length.", [&] { VertexStream(0, places, odd); }},
        {"Invalid data length.", [&] { stream->pushBytes(odd); }},
        {"Invalid data length.", [&] { stream->pushBytes(Bytes(24), 24, 24); }},
        {"Index out of bounds.", [&] { stream->deleteVertex(2); }},
        {"Cannot unlock a stream that is not locked.", [&] { stream->unlock(); }},
        {"Vertex component 'u, v' does not have a size of 3.",
         [&] { stream->applyTransform(VertexComponent::UV, glm::mat4(1)); }},
        {noWrite, [&] { mute->set(0, 1); }},
        {noRead, [&] { mute->get(0); }},
        {noRead, [&] { VertexStream::concat({make<VertexStreamList>(std::vector{stream})}); }},
        {"Invalid size", [&] { IndexStream(both, Bytes(4)); }},
        {"Invalid size", [&] { IndexStream(both, 4); }},
    };
    for (const auto& [message, action] : cases) EXPECT_EQ(errorOf(action), message);
    // Compares with a freshly made stream, so a refused call that had altered even one float would
    // show.
    EXPECT_EQ(stream->data(), vertices(both, 2)->data());
}

TEST(VertexStreamList, FindsEachComponentInTheNewestStreamThatHoldsIt) {
    VertexStreamList list({vertices(both, 2)});
    const auto uvs = VertexStream::fromVector(both, textures, std::vector<float>{1, 2, 3, 4});
    list.pushVertexStream(uvs);
    // Vertex 1, second component: element 1 * 2 + 1 = 3 of the list above, which is 4.
    EXPECT_EQ(list.getVertexProperty(1, VertexComponent::UV, 1), 4);
    // Passing true lifts the ban on a repeated component, as the push of `newer` shows, but not
    // the demand for equal vertex counts.
    EXPECT_EQ(errorOf([&] { list.pushVertexStream(vertices(both, 3), true); }),
              "All streams must have the same total number of vertices.");
    EXPECT_EQ(errorOf([&] { list.pushVertexStream(vertices(both, 2)); }),
              "Component already present in this vertex format: x, y, z");
    const auto newer = vertices(both, 2);
    list.pushVertexStream(newer, true);
    EXPECT_EQ(list.getStreamByComponent(VertexComponent::XYZ), newer.get());

    const auto mixed =
        VertexStream::extractSubStream(list, both, {&VertexComponent::UV, &VertexComponent::XYZ});
    // The order of the requested components sets the layout: vertex 0 gives u, v = 1, 2 and then
    // x, y, z = 0, 1, 2.
    EXPECT_EQ(mixed->data(), (std::vector<float>{1, 2, 0, 1, 2, 3, 4, 3, 4, 5}));
}

TEST(VertexStream, GivesUpItsDataOnlyWhereNoLostContextAsksForItAgain) {
    TestRuntime runtime;
    for (const DeviceKind device : {DeviceKind::Android, DeviceKind::IOS}) {
        runtime.app.kind = device;
        const bool gone = device == DeviceKind::IOS;
        const auto drawn = vertices(StreamUsage::WRITE, 2), read = vertices(both, 2);
        // After upload, iOS drops the data of the write-only stream; Android keeps it, because a
        // lost context can ask for it again. A readable stream keeps its data on both.
        drawn->uploaded();
        EXPECT_EQ(drawn->data().empty(), gone);
        read->uploaded();
        EXPECT_FALSE(read->data().empty());
        EXPECT_EQ(errorOf([&] { drawn->lostContextHandler(); }), gone ? "VertexStream is null" : "");

        const auto waiting = vertices(both, 2);
        // Called before the upload: on iOS locking is refused at once while the vertex count stays
        // known, and after uploaded() the data is gone even though the stream is readable.
        waiting->disposeLocalData();
        EXPECT_EQ(waiting->numVertices(), 2u);
        EXPECT_EQ(errorOf([&] { waiting->lock(), waiting->unlock(false); }),
                  gone ? "Cannot lock stream data which is already disposed." : "");
        waiting->uploaded();
        EXPECT_EQ(waiting->data().empty(), gone);
    }
}
