#pragma once
#include <string_view>

#include <pugixml.hpp>

// XML, the format of layouts and effects.
using XmlDocument = pugi::xml_document;
using XmlElement = pugi::xml_node;

XmlDocument parseXml(std::string_view text);  // throws an Error with the line number if the text is malformed
