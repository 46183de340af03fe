/*
 * Decides whether a condition such as "([a]>1||[b]=2)&&[c]=3" holds for a set of named facts.
 * GetResult strips spaces, has JudgeValid check the form, then reduces each bracketed group to a
 * plain true or false comparison and works out what is left. Both passes share WithoutGroups and
 * differ only in the callback that answers for a group. Malformed text, unknown facts and
 * mismatched types end in an ExpressionError.
 */
#include "level/facts/ExpressionParser.h"

#include <algorithm>
#include <cmath>
#include <optional>
#include <vector>

#include "engine/data/Text.h"

namespace {

// Written as comparisons of whole numbers, so that a reduced group goes through the same parsing
// as any other and needs no facts.
constexpr std::string_view TrueText = "1=1", FalseText = "1=2";
constexpr float FractionTolerance = 0.0001f;

// A comparison, and what ties it to the one before.
struct Link {
    std::string_view Joint, Comparison;
};

struct Comparison {
    std::string_view Left, Sign, Right;
};

bool IsJoint(std::string_view text) { return text == "&&" || text == "||"; }

// Any two of & and | cut the text; a mixed pair is found out when it is used.
std::vector<Link> CutAtJoints(std::string_view text) {
    auto isHalf = [](char letter) { return letter == '&' || letter == '|'; };
    std::vector<Link> links;
    if (text.empty()) return links;
    for (std::string_view joint;;) {
        size_t at = size_t(std::ranges::adjacent_find(text, [&](char a, char b) { return isHalf(a) && isHalf(b); }) -
                           text.begin());
        links.push_back({joint, text.substr(0, at)});
        if (at == text.size()) return links;
        joint = text.substr(at, 2);
        text.remove_prefix(at + 2);
    }
}

std::optional<Comparison> CutAtSign(std::string_view text) {
    size_t at = text.find_first_of("<>|=");
    if (at == text.npos) return std::nullopt;
    // A sign takes two letters only when "=" follows something other than "=", as in ">=". In
    // "[a]==3" the sign is the first "=", and the right side "=3" then fails IsOperand.
    size_t length = text[at] != '=' && text.substr(at + 1).starts_with('=') ? 2 : 1;
    return Comparison{text.substr(0, at), text.substr(at, length), text.substr(at + length)};
}

bool IsOperand(std::string_view text) {
    return std::ranges::all_of(text, [](unsigned char letter) {
        return std::isalnum(letter) || letter >= 0x80 || letter == '_' || letter == '[' || letter == ']';
    });
}

bool IsWellFormed(std::string_view comparisons) {
    return !comparisons.empty() && std::ranges::all_of(CutAtJoints(comparisons), [](const Link& link) {
        auto parts = CutAtSign(link.Comparison);
        return parts && IsOperand(parts->Left) && IsOperand(parts->Right);
    });
}

// Each bracket stands between joints, other brackets or the ends of the text, and has its partner.
bool AreBracketsInPlace(std::string_view text) {
    int open = 0;
    for (size_t at = 0; at < text.size(); ++at) {
        if (text[at] == '(') {
            ++open;
            if (at > 0 && text[at - 1] != '(' && !(at >= 2 && IsJoint(text.substr(at - 2, 2)))) return false;
        } else if (text[at] == ')') {
            std::string_view next = text.substr(at + 1, 2);
            if (--open < 0 || !(next.empty() || next[0] == ')' || IsJoint(next))) return false;
        }
    }
    return open == 0;
}

// Puts a plain comparison in place of each group, from the inside out. No recursion: the text comes from outside.
std::string WithoutGroups(std::string_view text, const auto& holds) {
    std::string plain;
    // Where each open group begins in plain, innermost last. Inner groups are already replaced
    // when an outer one closes, so holds never sees a bracket.
    std::vector<size_t> starts;
    for (char letter : text) {
        if (letter == '(') {
            starts.push_back(plain.size());
        } else if (letter == ')') {
            bool answer = holds(std::string_view(plain).substr(starts.back()));
            plain.replace(starts.back(), plain.npos, answer ? TrueText : FalseText);
            starts.pop_back();
        } else {
            plain += letter;
        }
    }
    return plain;
}

FactValue ValueOf(std::string_view operand, const Facts& facts) {
    // A fact needs a name of at least one letter between its brackets; anything else is read as a
    // literal.
    if (operand.size() < 3 || !operand.starts_with('[') || !operand.ends_with(']')) {
        return ExpressionParser::TryGetType(operand);
    }
    std::string name(operand.substr(1, operand.size() - 2));
    auto fact = facts.find(name);
    if (fact == facts.end()) throw ExpressionError("未提供必须字段[" + name + "]");
    return fact->second;
}

template <class T>
bool CompareNumbers(T left, std::string_view sign, T right, bool areEqual) {
    if (sign == "=") return areEqual;
    if (sign == ">") return left > right;
    if (sign == ">=") return left >= right;
    if (sign == "<") return left < right;
    if (sign == "<=") return left <= right;
    throw ExpressionError("invalid character");
}

}  // namespace

