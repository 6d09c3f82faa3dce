#pragma once
#include <string_view>

#include <pugixml.hpp>

// The documents that layouts and effects are written in.
using XmlDocument = pugi::xml_document;
using XmlElement = pugi::xml_node;

XmlDocument parseXml(std::string_view text);  // throws Error, with the place, when it is damaged
