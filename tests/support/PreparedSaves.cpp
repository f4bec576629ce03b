#include "support/PreparedSaves.h"

#include "engine/system/Files.h"
#include "engine/system/Log.h"

std::string preparedSave(const std::string& name) {
    const std::string sql = Files::readText(TITLE_SAVES + name + ".sql");
    ASSERT(!sql.empty(), "there is such a prepared save");
    return sql;
}
