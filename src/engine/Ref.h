#pragma once

// Ref<T> is a weak reference to an object: it reads as null once the object is gone. It works for every class
// that derives from Living, and for the interfaces that such a class implements.

#include <cstdint>
#include <type_traits>
#include <utility>

namespace engine {

/// Tells whether one Living object is still alive. All references to the object share one mark.
class Liveness {
public:
    Liveness() = default;
    Liveness(const Liveness& other) : mark(other.mark) {
        if (mark) ++mark->holders;
    }
    Liveness(Liveness&& other) noexcept : mark(std::exchange(other.mark, nullptr)) {}
    Liveness& operator=(Liveness other) noexcept {
        std::swap(mark, other.mark);
        return *this;
    }
    ~Liveness() {
        if (mark) Leave(mark);
    }

    bool IsAlive() const { return mark && mark->alive; }
    /// Whether both belong to the same object.
    bool operator==(const Liveness& other) const { return mark == other.mark; }

private:
    friend class Living;
    struct Mark {
        uint32_t holders = 0;
        bool alive = true;
    };
    explicit Liveness(Mark* mark) : mark(mark) { ++mark->holders; }
    /// Not inlined: otherwise the compiler warns of a use after free that can't happen.
    [[gnu::noinline]] static void Leave(Mark* mark) {
        if (--mark->holders == 0) delete mark;
    }
    Mark* mark = nullptr;
};

class Living {
public:
    Living() = default;
    Living(const Living&) {}  // a copy lives a life of its own
    Living& operator=(const Living&) { return *this; }
    virtual ~Living() { EndLife(); }

    Liveness Life() const {
        if (!life.mark) life = Liveness(new Liveness::Mark);
        return life;
    }

protected:
    /// From here on every Ref to this object reads as null. The destructor calls this at the latest.
    void EndLife() {
        if (life.mark) life.mark->alive = false;
    }

    /// For an object that is reused: references made before read as null, as if it had been deleted.
    void BeginNewLife() {
        EndLife();
        life = {};
    }

private:
    mutable Liveness life;
};

/// The Living object behind a pointer, also behind a pointer to one of its interfaces.
template <class T>
const Living* LivingOf(const T* object) {
    if constexpr (std::is_convertible_v<const T*, const Living*>)
        return object;
    else
        return dynamic_cast<const Living*>(object);
}

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* object) : object(object) {
        if (object) life = LivingOf(object)->Life();
    }
    template <class U>
    requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}

    T* Get() const { return life.IsAlive() ? object : nullptr; }
    explicit operator bool() const { return Get() != nullptr; }
    /// Whether it refers to an object that is gone.
    bool IsLost() const { return object && !life.IsAlive(); }
    T* operator->() const { return Get(); }
    T& operator*() const { return *Get(); }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(const T* other) const { return Get() == other; }

private:
    T* object = nullptr;
    Liveness life;
};

}  // namespace engine
