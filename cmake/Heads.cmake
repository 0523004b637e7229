# The figures' heads as pictures, drawn without a display by the same code that draws the figures.
program(heads figures tools/heads.cpp)
set(heads_out ${CMAKE_SOURCE_DIR}/build/content)
# What figures are made of: a new stage or effect is no reason to draw them all again.
file(GLOB figures CONFIGURE_DEPENDS content/shapes/doll.xml content/shapes/hair.xml content/shapes/dress.xml
     content/shapes/thing.xml content/shapes/hold.xml content/shapes/cape.xml content/shapes/beast.xml src/figures/Figure*.cpp)
add_custom_command(OUTPUT ${heads_out}/heads.done
  COMMAND ${CMAKE_COMMAND} -E env SDL_VIDEODRIVER=offscreen ASAN_OPTIONS=detect_leaks=0 $<TARGET_FILE:heads> ${heads_out}
  COMMAND ${CMAKE_COMMAND} -E touch ${heads_out}/heads.done
  DEPENDS ${figures} tools/heads.cpp WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Drawing the heads" VERBATIM)
# The doll house's furniture likewise, each time a piece has changed.
file(GLOB furniture CONFIGURE_DEPENDS content/shapes/furniture.xml content/shapes/piece.xml content/shapes/coinTree.xml
     content/templates/Doll/*.xml content/templates/Doll/Model/*.xml src/figures/Footprint.cpp)
add_custom_command(OUTPUT ${heads_out}/furniture.done
  COMMAND ${CMAKE_COMMAND} -E env SDL_VIDEODRIVER=offscreen ASAN_OPTIONS=detect_leaks=0 $<TARGET_FILE:heads> ${heads_out} furniture
  COMMAND ${CMAKE_COMMAND} -E touch ${heads_out}/furniture.done
  DEPENDS ${furniture} tools/heads.cpp WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Drawing the furniture" VERBATIM)
add_custom_target(drawn_heads ALL DEPENDS ${heads_out}/heads.done ${heads_out}/furniture.done)
add_dependencies(drawn_heads heads)
# A whole house, as an example.
program(house figures tools/house.cpp)
add_custom_command(OUTPUT ${heads_out}/house.done
  COMMAND ${CMAKE_COMMAND} -E env SDL_VIDEODRIVER=offscreen ASAN_OPTIONS=detect_leaks=0 $<TARGET_FILE:house> ${heads_out}
  COMMAND ${CMAKE_COMMAND} -E touch ${heads_out}/house.done
  DEPENDS ${figures} ${furniture} content/shapes/house.xml tools/house.cpp WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  COMMENT "Drawing a doll house" VERBATIM)
add_custom_target(drawn_house ALL DEPENDS ${heads_out}/house.done)
add_dependencies(drawn_house house)
