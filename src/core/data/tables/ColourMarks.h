#pragma once
#include <string>
#include <string_view>

#include "platform/data/OrderedMap.h"
#include "platform/drawing/Colour.h"

class TableCheck;

/// Colours in the texts of tables: "<" begins the next of those that the row names, with commas between, and
/// ">" ends it.
namespace ColourMarks {

using Colours = OrderedMap<std::string, Colour>;

std::string Colourise(std::string_view text, std::string_view names, const Colours& colours);
/// Whether what the row's "ColorValue" names is there, and has its place in the text.
void Check(const TableCheck& check, const void* row, std::string_view text, std::string_view names,
           const Colours& colours);

}  // namespace ColourMarks
