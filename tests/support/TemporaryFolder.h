#pragma once

#include <string>

// A new folder, gone with everything in it when this object is.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;

    const std::string path; // ends with "/"
};
