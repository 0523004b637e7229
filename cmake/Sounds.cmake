# Sounds that are played from scores at build time, for both build modes.
add_executable(sounds tools/sounds.cpp)
set_source_files_properties(tools/sounds.cpp PROPERTIES COMPILE_OPTIONS "-O2;-fno-sanitize=all")

set(sounds_out ${CMAKE_SOURCE_DIR}/build/content/sounds)
file(GLOB scores CONFIGURE_DEPENDS content/sounds/*)
add_custom_command(OUTPUT ${sounds_out}/sounds.txt COMMAND sounds content/sounds ${sounds_out}
  DEPENDS tools/sounds.cpp ${scores} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Playing the scores" VERBATIM)
add_custom_target(played_content ALL DEPENDS ${sounds_out}/sounds.txt)
add_dependencies(played_content sounds)
add_dependencies(content played_content)

# The opening film, from painted scenes and its music.
add_executable(film tools/film.cpp)
target_link_libraries(film PRIVATE libraries)
set_source_files_properties(tools/film.cpp PROPERTIES COMPILE_OPTIONS "-O2;-fno-sanitize=all")
set(content_out ${CMAKE_SOURCE_DIR}/build/content)
add_custom_command(OUTPUT ${content_out}/pv.mp4 COMMAND film content/films/pv ${content_out} ${content_out}/pv.mp4
  DEPENDS tools/film.cpp content/films/pv ${sounds_out}/sounds.txt ${content_out}/pictures/pictures.txt
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Filming the opening" VERBATIM)
add_custom_target(filmed_content ALL DEPENDS ${content_out}/pv.mp4)
add_dependencies(filmed_content film played_content)
add_dependencies(content filmed_content)
