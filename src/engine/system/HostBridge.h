#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <variant>
#include <vector>

// Calls of static methods of the host app's Java part, from any thread; the game makes them through
// HostMethod.h. Behind it stands either the Java machine that loaded the library or, on Linux, a table of
// functions. A missing class or method is logged once and returns an empty text, false or 0.
namespace HostBridge {

// A text, an int, a truth value or a double, in the order of the descriptor.
using Argument = std::variant<std::string, std::int32_t, bool, double>;
using Arguments = std::vector<Argument>;

void call(const std::string& classPath, const std::string& method, const std::string& descriptor,
          const Arguments& arguments = {});
std::string callText(const std::string& classPath, const std::string& method, const std::string& descriptor,
                     const Arguments& arguments = {});
bool callBool(const std::string& classPath, const std::string& method, const std::string& descriptor,
              const Arguments& arguments = {});

// What answers the calls. The result is read by the descriptor's last letter.
using Handler = std::function<Argument(const std::string& classPath, const std::string& method,
                                       const std::string& descriptor, const Arguments& arguments)>;
void setHandler(Handler handler);

} // namespace HostBridge
