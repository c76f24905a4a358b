#pragma once

#include "core/CharString.h"

#include <memory>

struct ANTLR3_BASE_TREE_struct;

namespace Orvel::SkinEngine {

struct CFormulaRecognizer;

/// A node of a formula's syntax tree: an operator with its operands as children, a call with its
/// arguments, a literal, or a `PARAM`, whose child is the name of a value.
class CFormulaNode {
public:
    explicit CFormulaNode(ANTLR3_BASE_TREE_struct* node) : node_(node) {}

    explicit operator bool() const { return node_; }

    /// Returns the token type, as the grammar defines it.
    unsigned GetType() const;
    Core::CCharString GetText() const;
    int GetChildCount() const;
    CFormulaNode GetChild(int index) const;

private:
    ANTLR3_BASE_TREE_struct* node_;
};

/// The syntax tree of one formula. The text must outlive the tree, and the nodes are only valid
/// while the tree exists.
class CFormulaTree {
public:
    explicit CFormulaTree(const char* text);
    ~CFormulaTree();

    /// Returns an empty node if the text is not a formula, is too long, or is nested too deeply for
    /// recursive functions.
    CFormulaNode GetRoot() const { return root_; }

private:
    std::unique_ptr<CFormulaRecognizer> recognizer_;
    CFormulaNode root_{nullptr};
};

}  // namespace Orvel::SkinEngine
