// Small shared types of the engine: indexes, sets of switches, and the values that messages carry.
#pragma once
#include "host/foundation/texts.h"

using Util::TString;

// Index of an axis node, a row, a column or a line.
using NodeCount = std::uint32_t;
inline constexpr NodeCount NODELINKPTR_NULL = 0xFFFFFFFFu;  // none

// A set of switches. The enumeration E lists them with their bit numbers, which stored forms keep:
// report.bits.Has(RptBit::RowsCollapsed).
template <class E>
class FlagSet {
public:
    constexpr FlagSet() = default;
    constexpr FlagSet(std::initializer_list<E> on) {
        for (E e : on) Set(e);
    }
    constexpr bool Has(E e) const { return (word_ & Mask(e)) != 0; }
    constexpr void Set(E e, bool on = true) { word_ = on ? word_ | Mask(e) : word_ & ~Mask(e); }
    constexpr void Add(FlagSet others) { word_ |= others.word_; }
    constexpr unsigned Word() const { return word_; }  // for stored forms
    static constexpr FlagSet FromWord(unsigned word) {
        FlagSet f;
        f.word_ = word;
        return f;
    }
    constexpr bool operator==(const FlagSet&) const = default;

private:
    static constexpr unsigned Mask(E e) { return 1u << unsigned(e); }
    unsigned word_ = 0;
};

// What a message carries or answers: a number or an address. Which of them, the message says.
class MsgValue {
public:
    MsgValue(std::int64_t number = 0) : bits_(number) {}
    template <class T>
    MsgValue(T* address) : bits_(reinterpret_cast<std::intptr_t>(address)) {}
    // The receiver Takes it.
    template <class T>
    MsgValue(std::unique_ptr<T> owned) : MsgValue(owned.release()) {}
    operator std::int64_t() const { return bits_; }
    template <class T>
    T* To() const {
        return reinterpret_cast<T*>(static_cast<std::intptr_t>(bits_));
    }
    template <class T>
    std::unique_ptr<T> Take() const {
        return std::unique_ptr<T>(To<T>());
    }

private:
    std::int64_t bits_;
};
