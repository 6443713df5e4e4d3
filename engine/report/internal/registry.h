// Rows that are added when the module starts and looked up by one of their members ever after.
#pragma once
#include "engine/report/flagset.h"

template <class Row, auto Key>
class Registry {
public:
    NodeCount Add(const Row& row) {
        rows_.push_back(row);
        return NodeCount(rows_.size() - 1);
    }
    // The first row with that key; null: none.
    template <class K>
    const Row* Find(K key) const {
        for (const Row& row : rows_) {
            if (row.*Key == key) return &row;
        }
        return nullptr;
    }
    void Clear() { rows_.clear(); }

private:
    std::vector<Row> rows_;
};
