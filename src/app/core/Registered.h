#pragma once
#include <string_view>
#include <vector>

#include "engine/core/Nameless.h"

// Rows of a table that features fill from their own files, so that nobody has to know them all:
//   static const Registered<StartStep> NAMELESS{{"CoinModel", &InitCoins}};
// The rows stand there before the game starts, in no particular order.
template <class Row>
class Registered {
public:
    Registered(Row row) { Rows().push_back(std::move(row)); }
    static const std::vector<Row>& All() { return Rows(); }

    // The row of that name, or null. For rows with a Name.
    static const Row* Find(std::string_view name) {
        for (const Row& row : Rows()) {
            if (row.Name == name) return &row;
        }
        return nullptr;
    }

private:
    static std::vector<Row>& Rows() {
        static std::vector<Row> rows;
        return rows;
    }
};
