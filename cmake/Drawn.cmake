# Pictures that our own programs draw at build time, without a display, by the same code that draws the game.
# drawn_by(program [NAME name] [INTO folder] [WORDS word...] FROM source...): again when one of the sources has changed, and
# nothing else. The program gets the folder, then the words.
function(drawn_by program)
  cmake_parse_arguments(D "" "NAME;INTO" "WORDS;FROM" ${ARGN})
  if(NOT D_NAME)
    set(D_NAME ${program})
  endif()
  set(out ${CMAKE_SOURCE_DIR}/build/content/${D_INTO})
  set(done ${CMAKE_SOURCE_DIR}/build/content/${D_NAME}.done)
  add_custom_command(OUTPUT ${done}
    COMMAND ${CMAKE_COMMAND} -E env SDL_VIDEODRIVER=offscreen ASAN_OPTIONS=detect_leaks=0
            tools/once ${out} ${D_FROM} -- $<TARGET_FILE:${program}> ${D_WORDS}
    COMMAND ${CMAKE_COMMAND} -E touch ${done}
    DEPENDS ${D_FROM} tools/once WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Drawing the ${D_NAME}" VERBATIM)
  add_custom_target(drawn_${D_NAME} DEPENDS ${done})  # of its own: it begins as soon as its program is there
  set(drawn_by_programs ${drawn_by_programs} ${done} PARENT_SCOPE)
endfunction()

set(looks src/figures/FigureLook.cpp src/figures/Figures.cpp)
foreach(shape doll hair dress trousers thing hold shot cape beast)
  list(APPEND looks content/shapes/${shape}.xml)
endforeach()

# The figures' models
program(models figures tools/models.cpp)
foreach(part Shapes.cpp Solids.cpp Solids.h Mesh.cpp Mesh.h Model.h StoredModel.cpp)
  list(APPEND modelling src/engine/draw3d/${part})
endforeach()
drawn_by(models FROM tools/models.cpp src/figures/ReadyModels.cpp src/engine/Lz4.cpp ${modelling} ${looks})

# The figures' heads, and the doll house's furniture
program(heads figures tools/heads.cpp)
file(GLOB furniture RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS content/templates/Doll/*.xml content/templates/Doll/Model/*.xml)
drawn_by(heads FROM tools/heads.cpp ${looks})
drawn_by(heads NAME furniture WORDS furniture FROM tools/heads.cpp content/shapes/furniture.xml content/shapes/piece.xml
         content/shapes/coinTree.xml src/figures/Footprint.cpp ${furniture})
# A whole house, as an example
program(house figures tools/house.cpp)
drawn_by(house FROM tools/house.cpp content/shapes/house.xml content/shapes/villa.xml content/shapes/furniture.xml content/shapes/piece.xml ${looks})
# The rooms that collected furniture fills
program(sets figures tools/sets.cpp)
file(GLOB sets RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS content/sets/*.xml)
drawn_by(sets FROM tools/sets.cpp ${sets} content/shapes/set.xml content/shapes/furniture.xml content/shapes/piece.xml
         src/figures/Footprint.cpp ${furniture})

# The places of the story: maps, cards and seasons
program(lands figures tools/lands.cpp)
foreach(shape land toy season map tree castle cloud mushroom)
  list(APPEND places content/shapes/${shape}.xml)
endforeach()
drawn_by(lands FROM tools/lands.cpp content/lands ${places} ${looks})

# Stages, and small scenes with somebody in them, for screens that only show them
program(stages figures tools/stages.cpp)
drawn_by(stages FROM tools/stages.cpp content/shapes/reveal.xml content/templates/stages/reveal.xml content/templates/stages/compound.xml
         content/shapes/theatre.xml content/shapes/stand.xml content/shapes/stage.xml content/templates/stages/hub.xml)
program(stills figures tools/stills.cpp)
file(GLOB stills RELATIVE ${CMAKE_SOURCE_DIR} CONFIGURE_DEPENDS content/stills/*.xml)
drawn_by(stills INTO pictures WORDS ${stills} FROM tools/stills.cpp content/shapes/booth.xml content/shapes/mode.xml
         content/shapes/mine.xml content/shapes/theatre.xml content/shapes/face.xml content/shapes/mail.xml ${stills} ${looks})

add_custom_target(drawn_programs ALL DEPENDS ${drawn_by_programs})
