# The configuration archive: tables by hand and by rule, recorded battles and texts, packed at build time.
program(archive net tools/archive.cpp)

set(archive_out ${CMAKE_SOURCE_DIR}/build/content/config.zip)
file(GLOB_RECURSE archive_sources CONFIGURE_DEPENDS content/tables/* content/stories/* content/battles/* content/texts/*)
add_custom_command(OUTPUT ${archive_out}
  COMMAND tools/tables ${CMAKE_BINARY_DIR}/tables
  COMMAND tools/battles ${CMAKE_BINARY_DIR}/tables
  COMMAND archive ${archive_out} ${CMAKE_BINARY_DIR}/tables content/tables content/texts
  DEPENDS archive ${CMAKE_SOURCE_DIR}/tools/tables ${CMAKE_SOURCE_DIR}/tools/battles ${CMAKE_SOURCE_DIR}/tools/table.py
          ${archive_sources} ${sounds_out}/sounds.txt WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Packing the tables" VERBATIM)
add_custom_target(tables ALL DEPENDS ${archive_out})
add_dependencies(tables played_content)
add_dependencies(content tables)
