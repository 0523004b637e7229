# Turns the protocol's text files into C++ while configuring: so all headers exist before anything compiles. Changing
# a text configures again (a second) and rewrites only the files that come out different.
set(generated ${CMAKE_BINARY_DIR}/generated)

# from_text(tool file...): runs tools/<tool> over the files.
function(from_text tool)
  set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${ARGN} ${CMAKE_SOURCE_DIR}/tools/${tool})
  execute_process(COMMAND ${CMAKE_SOURCE_DIR}/tools/${tool} ${generated} ${ARGN} COMMAND_ERROR_IS_FATAL ANY)
endfunction()

file(GLOB records CONFIGURE_DEPENDS src/entities/*.records)
from_text(records ${records})
file(GLOB calls CONFIGURE_DEPENDS src/requests/*.calls src/requests/*.pushes src/requests/*.codes)
from_text(calls ${calls})
