# One precompiled file of library headers serves all worktrees: it lies outside them, so that ccache gives every
# worktree the same objects. CMake's own precompiled headers would not (their path is part of each command).
set(headers_source ${CMAKE_SOURCE_DIR}/cmake/libraries.h)
file(READ ${headers_source} headers_text)
string(SHA1 headers_key "${headers_text} ${mode_options} ${CMAKE_CXX_COMPILER_VERSION} 4")
string(SUBSTRING ${headers_key} 0 12 headers_key)
set(headers_dir $ENV{HOME}/.cache/ivralan/${headers_key})
if(GROUPED)
  set(headers_dir ${CMAKE_BINARY_DIR}/headers)  # whoever gets the tree can go on building it
endif()

# precompiled_headers(variable level): the options, for source files, that optimise at this level, with its precompiled headers.
function(precompiled_headers variable level)
  set(pch ${headers_dir}/libraries${level}.pch)
  if(NOT EXISTS ${pch})
    file(MAKE_DIRECTORY ${headers_dir})
    configure_file(${headers_source} ${headers_dir}/libraries.h COPYONLY)
    execute_process(
      COMMAND ${CMAKE_CXX_COMPILER} -std=c++20 ${mode_options} ${level} -x c++-header -Xclang -fno-pch-timestamp -fpch-instantiate-templates
              ${headers_dir}/libraries.h -o ${pch}.new
      COMMAND_ERROR_IS_FATAL ANY)
    file(RENAME ${pch}.new ${pch})
  endif()
  set(${variable} ${level} -include-pch ${pch} -Xclang -fno-pch-timestamp PARENT_SCOPE)
endfunction()
if(CHECKED)
  precompiled_headers(quick_options -O0)    # screens and tests: they compile faster without optimising
  precompiled_headers(steady_options -O1)   # engine and net: worth it under the checkers
  set(beast_options ${quick_options})       # files named Beast*: 12 s, optimised 37 s
else()
  precompiled_headers(quick_options -O2)
  set(steady_options ${quick_options})
  set(beast_options -O0)
endif()
