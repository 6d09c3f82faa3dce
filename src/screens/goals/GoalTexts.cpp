/*
 * Splits a translated text around its number marks: "a#{number}b" gives "a" and "b", and a text
 * without a mark comes back whole with an empty second part.
 */
#include "screens/goals/GoalTexts.h"

#include "content/LT.h"

std::pair<std::string, std::string> aroundNumber(const std::string& key) {
    constexpr std::string_view Mark = "#{number}";
    const std::string text = LTString(key);
    const size_t at = text.find(Mark);
    if (at == std::string::npos) return {text, ""};
    const std::string rest = text.substr(at + Mark.size());
    return {text.substr(0, at), rest.substr(0, rest.find(Mark))};
}
