/*
 * Reads JSON text into a tree of `Json` values through simdjson's on-demand reader, which checks a
 * value only when it is taken. The constructor copies the text into a list of one element and
 * blanks its comments, then `Parse` opens that list and `Take` calls itself for whatever stands
 * inside. All steps share one place and its line, which move forward through the text, so that a
 * problem is thrown as a `JsonError` with the line reached. A parser serves one text.
 */
#include <simdjson.h>

#include <algorithm>

#include "platform/data/Json.h"

namespace ondemand = simdjson::ondemand;

namespace {
/// What is wrong, in words for people who write content.
std::string_view Explain(simdjson::error_code error) {
    switch (error) {
        case simdjson::UTF8_ERROR:
            return "a sign that is not UTF-8";
        case simdjson::STRING_ERROR:
            return "a text with a wrong \\ sequence";
        case simdjson::T_ATOM_ERROR:
        case simdjson::F_ATOM_ERROR:
        case simdjson::N_ATOM_ERROR:
        case simdjson::INCORRECT_TYPE:
            return "neither a number, a \"text\", true, false, null, a [list] nor an {object}";
        case simdjson::INCOMPLETE_ARRAY_OR_OBJECT:
            return "a closing bracket is missing";
        default:
            return "a comma, colon, quote or bracket is missing here, or is one too many";
    }
}
}  // namespace

class JsonParser {
public:
    JsonParser(std::string_view from, std::string_view source) : source(source) {
        if (from.starts_with("\xEF\xBB\xBF")) from.remove_prefix(3);  // a mark that some editors put first
        // As the one element of a list, every kind of value can be read in the same way.
        text.reserve(from.size() + 2 + simdjson::SIMDJSON_PADDING);
        // Both brackets stand on existing lines, so line numbers do not shift. The room reserved
        // before includes the bytes that simdjson may read beyond the end.
        text.append("[").append(from).append("]");
        BlankComments();
        // Points into `text`, which must not grow or move from here on.
        reached = text.data();
    }

    Json Parse() {
        Json root;
        ondemand::document document = Open();
        try {
            bool found = false;
            for (ondemand::value value : document.get_array()) {
                // `1, 2` has become `[1, 2]`, and its second round ends here.
                if (found) Fail(tooMuch);
                found = true;
                Take(value, root);
            }
            if (!found) Fail("there is nothing in it");
            // At the true end there is no location left, only an error. `1] [2` has become `[1]
            // [2]`: the list ends early and a location remains.
            if (!document.current_location().error()) Fail(tooMuch);
        } catch (const simdjson::simdjson_error& error) {
            const char* place = reached;
            // Without a location, `place` stays at the value taken last, and the message tells
            // that line.
            if (!document.current_location().get(place)) Reach(place);
            Fail(Explain(error.error()));
        }
        return root;
    }

private:
    static constexpr std::string_view tooMuch = "there is more after the end";

    // Uses `line` as it stands, so whoever fails has to bring it up to date first.
    [[noreturn]] void Fail(std::string_view problem) const { throw JsonError(source, line, problem); }

    /// Throws when the text as a whole is none: then there is no document that could tell the place.
    ondemand::document Open() {
        ondemand::document document;
        const simdjson::error_code error = parser.iterate(text).get(document);
        if (error == simdjson::UTF8_ERROR) line = LineOfWrongSign();
        if (error) Fail(Explain(error));
        return document;
    }

    // Checks line by line, which cuts no sign in two, since a line break is never part of a longer
    // UTF-8 sign. If the lines before the last are right, the loop runs out and the last one is
    // meant.
    uint32_t LineOfWrongSign() const {
        uint32_t wrong = 1;
        std::string_view rest = text;
        for (size_t end; (end = rest.find('\n')) != rest.npos; rest.remove_prefix(end + 1), wrong++) {
            if (!simdjson::validate_utf8(rest.substr(0, end))) break;
        }
        return wrong;
    }

