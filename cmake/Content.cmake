# Pictures that are drawn at build time, for both build modes: the sprites' atlas, the painted scenes,
# and pictures for things that have none of their own.
function(drawn tool folder into mark)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS content/${folder}/*)
  set(out ${CMAKE_SOURCE_DIR}/build/content/${into})
  add_custom_command(OUTPUT ${out}/${mark} COMMAND ${tool} ${out} DEPENDS ${tool} ${sources}
    WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Drawing the ${folder}" VERBATIM)
  add_custom_target(drawn_${folder} DEPENDS ${out}/${mark})  # of its own: it waits for nothing else
  set_property(GLOBAL APPEND PROPERTY drawn_content ${out}/${mark})
endfunction()

drawn(tools/sprites sprites atlas atlas.txt)
drawn(tools/pictures pictures pictures pictures.txt)
drawn(tools/icons icons icons icons.txt)
drawn(tools/coverings coverings bundle coverings.txt)
get_property(drawn_content GLOBAL PROPERTY drawn_content)
add_custom_target(content ALL DEPENDS ${drawn_content})
