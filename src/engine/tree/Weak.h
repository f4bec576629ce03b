#pragma once

#include "engine/system/Log.h"

#include <memory>
#include <type_traits>

// Base of everything that a Weak<T> can point to: nodes, and those delegates that are no nodes. Such objects
// must live in a std::shared_ptr from the start.
class Tracked : public std::enable_shared_from_this<Tracked> {
public:
    Tracked() = default;
    Tracked(const Tracked&) = delete;
    Tracked& operator=(const Tracked&) = delete;
    virtual ~Tracked() = default;
};

// A reference that owns nothing and reads null once its target is gone. T may also be an interface that the
// target implements. Usable from the target's `init` on, but not in its constructor.
template <class T> class Weak {
public:
    Weak() = default;
    Weak(std::nullptr_t) {}
    template <class U> Weak(U* object) : target(object) {
        if (!object)
            return;
        Tracked* const base = tracked(object);
        ASSERT(base, "a delegate derives from Tracked, or it could not be seen to go");
        life = base->weak_from_this();
    }
    template <class U> Weak(const std::shared_ptr<U>& object) : Weak(object.get()) {}
    template <class U> Weak(const Weak<U>& other) : life(other.life), target(other.target) {}

    T* get() const { return life.expired() ? nullptr : target; }
    T* operator->() const { return get(); }
    operator T*() const { return get(); }
    // Keeps the target alive for as long as the result is held; null when it is gone.
    std::shared_ptr<T> lock() const {
        auto owner = life.lock();
        return owner ? std::shared_ptr<T>(owner, target) : nullptr;
    }

private:
    template <class U> friend class Weak;

    template <class U> static Tracked* tracked(U* object) {
        if constexpr (std::is_base_of_v<Tracked, U>)
            return object;
        else
            return dynamic_cast<Tracked*>(object);
    }

    std::weak_ptr<Tracked> life;
    T* target = nullptr;
};
