# The shipped content: designers' files are copied beside the program as they are; baked ones join them there.
set(QUARROW_BAKED ${CMAKE_BINARY_DIR}/baked)
set(QUARROW_CONTENT_FROM "" CACHE PATH "Another build's folder `baked`, to use as it is; nothing is made here then")
set(copied_files)
if(QUARROW_CONTENT_FROM)
  file(REMOVE_RECURSE ${QUARROW_BAKED})
  file(CREATE_LINK ${QUARROW_CONTENT_FROM} ${QUARROW_BAKED} SYMBOLIC)
else()
  if(IS_SYMLINK ${QUARROW_BAKED})
    file(REMOVE ${QUARROW_BAKED})  # another build's
  endif()
  # What was made of a file that is gone would stay: then everything is made anew.
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS content/*.json content/*.score)
  set(list ${CMAKE_BINARY_DIR}/content-sources)
  if(EXISTS ${list})
    file(STRINGS ${list} gone)
    list(REMOVE_ITEM gone ${sources})
    if(gone)
      file(REMOVE_RECURSE ${QUARROW_BAKED})
    endif()
  endif()
  list(JOIN sources "\n" lines)
  file(WRITE ${list} "${lines}\n")

  file(GLOB_RECURSE content_files CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/content
       content/tables/*.json)
  list(REMOVE_ITEM content_files tables/LevelSequenceConfig.json)  # the level tool finishes it
  foreach(file ${content_files})
    add_custom_command(OUTPUT ${QUARROW_BAKED}/${file}
      COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/content/${file} ${QUARROW_BAKED}/${file}
      DEPENDS ${CMAKE_SOURCE_DIR}/content/${file} VERBATIM)
    list(APPEND copied_files ${QUARROW_BAKED}/${file})
  endforeach()

  # The interface's typeface, in the weights that it uses. Two others have the signs of more currencies; Nunito is the
  # lighter of them.
  foreach(weight 500 600 700)
    math(EXPR heavier "${weight} + 200")
    foreach(file fredoka-latin-${weight} fredoka-latin-ext-${weight} mitr-thai-${weight} nunito-latin-ext-${heavier})
      string(REGEX MATCH "^([a-z]+)-([a-z-]+)-" start ${file})
      set(font ${CMAKE_SOURCE_DIR}/node_modules/@fontsource/${CMAKE_MATCH_1}/files/${file}-normal.woff)
      string(REPLACE "fredoka-" "" name ${CMAKE_MATCH_1}-${CMAKE_MATCH_2})
      set(copy ${QUARROW_BAKED}/fonts/${weight}-${name}.woff)
      add_custom_command(OUTPUT ${copy} COMMAND ${CMAKE_COMMAND} -E copy ${font} ${copy} DEPENDS ${font} VERBATIM)
      list(APPEND copied_files ${copy})
    endforeach()
  endforeach()
endif()
add_custom_target(quarrow_copied_content DEPENDS ${copied_files})
add_custom_target(quarrow_content ALL)
add_dependencies(quarrow_content quarrow_copied_content)

# quarrow_content_tool(TARGET VARIABLE): sets VARIABLE to a copy of the program that keeps its time when the program was
# linked again without a change, so that what it makes is not made anew.
function(quarrow_content_tool target variable)
  set(tool ${CMAKE_CURRENT_BINARY_DIR}/${target}.same)
  add_custom_command(OUTPUT ${tool}
    COMMAND ${CMAKE_COMMAND} -E copy_if_different $<TARGET_FILE:${target}> ${tool} DEPENDS ${target} VERBATIM)
  set(${variable} ${tool} PARENT_SCOPE)
endfunction()

add_subdirectory(tools/bake)
add_subdirectory(tools/sizes)
add_subdirectory(tools/levels)
add_subdirectory(tools/robot)
add_subdirectory(tools/sounds)
list(TRANSFORM QUARROW_ROOMS PREPEND quarrow_ OUTPUT_VARIABLE room_libraries)
foreach(library engine_audio engine_ui_paint engine_ui quarrow_style ${room_libraries})
  set(tests ${library}_tests)
  if(TARGET ${tests})
    add_dependencies(${tests} quarrow_content)
  endif()
endforeach()
