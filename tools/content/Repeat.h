#pragma once

#include "tools/content/Csv.h"

namespace content {

// A long run of rows can stand in a source file as one. Its column `repeat` tells which values a name takes,
// and the other cells hold {formulas} of it:
//
//     repeat,n_level,n_exp,s_name
//     n=1..99,{n},{50*n^2},level_{n}
//
// With several names, parted by spaces, the last one runs fastest; NAME=FORMULA names a single value. The
// formulas know + - * / % ^, comparisons, a ? b : c, min, max, floor and the like. Results are rounded to
// whole numbers, except in columns that begin with f_. Braces with a plain number, as in {0} and {1:00}, are
// no formulas: there the game puts a value into a text. A range may be empty, but a Mistake says so when no
// row is left of the whole table.
//
// A row whose `repeat` begins with * isn't part of the table. Up to the next such row, its cells fill the
// empty cells of the rows below it, and its names are added to theirs.
Csv ExpandRepeats(const Csv& source);

}  // namespace content
