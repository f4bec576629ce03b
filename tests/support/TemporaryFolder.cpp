#include "support/TemporaryFolder.h"

#include "engine/system/Files.h"

#include <cstdlib>
#include <filesystem>
#include <gtest/gtest.h>
#include <memory>

static std::string makeFolder() {
    std::string name = std::filesystem::temp_directory_path() / "emberkeep-test-XXXXXX";
    return mkdtemp(name.data()) ? name + "/" : throw std::runtime_error("no temporary folder");
}

TemporaryFolder::TemporaryFolder() : path(makeFolder()) {}

TemporaryFolder::~TemporaryFolder() {
    std::error_code ignored;
    std::filesystem::remove_all(path, ignored);
}

// Each test process writes into a folder of its own.
class OwnWritableFolder : public testing::Environment {
    void SetUp() override {
        folder = std::make_unique<TemporaryFolder>();
        Files::setWritableFolder(folder->path);
    }
    void TearDown() override { folder.reset(); }

    std::unique_ptr<TemporaryFolder> folder;
};

static const auto* const environment = testing::AddGlobalTestEnvironment(new OwnWritableFolder);
