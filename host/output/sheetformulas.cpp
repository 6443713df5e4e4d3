#include "host/output/internal/sheetformulas.h"

#include <cmath>

#include "host/output/internal/figures.h"

namespace {

constexpr std::size_t kLongestFormula = 8000;

// A text and what it comes to.
struct Expression {
    std::string text;
    double value = 0;
};

double Sign(double number) { return number > 0 ? 1 : number < 0 ? -1 : 0; }

bool IsProduct(const ReportCellFormulaType& formula) {
    if (!formula.operatorForm || formula.terms.empty()) return false;
    return formula.terms[0].op == kInventoryProduct || formula.terms[0].op == kQuantityTimesPrice;
}

class FormulaText {
public:
    FormulaText(const SheetFigures& itsFigures, const ReportCellFormulaType& itsFormula,
                const SheetPlace& itsPlace)
        : figures(itsFigures), formula(itsFormula), place(itsPlace) {}

    std::optional<Expression> Make() const {
        if (formula.isRange)
            return formula.terms.size() == 2 ? Range(formula.terms[0], formula.terms[1]) : std::nullopt;
        if (!formula.operatorForm || formula.terms.size() != 2) return Sum();
        std::optional<Expression> made = Operators();
        if (made && formula.negateResult) made = Expression{"-(" + made->text + ")", -made->value};
        return made;
    }

private:
    // The row of the sheet that holds the term, or nothing when it lies on another sheet.
    std::optional<std::size_t> RowOf(const FormulaTerm& term) const {
        if (term.column == 0 || term.column > figures.Columns()) return std::nullopt;
        const std::int64_t row = std::int64_t(term.row) - figures.FirstRow();
        if (row < 0 || row >= std::int64_t(figures.Rows())) return std::nullopt;
        return std::size_t(row);
    }

    // Sums turn the sign of each term instead of the result: income is held negative and shown positive.
    bool IsNegative(const FormulaTerm& term) const { return term.negate != formula.negateResult; }

    std::optional<Expression> Read(const FormulaTerm& term, bool negative) const {
        const std::optional<std::size_t> row = RowOf(term);
        if (!row) return std::nullopt;
        const std::size_t column = term.column - 1;
        const double value = figures.At(*row, column);
        const std::string name = CellName(place.firstRow + int(*row), place.firstColumn + int(column));
        return negative ? Expression{"-" + name, -value} : Expression{name, value};
    }

    std::optional<Expression> Range(const FormulaTerm& first, const FormulaTerm& last) const {
        const std::optional<std::size_t> top = RowOf(first), bottom = RowOf(last);
        if (!top || !bottom || *top > *bottom || first.column > last.column) return std::nullopt;
        double sum = 0;
        for (std::size_t row = *top; row <= *bottom; ++row) {
            for (std::size_t column = first.column - 1; column < last.column; ++column)
                sum += figures.At(row, column);
        }
        const std::string area =
            CellName(place.firstRow + int(*top), place.firstColumn + int(first.column) - 1) + ":" +
            CellName(place.firstRow + int(*bottom), place.firstColumn + int(last.column) - 1);
        return IsNegative(first) ? Expression{"-SUM(" + area + ")", -sum}
                                 : Expression{"SUM(" + area + ")", sum};
    }

    // How many terms from this one on stand one below the other, or side by side, with one sign.
    std::size_t RunFrom(std::size_t first) const {
        const std::vector<FormulaTerm>& terms = formula.terms;
        const FormulaTerm& start = terms[first];
        const auto length = [&](unsigned down, unsigned across) {
            unsigned n = 1;
            while (first + n < terms.size() && terms[first + n].negate == start.negate &&
                   terms[first + n].row == start.row + n * down &&
                   terms[first + n].column == start.column + n * across)
                ++n;
            return n;
        };
        return std::max(length(1, 0), length(0, 1));
    }

    // Long runs become ranges, or a total of very many rows would be too long for a formula.
    std::optional<Expression> Sum() const {
        constexpr std::size_t kShortestRange = 5;
        Expression sum;
        for (std::size_t i = 0, count = 0; i < formula.terms.size(); i += count) {
            const FormulaTerm& term = formula.terms[i];
            const std::size_t run = RunFrom(i);
            count = run < kShortestRange ? 1 : run;
            const std::optional<Expression> part =
                count == 1 ? Read(term, IsNegative(term)) : Range(term, formula.terms[i + count - 1]);
            if (!part) return std::nullopt;
            if (!sum.text.empty() && !IsNegative(term)) sum.text += '+';
            sum.text += part->text;
            sum.value += part->value;
            if (sum.text.size() > kLongestFormula) return std::nullopt;
        }
        return sum.text.empty() ? std::nullopt : std::optional(sum);
    }

    std::optional<Expression> Operators() const {
        const std::optional<Expression> first = Read(formula.terms[0], formula.terms[0].negate);
        const std::optional<Expression> second = Read(formula.terms[1], formula.terms[1].negate);
        if (!first || !second) return std::nullopt;
        const std::string &a = first->text, &b = second->text;
        const double x = first->value, y = second->value;
        switch (formula.terms[0].op) {
            case kMinus:
                return Expression{a + "-(" + b + ")", x - y};
            case kPercentChange:
                return Expression{"IF(" + b + "=0,SIGN(" + a + "),(" + a + "-(" + b + "))/ABS(" + b + "))",
                                  y == 0 ? Sign(x) : (x - y) / std::abs(y)};
            case kPercentOfBase:
            case kPercentInRow:
                return Expression{"IF(" + b + "=0,0," + a + "/(" + b + "))", y == 0 ? 0 : x / y};
            case kInventoryProduct:
            case kQuantityTimesPrice:
                return Expression{a + "*(" + b + ")", x * y};
            default:
                return Expression{a + "+" + b, x + y};
        }
    }

    const SheetFigures& figures;
    const ReportCellFormulaType& formula;
    const SheetPlace& place;
};

}  // namespace

std::string CellName(int row, int column) {
    constexpr int kLetters = 26;
    std::string letters;
    for (int rest = column; rest >= 0; rest = rest / kLetters - 1)
        letters.insert(0, 1, char('A' + rest % kLetters));
    return letters + std::to_string(row + 1);
}

void SheetFigures::Add(const ReportTable::Row& row) {
    if (rows == 0) firstRow = row.number;
    for (std::size_t column = 0; column < std::min(row.cells.size(), values.size()); ++column) {
        const double value = FigureOf(row.cells[column]).value_or(0);
        if (value == 0) continue;
        values[column].resize(rows + 1);
        values[column].back() = value;
    }
    ++rows;
}

std::string SheetFormula(const SheetFigures& figures, const ReportTable::Cell& cell,
                         const SheetPlace& place) {
    const std::optional<double> shown = FigureOf(cell);
    if (!cell.formula || !shown) return {};
    const std::optional<Expression> made = FormulaText(figures, *cell.formula, place).Make();
    if (!made || made->text.size() > kLongestFormula) return {};
    constexpr double kNoise = 1e-9;
    const int decimals = DecimalsOf(cell.text);
    const double difference = std::abs(made->value - *shown);
    if (difference > 0.5 * std::pow(10, -decimals) + kNoise) return {};
    // The report's totals add rounded products, so those of the sheet must too.
    if (difference > kNoise && IsProduct(*cell.formula))
        return "ROUND(" + made->text + "," + std::to_string(decimals) + ")";
    return made->text;
}
