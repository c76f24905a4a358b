#pragma once

#include "core/CharString.h"

#include <memory>

struct ANTLR3_BASE_TREE_struct;

namespace Orvel::SkinEngine {

struct CFormulaRecognizer;

/// One node of a formula's syntax tree: an operator over its operands, a call over its arguments, a
/// literal, or `PARAM` over the name of a value.
class CFormulaNode {
public:
    explicit CFormulaNode(ANTLR3_BASE_TREE_struct* node) : node_(node) {}

    explicit operator bool() const { return node_; }

    /// A token type of the grammar.
    unsigned GetType() const;
    Core::CCharString GetText() const;
    int GetChildCount() const;
    CFormulaNode GetChild(int index) const;

private:
    ANTLR3_BASE_TREE_struct* node_;
};

/// The syntax tree of one formula. The text must live as long as the tree, and the nodes live no
/// longer.
class CFormulaTree {
public:
    explicit CFormulaTree(const char* text);
    ~CFormulaTree();

    /// None when the text is no formula, or one nested too deeply to be worked on by recursion.
    CFormulaNode GetRoot() const { return root_; }

private:
    std::unique_ptr<CFormulaRecognizer> recognizer_;
    CFormulaNode root_{nullptr};
};

}  // namespace Orvel::SkinEngine
