/*
 * Puts layouts into the fake app files and loads them by name, to show that a change to one loaded
 * document does not reach another and that broken XML is refused.
 */
#include "content/XMLResources.h"

#include <gtest/gtest.h>

#include "runtime/base/Error.h"
#include "tests/content/Installed.h"

namespace {

TEST(XMLResources, GivesEachCallerADocumentOfItsOwn) {
    Installed runtime;
    const std::string_view text = "<garage><text text=\"Größe 車\"/></garage>";
    runtime.files.app["layouts/garage.xml"] = Bytes(text.begin(), text.end());
    const XmlDocument mine = XMLResources::getXMLByName(LayoutName{"garage"});
    const XmlDocument yours = XMLResources::getXMLByName(LayoutName{"garage"});
    mine.child("garage").child("text").attribute("text").set_value("changed");
    EXPECT_STREQ(yours.child("garage").child("text").attribute("text").value(), "Größe 車");

    // The first 20 bytes end just after the opening quote of the attribute, so the XML is
    // malformed.
    runtime.files.app["layouts/mail.xml"] = Bytes(text.begin(), text.begin() + 20);
    EXPECT_THROW(XMLResources::getXMLByName(LayoutName{"mail"}), Error);
}

}  // namespace
