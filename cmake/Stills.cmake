# Small scenes that screens show as pictures, drawn by the same code that draws the stages.
program(stills figures tools/stills.cpp)
set(stills_out ${CMAKE_SOURCE_DIR}/build/content/pictures)
file(GLOB stills CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/stills/*.xml)
add_custom_command(OUTPUT ${stills_out}/stills.done
  COMMAND ${CMAKE_COMMAND} -E env SDL_VIDEODRIVER=offscreen ASAN_OPTIONS=detect_leaks=0 $<TARGET_FILE:stills> ${stills_out} ${stills}
  COMMAND ${CMAKE_COMMAND} -E touch ${stills_out}/stills.done
  DEPENDS ${stills} ${figures} content/shapes/booth.xml tools/stills.cpp WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  COMMENT "Drawing the stills" VERBATIM)
add_custom_target(drawn_stills ALL DEPENDS ${stills_out}/stills.done)
add_dependencies(drawn_stills stills)
