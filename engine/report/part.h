// A part of a record whose type is complete only in a layer above. Whoever puts it in knows how it ends, and
// the record can end without knowing.
#pragma once
#include <memory>

template <class T>
class Part : public std::unique_ptr<T, void (*)(T*)> {
    using Owner = std::unique_ptr<T, void (*)(T*)>;

public:
    Part() : Owner(nullptr, [](T*) {}) {}
    Part(std::nullptr_t) : Part() {}
    template <class Made>
    Part(std::unique_ptr<Made> made) : Owner(made.release(), [](T* part) { delete part; }) {}
    void reset() { Owner::reset(); }
};
