/*
 * Expands rows with a `repeat` cell into the rows they stand for. ExpandRepeats merges the
 * defaults into a row and gives it to a RepeatedRow, which parses the names and cells once and
 * then walks through all combinations of values. The parsed formulas hold pointers to the names'
 * values, so assigning a value is enough to change what they yield. Errors are reported with the
 * source row and the column being read, which column_ must hold by then.
 */
#include "tools/content/Repeat.h"

#include <fmt/format.h>
#include <muParser.h>

#include <algorithm>
#include <cmath>
#include <deque>

#include "tools/content/Mistake.h"

namespace content {
namespace {

constexpr std::string_view Column = "repeat", Range = "..";
constexpr char DefaultsMark = '*';

// DefineFun is a template and can't choose among the overloads of std::floor, so it gets a
// function with one signature.
double Floor(double value) { return std::floor(value); }

// Where the next {formula} begins. Braces around a plain number, as in {0} and {1:00}, are left to the game,
// which puts a value there.
size_t FindFormula(std::string_view text, size_t from = 0) {
    size_t open = text.find('{', from);
    while (open != std::string_view::npos) {
        const size_t end = text.find_first_not_of("0123456789", open + 1);
        // At least one digit, then } or a colon: {1:00} is skipped, while {50*n^2} is a formula
        // because a * follows the digits. Empty braces count as a formula, too.
        const bool isGameValue =
            end != std::string_view::npos && end > open + 1 && (text[end] == '}' || text[end] == ':');
        if (!isGameValue) break;
        open = text.find('{', end);
    }
    return open;
}

// The rows that one row of the source stands for.
class RepeatedRow {
public:
    RepeatedRow(const Csv& source, const Csv::Record& record, size_t repeat)
        : source_(source), record_(record) {
        formulas_.DefineFun("floor", Floor);
        // Gives % the same rank as * and /.
        formulas_.DefineOprt("%", std::fmod, mu::prMUL_DIV);
        column_ = Column;
        std::string_view names = record.cells[repeat];
        // Names are read before the cells, because a formula knows the names that are defined when
        // it is made. Several spaces in a row give empty pieces, which are skipped.
        while (!names.empty()) {
            const size_t end = std::min(names.find(' '), names.size());
            if (end > 0) AddName(names.substr(0, end));
            names.remove_prefix(std::min(end + 1, names.size()));
        }
        for (size_t i = 0; i < record.cells.size(); ++i)
            if (i != repeat) cells_.push_back(ReadCell(record.cells[i], source.Header()[i]));
    }

    // Sets the names from left to right, one per level of recursion, and adds a row when all have
    // a value. With "a=1..2 b=1..a" the rows are (1,1), (2,1) and (2,2). A row without names
    // yields exactly one row.
    void AddTo(std::vector<Csv::Record>& rows, size_t name = 0) {
        if (name == names_.size()) {
            // All copies keep the row number of the source, so that later reports lead back to it.
            Csv::Record row{record_.row, {}};
            for (Cell& cell : cells_) {
                column_ = cell.column;
                row.cells.push_back(Text(cell));
            }
            rows.push_back(std::move(row));
            return;
        }
        Name& current = names_[name];
        // Set again at each level, since filling the cells of an earlier row has moved it on.
        column_ = Column;
        // Evaluated anew on each visit, as it may depend on the names before it.
        current.value = Value(current.first);
        if (!current.isRange) return AddTo(rows, name + 1);
        const double last = Value(current.last);
        for (const auto& [end, value] : {std::pair(&current.first, current.value), {&current.last, last}})
            if (value != std::floor(value))
                Fail(end->GetExpr() + "is no whole number; a range is written 1..7");
        // The formulas read current.value through their pointer, so the loop variable itself is
        // their input. When last is below the start, no row is added.
        for (; current.value <= last; ++current.value) AddTo(rows, name + 1);
    }

private:
    struct Name {
        double value = 0;
        mu::Parser first, last;
        bool isRange = false;
    };
    struct Cell {
        std::string_view column;
        std::string text;                                          // in front of the first formula
        std::vector<std::pair<mu::Parser, std::string>> formulas;  // each with the text behind it
        // The column's prefix alone decides about rounding, whatever the formula yields.
        bool IsWhole() const { return !column.starts_with("f_"); }
    };

    // Splits "n=1..99" into the name n and the formulas 1 and 99. Without the two dots, the whole
    // text behind the = is the formula for the single value.
    void AddName(std::string_view text) {
        const size_t equals = text.find('=');
        if (equals == std::string_view::npos) Fail(std::string(text) + " names no value");
        const std::string_view values = text.substr(equals + 1);
        const size_t range = values.find(Range);
        // A single fraction needs no name, so this must be a range that lacks a dot.
        if (values.find_first_not_of("0123456789.") == std::string_view::npos &&
            std::ranges::count(values, '.') == 1)
            Fail(std::string(values) + " is no whole number; a range is written 1..7");
        Name& name = names_.emplace_back();
        name.isRange = range != std::string_view::npos;
        name.first = Formula(values.substr(0, range));
        if (name.isRange) name.last = Formula(values.substr(range + Range.size()));
        try {
            // Comes after the name's own formulas are made, so these can use earlier names but not
            // the name itself.
            formulas_.DefineVar(std::string(text.substr(0, equals)), &name.value);
        } catch (const mu::ParserError& error) {
            Fail(error.GetMsg());
        }
    }

