// What a form stores that several people may have open at once.
//
// It writes only what its user has changed; what somebody else changed meanwhile stays. Where both have
// changed the same, nothing is stored: the user is told, and the form shows what it is now. For each value
// the form hands over what its user has made of it, what it showed him, and what is stored now:
//
//     EditMerge merge;
//     merge.Take(typed.notes, shown.notes, stored.notes);
//     merge.Take(typed.customer, shown.customer, stored.customer);
//     if (const Util::Status status = merge.Answer(); !status) ...  // tell it and show `typed` again
//
// The user's other changes are kept in `typed`, so that he can go on.
#pragma once
#include <map>

#include "host/foundation/status.h"

class EditMerge {
public:
    // Afterwards `typed` is what is to be stored or shown, and `shown` what is stored.
    template <class Value>
    void Take(Value& typed, Value& shown, const Value& stored) {
        if (!(stored == shown) && !(stored == typed)) {
            if (!(typed == shown)) isLost = true;
            typed = stored;
        }
        shown = stored;
    }

    // Members of a record, each by itself.
    template <class Record, class... Members>
    void TakeMembers(Record& typed, Record& shown, const Record& stored, Members Record::*... members) {
        (Take(typed.*members, shown.*members, stored.*members), ...);
    }

    // A table, each entry by itself.
    template <class Key, class Value>
    void TakeEach(std::map<Key, Value>& typed, std::map<Key, Value>& shown,
                  const std::map<Key, Value>& stored) {
        std::map<Key, Value> all = typed;
        all.insert(shown.begin(), shown.end());
        all.insert(stored.begin(), stored.end());
        const auto find = [](const std::map<Key, Value>& table, const Key& key) {
            const auto found = table.find(key);
            return found == table.end() ? std::optional<Value>() : std::optional(found->second);
        };
        for (const auto& [key, any] : all) {
            std::optional<Value> entry = find(typed, key), before = find(shown, key);
            Take(entry, before, find(stored, key));
            if (entry)
                typed.insert_or_assign(key, *entry);
            else
                typed.erase(key);
        }
        shown = stored;
    }

    // Bits that say something together make one value.
    template <class Flags>
    void TakeBits(Flags& typed, Flags& shown, Flags stored, std::initializer_list<Flags> together) {
        Flags left = Flags(~Flags(0));
        const auto take = [&](Flags mask) {
            Flags bits = Flags(typed & mask), before = Flags(shown & mask);
            Take(bits, before, Flags(stored & mask));
            typed = Flags((typed & ~mask) | bits);
            left = Flags(left & ~mask);
        };
        for (const Flags mask : together) take(mask);
        while (left != 0) take(Flags(left & (~left + 1)));  // one bit after the other
        shown = stored;
    }

    // A failure with a text for the user when a change of his got lost.
    Util::Status Answer() const {
        if (!isLost) return {};
        return {kChangedMeanwhile,
                "Somebody else has changed the same meanwhile. Nothing was stored: the window now shows what "
                "it is. "
                "Enter your change again if it is still wanted."};
    }
    static constexpr std::int32_t kChangedMeanwhile = -30;

private:
    bool isLost = false;
};
