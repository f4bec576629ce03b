#include "core/ValueMapFromJSON.h"

#include "engine/system/Files.h"
#include "engine/system/Json.h"

ValueMap ValueMapFromJSON::getValueMapFromJsonString(const std::string& text) {
    return Json::read(text).asMap();
}

ValueMap ValueMapFromJSON::getValueMapFromJsonFile(const std::string& path) {
    return getValueMapFromJsonString(Files::readText(path));
}

ValueList ValueMapFromJSON::getValueVectorFromJsonFile(const std::string& path) {
    return Json::read(Files::readText(path)).asList();
}
