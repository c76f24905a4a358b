#include "SkinEngine/Formula/FormulaTree.h"

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <cstring>
#include <utility>

// These headers define macros for all token types, so they are included last.
#include "SkinEngine/Formula/FormulaLexer.h"
#include "SkinEngine/Formula/FormulaParser.h"

namespace Orvel::SkinEngine {

namespace {

constexpr std::size_t kMaxLength = 100'000;  // each character can need almost a kilobyte of memory
constexpr int kMaxParentheses = 500;
constexpr int kMaxTreeLevels = 2000;

constexpr ANTLR3_UINT32 kOpeningParenthesis = T__31;
constexpr ANTLR3_UINT32 kClosingParenthesis = T__32;

struct CFree {
    void operator()(ANTLR3_INPUT_STREAM* input) const { input->close(input); }
    template <class T>
    void operator()(T* part) const {
        part->free(part);
    }
};

template <class T>
using TPart = std::unique_ptr<T, CFree>;

/// The parser's runtime needs pointers to non-const characters, but does not change them.
pANTLR3_UINT8 GetChars(const char* text) {
    return reinterpret_cast<pANTLR3_UINT8>(const_cast<char*>(text));
}

/// Replaces the runtime's function for error messages, which writes to stderr.
void DisplayNothing(ANTLR3_BASE_RECOGNIZER*, pANTLR3_UINT8*) {}

bool IsNestedTooDeeply(ANTLR3_COMMON_TOKEN_STREAM& tokens) {
    tokens.tstream->_LT(tokens.tstream, 1);  // reads all tokens
    ANTLR3_VECTOR* const list = tokens.getTokens(&tokens);
    int level = 0;
    for (ANTLR3_UINT32 i = 0; i < list->count; ++i) {
        const auto* token = static_cast<ANTLR3_COMMON_TOKEN*>(list->get(list, i));
        if (token->type == kOpeningParenthesis && ++level > kMaxParentheses) return true;
        if (token->type == kClosingParenthesis) level = std::max(level - 1, 0);
    }
    return false;
}

bool HasMoreLevels(CFormulaNode node, int levels) {
    if (levels == 0) return true;
    for (int i = 0; i < node.GetChildCount(); ++i) {
        if (HasMoreLevels(node.GetChild(i), levels - 1)) return true;
    }
    return false;
}

}  // namespace

unsigned CFormulaNode::GetType() const { return node_->getType(node_); }

Core::CCharString CFormulaNode::GetText() const {
    return reinterpret_cast<const char*>(node_->getText(node_)->chars);
}

int CFormulaNode::GetChildCount() const { return static_cast<int>(node_->getChildCount(node_)); }

CFormulaNode CFormulaNode::GetChild(int index) const {
    return CFormulaNode(static_cast<ANTLR3_BASE_TREE*>(node_->getChild(node_, index)));
}

/// The parts of the parser's runtime. Each reads from the previous one. They are reused, because
/// creating them allocates and clears a lot of memory.
struct CFormulaRecognizer {
    CFormulaRecognizer() {
        input.reset(antlr3StringStreamNew(GetChars(""), ANTLR3_ENC_8BIT, 0, GetChars("")));
        lexer.reset(FormulaLexerNew(input.get()));
        lexer->pLexer->rec->displayRecognitionError = DisplayNothing;
        tokens.reset(antlr3CommonTokenStreamSourceNew(ANTLR3_SIZE_HINT, TOKENSOURCE(lexer)));
        parser.reset(FormulaParserNew(tokens.get()));
        parser->pParser->rec->displayRecognitionError = DisplayNothing;
    }

    void SetText(const char* text) {
        const auto length = static_cast<ANTLR3_UINT32>(std::strlen(text));
        input->reuse(input.get(), GetChars(text), length, GetChars(""));
        lexer->reset(lexer.get());
        tokens->reset(tokens.get());
        parser->reset(parser.get());
        // The runtime frees syntax trees only together with the parser, and never frees the memory
        // that it added for a long text. So recognizers are not reused for ever.
        constexpr std::size_t kMaxCharacters = 10'000;
        constexpr std::size_t kMaxTokens = 1000;
        characters += length + 1;  // + 1: even an empty text takes some memory
        isWornOut = characters > kMaxCharacters || length > kMaxTokens;
    }

    TPart<ANTLR3_INPUT_STREAM> input;
    TPart<FormulaLexer> lexer;
    TPart<ANTLR3_COMMON_TOKEN_STREAM> tokens;
    TPart<FormulaParser> parser;
    std::size_t characters = 0;
    bool isWornOut = false;
};

namespace {

/// Stores one unused recognizer for the next formula, which may be on another thread.
class CIdleRecognizer {
public:
    ~CIdleRecognizer() { Take(); }

    std::unique_ptr<CFormulaRecognizer> Take() {
        return std::unique_ptr<CFormulaRecognizer>(recognizer_.exchange(nullptr));
    }
    void Keep(std::unique_ptr<CFormulaRecognizer> recognizer) {
        const std::unique_ptr<CFormulaRecognizer> other(recognizer_.exchange(recognizer.release()));
    }

private:
    std::atomic<CFormulaRecognizer*> recognizer_ = nullptr;
};
constinit CIdleRecognizer idle;

}  // namespace

CFormulaTree::CFormulaTree(const char* text) : recognizer_(idle.Take()) {
    if (!recognizer_) recognizer_ = std::make_unique<CFormulaRecognizer>();
    recognizer_->SetText(text);
    if (std::strlen(text) > kMaxLength || IsNestedTooDeeply(*recognizer_->tokens)) return;
    FormulaParser* const parser = recognizer_->parser.get();
    const CFormulaNode root(parser->formula(parser).tree);
    if (parser->pParser->rec->state->errorCount > 0) return;
    if (!HasMoreLevels(root, kMaxTreeLevels)) root_ = root;
}

CFormulaTree::~CFormulaTree() {
    if (!recognizer_->isWornOut) idle.Keep(std::move(recognizer_));
}

}  // namespace Orvel::SkinEngine
