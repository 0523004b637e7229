# The configuration archive: tables by hand and by rule, recorded battles and texts, packed at build time.
program(archive net tools/archive.cpp)

set(archive_out ${CMAKE_SOURCE_DIR}/build/content/config.zip)
file(GLOB_RECURSE archive_sources CONFIGURE_DEPENDS content/tables/* content/stories/* content/battles/* content/texts/* content/lands)
add_custom_command(OUTPUT ${archive_out}
  COMMAND tools/tables ${CMAKE_BINARY_DIR}/tables
  COMMAND tools/battles ${CMAKE_BINARY_DIR}/tables
  COMMAND tools/catalog lists ${CMAKE_BINARY_DIR}/tables
  COMMAND archive ${archive_out} ${CMAKE_BINARY_DIR}/tables content/tables content/texts
  DEPENDS archive ${CMAKE_SOURCE_DIR}/tools/tables ${CMAKE_SOURCE_DIR}/tools/battles ${CMAKE_SOURCE_DIR}/tools/table.py ${CMAKE_SOURCE_DIR}/tools/catalog
          ${archive_sources} ${sounds_out}/sounds.txt WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Packing the tables" VERBATIM)
add_custom_target(tables ALL DEPENDS ${archive_out})
add_dependencies(tables played_content)
add_dependencies(content tables)

# The content catalog: what can be loaded, from which files, with their hashes.
set(catalog_out ${CMAKE_SOURCE_DIR}/build/content/catalog.json)
file(GLOB_RECURSE described CONFIGURE_DEPENDS content/templates/* content/shapes/* content/figures/*)
add_custom_command(OUTPUT ${catalog_out} COMMAND tools/catalog ${CMAKE_BINARY_DIR}/tables ${catalog_out}
  DEPENDS ${archive_out} ${drawn_content} ${drawn_by_programs} ${described}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Writing the catalog" VERBATIM)
add_custom_target(catalog ALL DEPENDS ${catalog_out})
add_dependencies(catalog tables drawn_programs)

# What is drawn, packed to be read quickly.
program(pack engine tools/pack.cpp)
set(packed_out ${CMAKE_SOURCE_DIR}/build/content/packed.done)
add_custom_command(OUTPUT ${packed_out} COMMAND $<TARGET_FILE:pack> build/content COMMAND ${CMAKE_COMMAND} -E touch ${packed_out}
  DEPENDS src/engine/draw/PackedPicture.cpp ${drawn_content} ${drawn_by_programs}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Packing the pictures" VERBATIM)
add_custom_target(packed ALL DEPENDS ${packed_out})
