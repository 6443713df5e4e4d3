// A cache of objects that are expensive to build: it drops them by age and, oldest first, by count.
//
// The settings file may change a cache ([debugging] Cache_Horizon, Cache_MaxSize, Cache_On; with "_" and the
// cache's name behind the key only that one). Cache_Path names a file that gets its counts when it ends.
#pragma once
#include "host/foundation/platform.h"

namespace Util {

struct CacheSettings {
    std::optional<double> horizon;
    std::optional<unsigned> maxSize;
    std::optional<bool> on;
    static CacheSettings Read(const TString& cacheName);
};

// What a cache has done in its life.
struct CacheStatistics {
    TString name;
    double horizon = 0;
    unsigned hits = 0, inserts = 0, retrieves = 0;
    unsigned conflicts = 0;     // inserts that replaced an entry
    void AppendToFile() const;  // when the settings name one
};

template <class T, class Key, class SubKey>
class TObjectCache {
public:
    // Limits in seconds and in entries; 0: no limit.
    TObjectCache(double horizonSeconds, const TString& name, unsigned maxEntries)
        : TObjectCache(horizonSeconds, name, maxEntries, CacheSettings::Read(name)) {}
    // With these settings in place of those of the file.
    TObjectCache(double horizonSeconds, const TString& name, unsigned maxEntries,
                 const CacheSettings& settings)
        : maxSize(maxEntries), horizon_(horizonSeconds) {
        horizonFromSettings = settings.horizon.has_value();
        maxSizeFromSettings = settings.maxSize.has_value();
        onFromSettings = settings.on.has_value();
        horizon_ = settings.horizon.value_or(horizon_);
        maxSize = settings.maxSize.value_or(maxSize);
        on_ = settings.on.value_or(true);
        statistics_.name = name;
        statistics_.horizon = horizon_;
    }
    ~TObjectCache() { statistics_.AppendToFile(); }

    // False: not there, or the cache is off. The object stays the cache's and lives until its next call.
    bool Retrieve(Key key, SubKey subKey, T*& object) {
        if (!on_) return false;
        ++statistics_.retrieves;
        Purge();
        const auto found = entries_.find({key, subKey});
        if (found == entries_.end()) return false;
        ++statistics_.hits;
        if (touchOnRetrieve) {
            ages_.erase(found->second.stamp);
            Stamp(found);
        }
        object = found->second.object.get();
        return true;
    }

    // Takes the object in place of an earlier one. False: the cache is off, it stays the caller's.
    bool Store(Key key, SubKey subKey, std::unique_ptr<T>& object) {
        if (!on_) return false;
        ++statistics_.inserts;
        if (ClearHelper(key, subKey)) ++statistics_.conflicts;
        const auto entry = entries_.emplace(Id{key, subKey}, Entry{std::move(object), 0}).first;
        Stamp(entry);
        Purge();
        return true;
    }

    // Takes one entry out and hands it over; false: not there.
    bool ClearHelper(Key key, SubKey subKey, std::unique_ptr<T>* removed = nullptr) {
        const auto found = entries_.find({key, subKey});
        if (found == entries_.end()) return false;
        if (removed) *removed = std::move(found->second.object);
        ages_.erase(found->second.stamp);
        entries_.erase(found);
        return true;
    }

    void Clear() {
        entries_.clear();
        ages_.clear();
    }

    // Applies the limits; call it after maxSize has changed.
    void Purge() {
        const double now = SecondsSinceStart();
        while (!ages_.empty()) {
            const auto oldest = ages_.begin();
            const bool tooOld = horizon_ > 0 && now - oldest->first > horizon_;
            const bool tooMany = maxSize > 0 && entries_.size() > maxSize;
            if (!tooOld && !tooMany) return;
            entries_.erase(oldest->second);
            ages_.erase(oldest);
        }
    }

    const CacheStatistics& Statistics() const { return statistics_; }

    unsigned maxSize;
    bool touchOnRetrieve = false;  // what is used stays longest
    // Whoever resizes a cache leaves a limit alone that the settings file gave.
    bool horizonFromSettings = false;
    bool maxSizeFromSettings = false;
    bool onFromSettings = false;

private:
    using Id = std::pair<Key, SubKey>;
    struct Entry {
        std::unique_ptr<T> object;
        double stamp;
    };

    // Stamps rise strictly, also within one tick of the clock.
    void Stamp(typename std::map<Id, Entry>::iterator entry) {
        double stamp = SecondsSinceStart();
        if (!ages_.empty() && ages_.rbegin()->first >= stamp) stamp = ages_.rbegin()->first + 1e-9;
        entry->second.stamp = stamp;
        ages_.emplace(stamp, entry->first);
    }

    double horizon_;
    bool on_ = true;
    CacheStatistics statistics_;
    std::map<Id, Entry> entries_;
    std::map<double, Id> ages_;
};

}  // namespace Util
