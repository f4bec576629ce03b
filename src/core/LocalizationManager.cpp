#include "core/LocalizationManager.h"

#include "core/Folders.h"
#include "engine/system/Device.h"
#include "engine/system/Files.h"

namespace {

constexpr struct {
    const char *code, *name;
} kLanguages[] = {
    {"fil", "filipino"},  {"fi", "filipino"}, {"id", "indonesian"}, {"in", "indonesian"},
    {"vi", "vietnamese"}, {"bn", "bengali"},  {"hi", "hindi"},      {"th", "thai"},
    {"pt", "portuguese"}, {"es", "spanish"},  {"ko", "korean"},     {"zh", "chinese-sm"},
    {"de", "german"},     {"fr", "french"},   {"ja", "japanese"},   {"tr", "turkish"},
    {"ar", "arabic"},     {"it", "italian"},  {"ru", "russian"},
};

} // namespace

LocalizationManager::LocalizationManager() {
    const std::string device = Device::language();
    for (const auto& [code, name] : kLanguages)
        if (device == code)
            languageName = name;
    const ValueMap all = Files::readPlist(Folders::kReplacePlist + "localization.plist");
    if (const auto own = all.find(languageName); own != all.end())
        translations = own->second.asMap();
}

LocalizationManager* LocalizationManager::sharedManager() {
    static auto* shared = new LocalizationManager; // for the whole run
    return shared;
}

std::string LocalizationManager::getLocalizedString(const std::string& text) const {
    const auto translation = translations.find(text);
    return translation == translations.end() ? text : translation->second.asText();
}