bool ExpressionParser::GetResult(std::string_view condition, const Facts& facts) {
    std::string text(condition);
    std::erase(text, ' ');
    // The check has to come first, as the evaluation below takes balanced brackets for granted.
    // Text of spaces alone is empty by now and throws inside JudgeValid.
    if (!JudgeValid(text)) throw ExpressionError("invalid expression: " + text);
    return MosaicLambda(WithoutGroups(text, [&](std::string_view group) { return MosaicLambda(group, facts); }), facts);
}

bool ExpressionParser::JudgeValid(std::string_view condition) {
    if (condition.empty()) throw ExpressionError("expression is null or empty");
    if (!AreBracketsInPlace(condition)) return false;
    bool areGroupsValid = true;
    std::string rest = WithoutGroups(condition, [&](std::string_view group) {
        areGroupsValid = areGroupsValid && IsWellFormed(group);
        // The answer only fills the group's place, so the surrounding text can be checked without
        // any facts.
        return true;
    });
    return areGroupsValid && IsWellFormed(rest);
}

bool ExpressionParser::MosaicLambda(std::string_view comparisons, const Facts& facts) {
    // The first link has no joint and is tied with "and", so the start value must be true.
    bool result = true;
    for (const Link& link : CutAtJoints(comparisons)) {
        auto parts = CutAtSign(link.Comparison);
        if (!parts || !(link.Joint.empty() || IsJoint(link.Joint))) throw ExpressionError("invalid character");
        // Worked out before the joint is applied, so each comparison is evaluated even when the
        // result is settled: "1=1||[x]=2" still throws if x is not provided.
        bool holds = Compare(ValueOf(parts->Left, facts), parts->Sign, ValueOf(parts->Right, facts));
        // Joints apply strictly from left to right, with no precedence: "1=1||1=1&&1=2" is false,
        // because the last "&&" applies to all before it. Brackets are needed to bind a later pair
        // first.
        result = link.Joint == "||" ? result || holds : result && holds;
    }
    return result;
}

FactValue ExpressionParser::TryGetType(std::string_view literal) {
    // The narrowest type is tried first, so "3" is an int and text that is no number stays a
    // string.
    if (auto whole = ToNumber<int>(literal)) return *whole;
    if (auto fraction = ToNumber<float>(literal)) return *fraction;
    if (auto large = ToNumber<double>(literal)) return *large;
    return std::string(literal);
}

bool ExpressionParser::Compare(const FactValue& left, std::string_view sign, const FactValue& right) {
    // No conversion is made: a float fact of 3 against the literal 3, which is an int, throws.
    if (left.index() != right.index()) throw ExpressionError("尝试比较两个不同数据类型的值");
    if (const int* whole = std::get_if<int>(&left)) {
        return CompareNumbers(*whole, sign, std::get<int>(right), left == right);
    }
    if (const float* fraction = std::get_if<float>(&left)) {
        float other = std::get<float>(right);
        // The tolerance counts for "=" alone: 2.00005 equals 2, while the ordering signs compare
        // the exact values.
        return CompareNumbers(*fraction, sign, other, std::abs(*fraction - other) < FractionTolerance);
    }
    return false;
}
