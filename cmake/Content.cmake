# The atlas that the drawing code reads: build/content/atlas, drawn from content/sprites. Both build modes share it.
file(GLOB_RECURSE sprite_files CONFIGURE_DEPENDS content/sprites/*)
set(atlas ${CMAKE_SOURCE_DIR}/build/content/atlas)
add_custom_command(OUTPUT ${atlas}/atlas.txt COMMAND tools/sprites ${atlas} DEPENDS tools/sprites ${sprite_files}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Drawing the sprites" VERBATIM)
add_custom_target(content ALL DEPENDS ${atlas}/atlas.txt)