    /// Lines keep their numbers.
    void BlankComments() {
        // Comments are overwritten with spaces, not removed, so every place and line break stays.
        // `line` serves as a counter for the messages here and returns to 1 for the reading
        // proper.
        bool inText = false;
        for (size_t i = 0; i < text.size(); i++) {
            const char c = text[i];
            if (c == '"') {
                inText = !inText;
            } else if (c == '\\' && inText) {
                // Skips the sign after a backslash, so that `\"` does not end the text and the
                // second half of `\\` escapes nothing.
                i++;
            } else if (c == '\n') {
                if (inText) Fail("a text has no closing quote");
                line++;
            } else if (inText && static_cast<unsigned char>(c) < ' ') {
                Fail(
                    "a tab or another control character stands in a text, where it is written as \\t or "
                    "\\u0000");
            } else if (c == '/' && !inText && text[i + 1] == '/') {
                // In the last line no break follows, and the closing bracket must survive: `[5 //
                // x]` has 8 signs, so places 3 to 6 are blanked and 7 stays.
                const size_t end = std::min(text.find('\n', i), text.size() - 1);
                std::fill(text.begin() + i, text.begin() + end, ' ');
                // The loop's own step then lands on the line break, which still has to be counted.
                i = end - 1;
            }
        }
        if (inText) Fail("a text has no closing quote");
        line = 1;
    }

    /// Counts the lines up to a place further down.
    void Reach(const char* place) {
        // Only the stretch since the last place is counted, so the whole text is gone through once
        // however many values it has.
        if (place <= reached) return;
        line += static_cast<uint32_t>(std::count(reached, place, '\n'));
        reached = place;
    }

    void Take(ondemand::value from, Json& to) {
        // Comes before the value is read, so that a failure below tells the line of this value.
        Reach(from.raw_json_token().data());
        to.line = line;
        switch (from.type()) {
            case ondemand::json_type::null:
                // The type is told by the first letter alone, so a misspelt `nul` arrives here
                // too.
                if (!from.is_null()) Fail(Explain(simdjson::N_ATOM_ERROR));
                break;
            case ondemand::json_type::boolean:
                to.kind = Json::Kind::Bool;
                to.value = bool(from.get_bool());
                break;
            case ondemand::json_type::string:
                to.kind = Json::Kind::Text;
                // Copied, because the view points into the parser's own buffer.
                to.value = std::string(std::string_view(from.get_string()));
                break;
            case ondemand::json_type::number:
                TakeNumber(from, to);
                break;
            case ondemand::json_type::array:
                to.kind = Json::Kind::List;
                TakeItems(from.get_array(), to.value.emplace<std::vector<Json>>());
                break;
            case ondemand::json_type::object:
                to.kind = Json::Kind::Object;
                TakeMembers(from.get_object(), to.value.emplace<std::vector<Json::Member>>());
                break;
            default:
                Fail(Explain(simdjson::TAPE_ERROR));
        }
    }

    void TakeNumber(ondemand::value from, Json& to) const {
        ondemand::number number;
        if (from.get_number().get(number)) Fail("a number that is misspelt or beyond 64 bits");
        // Whole numbers up to 9223372036854775807 stay exact. One more still fits 64 bits without
        // a sign, but becomes a real number.
        if (number.is_int64()) {
            to.kind = Json::Kind::Integer;
            to.value = number.get_int64();
        } else {
            to.kind = Json::Kind::Real;
            to.value = number.as_double();
        }
    }

    void TakeItems(ondemand::array from, std::vector<Json>& items) {
        // The list added by the constructor is opened in `Parse` and not counted, so 64 levels
        // pass and the 65th fails.
        if (++depth > Json::mostDepth) Fail("brackets are nested too deeply");
        // The new element is filled in place. `items` does not grow until that is done, so the
        // reference holds.
        for (ondemand::value item : from) Take(item, items.emplace_back());
        depth--;
    }

    void TakeMembers(ondemand::object from, std::vector<Json::Member>& members) {
        if (++depth > Json::mostDepth) Fail("brackets are nested too deeply");
        for (ondemand::field field : from) {
            const std::string_view name = field.unescaped_key();
            Take(field.value(), members.emplace_back(name, Json()).second);
        }
        depth--;
        // Only now, when the objects inside are finished with the shared `names` and `members` no
        // longer grows under the views into it.
        CheckNames(members);
    }

    void CheckNames(const std::vector<Json::Member>& members) {
        names.clear();
        for (const auto& [name, value] : members) names.emplace_back(name, value.line);
        std::sort(names.begin(), names.end());
        const auto twice = std::adjacent_find(
            names.begin(), names.end(), [](const auto& a, const auto& b) { return a.first == b.first; });
        if (twice == names.end()) return;
        line = twice[1].second;
        Fail("\"" + std::string(twice->first) + "\" stands here twice");
    }

    const std::string_view source;
    std::string text;
    ondemand::parser parser;
    const char* reached;  // the place read last
    uint32_t line = 1;    // of that place
    int depth = 0;
    std::vector<std::pair<std::string_view, uint32_t>> names;  // of one object, with their lines
};

Json Json::Parse(std::string_view text, std::string_view source) { return JsonParser(text, source).Parse(); }
