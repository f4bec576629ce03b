#include "engine/system/HostMethod.h"

#include <utility>

namespace {

// Filled while the program is being loaded. Never destroyed: a worker may still call while the process ends.
std::list<HostMethod::Signature>& signatures() {
    static auto& all = *new std::list<HostMethod::Signature>;
    return all;
}

} // namespace

const std::list<HostMethod::Signature>& HostMethod::all() {
    return signatures();
}

const HostMethod::Signature& HostMethod::add(Signature signature) {
    return signatures().emplace_back(std::move(signature));
}
