# orvel_grammar(grammar result): generates the lexer and parser of src/GRAMMAR.g in the build
# folder, and stores the list of their files in `result`. src/GRAMMARTokens.tokens has the numbers
# of the token types.

find_program(ANTLR antlr3 REQUIRED)

function(orvel_grammar grammar result)
  set(source ${CMAKE_SOURCE_DIR}/src/${grammar})
  set(output ${CMAKE_BINARY_DIR}/generated/${grammar})
  cmake_path(GET source PARENT_PATH sourceFolder)
  cmake_path(GET output PARENT_PATH outputFolder)
  file(MAKE_DIRECTORY ${outputFolder})  # Ninja creates it, Make does not
  set(code ${output}Lexer.c ${output}Parser.c)
  set(headers ${output}Lexer.h ${output}Parser.h)
  # The tool prints pages of harmless warnings, so show its output only if it fails. It needs a
  # UTF-8 locale to find folders whose names are not ASCII.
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
