#pragma once

#include "client/common/vtDictionary.h"

#include <string>
#include <vector>

// Finds the rows of a designers' table by their keys. The table keeps the rows, and indexes them after each load.
template<class Row>
class RowIndex : public vtDictionary<std::string, Row*> {
public:
    // Of two rows with one key, the later counts.
    void Rebuild(std::vector<Row>& rows, std::string Row::* key)
    {
        this->Clear();
        for (Row& row : rows)
            this->Set(row.*key, &row);
    }

    // A key that is taken throws vtArgumentException, and the rows after it stay out.
    void AddUnique(std::vector<Row>& rows, std::string Row::* key)
    {
        for (Row& row : rows)
            this->Add(row.*key, &row);
    }
};
