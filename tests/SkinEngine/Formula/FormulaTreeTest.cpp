/*
 * Checks how the text of a formula is split into tokens and shaped into a tree, without giving
 * names or operators a meaning. Each case parses a text and prints the tree as nested lists, so
 * that grouping can be compared as plain text; a text that is not a formula prints as "none".
 * Further cases make sure that errors are reported by nothing but the missing tree, and that
 * nesting, chains of operators and memory stay limited.
 */
#include "SkinEngine/Formula/FormulaTree.h"
#include "tests/AllocationCount.h"

#include <gtest/gtest.h>

#include <string>

namespace Orvel::SkinEngine {
namespace {

/// Returns the tree in the notation of Lisp, or "none" if there is no tree.
std::string Print(CFormulaNode node) {
    // An empty root is the sign of a rejected formula.
    if (!node) return "none";
    // A node without children is printed without parentheses, so a call without arguments, such as
    // g(), looks like a plain "g". Variables stay distinct because they are printed as the child
    // of a PARAM node.
    if (node.GetChildCount() == 0) return node.GetText().GetString();
    std::string text = "(";
    text += node.GetText().GetString();
    for (int i = 0; i < node.GetChildCount(); ++i) text.append(" ").append(Print(node.GetChild(i)));
    return text + ")";
}

std::string Parse(const std::string& text) {
    const CFormulaTree tree(text.c_str());
    return Print(tree.GetRoot());
}

std::string Repeat(const std::string& text, int count) {
    std::string all;
    for (int i = 0; i < count; ++i) all += text;
    return all;
}

struct CCase {
    const char* text;
    const char* tree;
};

TEST(FormulaTree, ShapesTheTreeByPrecedence) {
    // In the first case each operator binds tighter than the one before it, so the tree leans to
    // the right; the second case has the reverse order and leans to the left. Operators of equal
    // rank group from the left, powers included. The last case is a valid tree although the
    // formula builder rejects both strings and %.
    constexpr CCase kCases[] = {
        {"1 or 2 and 3 = 4 < 5 + 6 * 7 ^ -8",
         "(or 1 (and 2 (= 3 (< 4 (+ 5 (* 6 (^ 7 (NEGATE 8))))))))"},
        {"1^2*3+4>=5!=6&&7||8", "(|| (&& (!= (>= (+ (* (^ 1 2) 3) 4) 5) 6) 7) 8)"},
        {"1-2-3", "(- (- 1 2) 3)"},
        {"2^3^2", "(^ (^ 2 3) 2)"},
        {"-2^2", "(^ (NEGATE 2) 2)"},
        {"!x+1", "(+ (! (PARAM x)) 1)"},
        {"((x))", "(PARAM x)"},
        {"-(1-2)", "(NEGATE (- 1 2))"},
        {"f (x, -1, g())", "(f (PARAM x) (NEGATE 1) g)"},
        {"f('a', #b#) % true", "(% (f 'a' #b#) true)"},
    };
    for (const CCase& c : kCases) EXPECT_EQ(Parse(c.text), c.tree) << c.text;
}

TEST(FormulaTree, SeparatesTokens) {
    // Splitting happens before any rule of grammar applies: 1===2 is read as 1, == and =, and
    // fails because the second operator has no operand, while 1<!2 falls apart into < and ! and is
    // valid. In the case with \xff, the space before the 3 is needed, since C++ would otherwise
    // read the digit as part of the escape sequence.
    constexpr CCase kCases[] = {
        // A word such as "or" is only an operator if it is not part of a longer name.
        {"not(true)", "(not true)"},
        {"or.x+order+nota+true1+false$",
         "(+ (+ (+ (+ (PARAM or.x) (PARAM order)) (PARAM nota)) (PARAM true1)) (PARAM false$))"},
        {"a OR b", "none"},
        {"Not + True", "(+ (PARAM Not) (PARAM True))"},
        {"$a..b_1._", "(PARAM $a..b_1._)"},
        {"1or 2", "(or 1 2)"},
        // Numbers.
        {"010+.5+1.50", "(+ (+ 010 .5) 1.50)"},
        {"1.", "none"},
        {"1.5.5", "none"},
        {"1e3", "none"},
        // The longest possible operator is used.
        {"1<=2", "(<= 1 2)"},
        {"1<>2", "(<> 1 2)"},
        {"1==2", "(== 1 2)"},
        {"1===2", "none"},
        {"1<!2", "(< 1 (! 2))"},
        // Strings and dates keep their delimiters and escape sequences.
        {R"('it\'s \u00e9 ' = 'é')", R"((= 'it\'s \u00e9 ' 'é'))"},
        {R"('\x')", "none"},
        {"'a\tb'", "none"},
        {"'a", "none"},
        {"#1'\n 2#", "#1'\n 2#"},
        {"#1", "none"},
        // Characters that cannot start a token are skipped.
        {"2 @ +\v\xff 3", "(+ 2 3)"},
        {" \t\n\f\r1 ", "1"},
        {"a[1]", "none"},
    };
    for (const CCase& c : kCases) EXPECT_EQ(Parse(c.text), c.tree) << c.text;
}

TEST(FormulaTree, RejectsInvalidFormulasSilently) {
    // Failures inside the loop are printed while the output is captured, so they also appear in
    // the comparison of the captured text below. Both captures must be ended by fetching their
    // text.
    testing::internal::CaptureStdout();
    testing::internal::CaptureStderr();
    // Among the rejected texts are prefix operators that directly follow each other, such as --1
    // or not -1, and calls of something that is not a name, such as 2(3).
    for (const char* text :
         {"",     " ",     "@",   "--1", "+1", "not not 1", "not -1", "-!1", "*1",
          "1+",   "1 2",   "(1",  "1)",  "()", "2(3)",      "x 1",    "x y", "x not 1",
          "f(,)", "f(1,)", "f(1", "1,2", "'",  "f(1))",     ")1"}) {
        EXPECT_EQ(Parse(text), "none") << text;
    }
    EXPECT_EQ(testing::internal::GetCapturedStdout(), "");
    EXPECT_EQ(testing::internal::GetCapturedStderr(), "");
}

TEST(FormulaTree, RejectsDeeplyNestedFormulas) {
    EXPECT_EQ(Parse(Repeat("(", 500) + "1" + Repeat(")", 500)), "1");
    EXPECT_EQ(Parse(Repeat("(", 501) + "1" + Repeat(")", 501)), "none");
    // This text is unbalanced as well, so the point is that parsing returns at all instead of
    // exhausting the stack.
    EXPECT_EQ(Parse(Repeat("f(-(", 100000)), "none");
    // Parentheses that are closed again do not add up: 1999 pairs pass here although 501 nested
    // ones fail. The chain itself may have 1999 operators but not 2000.
    EXPECT_NE(Parse(Repeat("(1)+", 1999) + "1"), "none");
    EXPECT_EQ(Parse(Repeat("(1)+", 2000) + "1"), "none");
    EXPECT_EQ(Parse(Repeat("1+", 100000) + "1"), "none");
}

TEST(FormulaTree, KeepsLittleMemory) {
    const std::size_t before = GetAllocatedBytes();
    for (int i = 0; i < 99; ++i) Parse(Repeat("1+", 450) + "1");
    // The bound allows roughly 202'000 bytes for each of the 99 formulas, which have 450 operators
    // each.
    EXPECT_LT(GetAllocatedBytes(), before + 20'000'000);
}

}  // namespace
}  // namespace Orvel::SkinEngine
