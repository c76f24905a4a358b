// The grammar of the formulas in skins. It only defines the syntax tree; the formula builders
// decide what a formula means.
grammar Formula;

options {
    language = C;
    output = AST;
    ASTLabelType = pANTLR3_BASE_TREE;
    tokenVocab = FormulaTokens;
}

// All binary operators are left-associative, even powers. A minus or NOT is only allowed before a
// primary expression, so "--2" is invalid, and "-2^2" is 4.

formula : logicalExpression EOF! ;

logicalExpression : andExpression (OR^ andExpression)* ;

andExpression : equalityExpression (AND^ equalityExpression)* ;

equalityExpression : relationalExpression ((EQUALS | NOTEQUALS)^ relationalExpression)* ;

relationalExpression : additiveExpression ((LTH | LTEQ | GT | GTEQ)^ additiveExpression)* ;

additiveExpression : multiplicativeExpression ((PLUS | MINUS)^ multiplicativeExpression)* ;

multiplicativeExpression : powerExpression ((MULT | DIV | MOD)^ powerExpression)* ;

powerExpression : unaryExpression (POW^ unaryExpression)* ;

unaryExpression
    : NOT^ primaryExpression
    | MINUS primaryExpression -> ^(NEGATE primaryExpression)
    | primaryExpression
    ;

primaryExpression : '('! logicalExpression ')'! | value ;

value : INTEGER | FLOAT | DATETIME | BOOLEAN | STRING | functionCall | parameter ;

parameter : IDENT -> ^(PARAM IDENT) ;

functionCall
    : IDENT '(' (logicalExpression (',' logicalExpression)*)? ')' -> ^(IDENT logicalExpression*)
    ;

// If two rules match the same text, the first one wins: "or" is OR, but "order" and "or.x" are
// IDENT.

OR : '||' | 'or' ;
AND : '&&' | 'and' ;
EQUALS : '==' | '=' ;
NOTEQUALS : '!=' | '<>' ;
LTH : '<' ;
LTEQ : '<=' ;
GT : '>' ;
GTEQ : '>=' ;
PLUS : '+' ;
MINUS : '-' ;
MULT : '*' ;
DIV : '/' ;
MOD : '%' ;
POW : '^' ;
NOT : '!' | 'not' ;

STRING : '\'' (EscapeSequence | ~('\u0000'..'\u001f' | '\\' | '\''))* '\'' ;

INTEGER : ('0'..'9')+ ;

FLOAT : ('0'..'9')* '.' ('0'..'9')+ ;

DATETIME : '#' (~'#')* '#' ;

BOOLEAN : 'true' | 'false' ;

// The ids of model objects contain dots.
IDENT : ('$' | '_' | 'a'..'z' | 'A'..'Z') ('$' | '.' | '_' | '0'..'9' | 'a'..'z' | 'A'..'Z')* ;

WS : ('\t' | '\n' | '\u000c' | '\r' | ' ') { $channel = HIDDEN; } ;

fragment EscapeSequence : '\\' ('n' | 'r' | 't' | '\'' | '\\' | UnicodeEscape) ;

fragment UnicodeEscape : 'u' HexDigit HexDigit HexDigit HexDigit ;

fragment HexDigit : '0'..'9' | 'a'..'f' | 'A'..'F' ;
