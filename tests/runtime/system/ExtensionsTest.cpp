#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "runtime/system/PhoneExtensions.h"

namespace {

TEST(Extensions, GivesNullForWhatIsMissingBrokenOrOfAnotherKind) {
    struct Store : StoreSdk {
        std::string call(const std::string&, const Json::Array&) override { return ""; }
    };
    const auto store = make<Store>();
    Extensions extensions;
    extensions.add("store", [&] { return store; });
    extensions.add("broken", []() -> Ref<Extension> { throw Error("no context"); });

    EXPECT_EQ(extensions.find<StoreSdk>("store"), store.get());
    EXPECT_EQ(extensions.find<Billing>("store"), nullptr);
    EXPECT_EQ(extensions.find<StoreSdk>("broken"), nullptr);
    EXPECT_EQ(extensions.find<StoreSdk>("other"), nullptr);
}

}  // namespace