    // Cuts "level_{n}/{n+1}" into the text "level_", the formula n followed by "/", and the
    // formula n+1 followed by nothing. Braces for the game, such as {0}, stay within the texts.
    Cell ReadCell(std::string_view text, std::string_view column) {
        column_ = column;
        Cell cell{column, std::string(text.substr(0, FindFormula(text))), {}};
        text.remove_prefix(cell.text.size());
        while (!text.empty()) {
            const size_t end = text.find('}');
            if (end == std::string_view::npos) Fail(std::string(text) + " has no end");
            const size_t next = std::min(FindFormula(text, end), text.size());
            cell.formulas.emplace_back(Formula(text.substr(1, end - 1)),
                                       text.substr(end + 1, next - end - 1));
            text.remove_prefix(next);
        }
        return cell;
    }

    // The library would take a single = for an assignment, and commas for a list of which only the last value
    // counts.
    mu::Parser Formula(std::string_view text) const {
        int depth = 0;
        for (size_t i = 0; i < text.size(); ++i) {
            depth += (text[i] == '(') - (text[i] == ')');
            // Inside brackets a comma parts arguments, as in min(a,b).
            if (text[i] == ',' && depth < 1) Fail(std::string(text) + " has a comma outside of brackets");
            if (text[i] != '=') continue;
            if (text.substr(i + 1, 1) == "=") {
                // Steps over the second = of ==, which would otherwise be judged by itself. The =
                // of <=, >= and != passes through the test of the character before it.
                ++i;
            } else if (i == 0 || std::string_view("<>!").find(text[i - 1]) == std::string_view::npos) {
                Fail(std::string(text) + " has a single =; equal is ==");
            }
        }
        // A copy brings along the functions and the names defined so far.
        mu::Parser formula = formulas_;
        formula.SetExpr(std::string(text));
        return formula;
    }

    double Value(mu::Parser& formula) const {
        try {
            const double value = formula.Eval();
            // Catches infinite results before they are rounded. The Mistake isn't a ParserError,
            // so it passes the handler below.
            if (!std::isfinite(value)) Fail(formula.GetExpr() + "is no number");
            return value;
        } catch (const mu::ParserError& error) {
            if (error.GetCode() == mu::ecUNASSIGNABLE_TOKEN)
                Fail(formula.GetExpr() + "needs a value for " + error.GetToken());
            Fail(formula.GetExpr() + "can't be read: " + error.GetMsg());
        }
    }

    std::string Text(Cell& cell) const {
        std::string text = cell.text;
        for (auto& [formula, behind] : cell.formulas) {
            const double value = Value(formula);
            // Halves are rounded away from zero: 2.5 becomes 3. Going through float hides the
            // noise of double: 0.1+0.2 is written 0.3.
            text += cell.IsWhole() ? fmt::format("{}", std::llround(value))
                                   : fmt::format("{}", static_cast<float>(value));
            text += behind;
        }
        return text;
    }

    [[noreturn]] void Fail(const std::string& what) const {
        throw Mistake(source_.File(), record_.row, std::string(column_) + ": " + what);
    }

    const Csv& source_;
    const Csv::Record& record_;
    std::string_view column_;  // that is being read, for reports
    mu::Parser formulas_;      // has the names as variables
    // A deque, because adding a name must not move the earlier ones, whose values the parsers
    // point to.
    std::deque<Name> names_;
    std::vector<Cell> cells_;
};

}  // namespace

Csv ExpandRepeats(const Csv& source) {
    const auto repeat = source.FindColumn(Column);
    if (!repeat) return source;
    std::vector<std::string> header = source.Header();
    header.erase(header.begin() + static_cast<std::ptrdiff_t>(*repeat));
    std::vector<Csv::Record> rows;
    std::vector<std::string> defaults(source.Header().size());
    int firstRow = 0;
    for (Csv::Record record : source.Records()) {
        std::string& names = record.cells[*repeat];
        if (names.starts_with(DefaultsMark)) {
            // The space keeps the default names apart from a row's own when they are appended:
            // "m=1..3" and "*n=1..2" give "m=1..3 n=1..2". So the default names run fastest and
            // may use the row's names.
            names[0] = ' ';
            defaults = std::move(record.cells);
            continue;
        }
        // Stays 0 when the table holds nothing but defaults, which is no Mistake.
        if (firstRow == 0) firstRow = record.row;
        names += defaults[*repeat];
        for (size_t i = 0; i < defaults.size(); ++i)
            if (record.cells[i].empty()) record.cells[i] = defaults[i];
        RepeatedRow(source, record, *repeat).AddTo(rows);
    }
    if (rows.empty() && firstRow > 0)
        throw Mistake(source.File(), firstRow,
                      "the table has no rows: its ranges are empty; a range runs upwards, as 1..99");
    return Csv(source.File(), std::move(header), std::move(rows));
}

}  // namespace content
