#include "core/ValueMapFromJSON.h"

#include "engine/Files.h"
#include "engine/Json.h"

ValueMap ValueMapFromJSON::getValueMapFromJsonString(const std::string& text) {
    return Json::read(text).asMap();
}

ValueMap ValueMapFromJSON::getValueMapFromJsonFile(const std::string& path) {
    return getValueMapFromJsonString(Files::readText(path));
}

ValueList ValueMapFromJSON::getValueVectorFromJsonFile(const std::string& path) {
    return Json::read(Files::readText(path)).asList();
}
