# Stages as pictures, for screens that only show them.
program(stages figures tools/stages.cpp)
set(stages_out ${CMAKE_SOURCE_DIR}/build/content)
add_custom_command(OUTPUT ${stages_out}/stages.done
  COMMAND ${CMAKE_COMMAND} -E env SDL_VIDEODRIVER=offscreen ASAN_OPTIONS=detect_leaks=0 $<TARGET_FILE:stages> ${stages_out}
  COMMAND ${CMAKE_COMMAND} -E touch ${stages_out}/stages.done
  DEPENDS content/shapes/reveal.xml content/templates/stages/reveal.xml content/templates/stages/compound.xml
          content/shapes/theatre.xml content/shapes/stand.xml content/shapes/stage.xml content/templates/stages/hub.xml tools/stages.cpp
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Drawing the stages" VERBATIM)
add_custom_target(drawn_stages ALL DEPENDS ${stages_out}/stages.done)
add_dependencies(drawn_stages stages)
