#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

// Calls of static methods of the host app's Java part, from any thread; the game makes them through
// HostMethod.h. The calls are answered either by the Java VM that loaded the library or, on Linux, by a table
// of functions. A missing class or method is logged once and returns an empty text or false.
namespace HostBridge {

// `Arguments` follow the order of the descriptor.
using Argument = std::variant<std::string, std::int32_t, bool, double>;
using Arguments = std::vector<Argument>;

void call(const std::string& classPath, const std::string& method, const std::string& descriptor,
          const Arguments& arguments = {});
std::string callText(const std::string& classPath, const std::string& method, const std::string& descriptor,
                     const Arguments& arguments = {});
bool callBool(const std::string& classPath, const std::string& method, const std::string& descriptor,
              const Arguments& arguments = {});

// What answers the calls. The end of the descriptor tells the kind of result that is expected.
using Handler = std::function<Argument(const std::string& classPath, const std::string& method,
                                       const std::string& descriptor, const Arguments& arguments)>;
void setHandler(Handler handler);

} // namespace HostBridge
