#pragma once

#include "engine/system/Value.h"

#include <string>

// The game's texts in the device's language. A change of that language shows at the next start. A text
// without a translation stays English. Main thread.
class LocalizationManager {
public:
    LocalizationManager();
    static LocalizationManager* sharedManager();

    std::string getLocalizedString(const std::string& text) const;
    std::string getLocalizedStringForNumber(const std::string& text) const { return text; }

    // The language's name in the translation file, such as "spanish"; "english" for an unknown language.
    const std::string& language() const { return languageName; }

private:
    std::string languageName = "english";
    ValueMap translations;
};
