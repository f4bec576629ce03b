#pragma once

#include <string>

// A new folder, which is removed with everything in it when this object is destroyed.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;

    const std::string path; // ends with "/"
};
