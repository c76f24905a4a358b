# orvel_grammar(grammar result): generates the lexer and parser of src/GRAMMAR.g in the build folder
# and puts their files into `result`. src/GRAMMARTokens.tokens holds the numbers of the token types.

find_program(ANTLR antlr3 REQUIRED)

function(orvel_grammar grammar result)
  set(source ${CMAKE_SOURCE_DIR}/src/${grammar})
  set(output ${CMAKE_BINARY_DIR}/generated/${grammar})
  cmake_path(GET source PARENT_PATH sourceFolder)
  cmake_path(GET output PARENT_PATH outputFolder)
  set(code ${output}Lexer.c ${output}Parser.c)
  set(headers ${output}Lexer.h ${output}Parser.h)
  # The tool writes pages of harmless template warnings: show what it says only when it fails. It
  # finds folders with letters beyond ASCII only where the locale has them.
  add_custom_command(
    OUTPUT ${code} ${headers}
    COMMAND sh -c "LC_ALL=C.UTF-8 \"$@\" >\"$0\" 2>&1 || { cat \"$0\"; exit 1; }" ${output}.log
            ${ANTLR} -lib ${sourceFolder} -fo ${outputFolder} ${source}.g
    DEPENDS ${source}.g ${source}Tokens.tokens
    COMMENT "Generating the parser of ${grammar}"
    VERBATIM)
  set_source_files_properties(${code} PROPERTIES COMPILE_OPTIONS -w)
  set(${result} ${code} ${headers} PARENT_SCOPE)
endfunction()
