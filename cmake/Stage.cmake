# The build lays out a tree that runs as it stands; `cmake --install` copies it.
set(SOLVANE_STAGE ${PROJECT_BINARY_DIR}/stage)
file(MAKE_DIRECTORY ${SOLVANE_STAGE}/bin ${SOLVANE_STAGE}/Resources ${SOLVANE_STAGE}/config)
install(DIRECTORY ${SOLVANE_STAGE}/ DESTINATION . USE_SOURCE_PERMISSIONS)

file(GLOB_RECURSE files CONFIGURE_DEPENDS RELATIVE ${PROJECT_SOURCE_DIR}/data data/Resources/* data/config/*)
set(staged "")
foreach(file ${files})
    add_custom_command(OUTPUT ${SOLVANE_STAGE}/${file}
        COMMAND ${CMAKE_COMMAND} -E copy ${PROJECT_SOURCE_DIR}/data/${file} ${SOLVANE_STAGE}/${file}
        DEPENDS ${PROJECT_SOURCE_DIR}/data/${file}
        COMMENT "Staging ${file}")
    list(APPEND staged ${SOLVANE_STAGE}/${file})
endforeach()

set(translation ${SOLVANE_STAGE}/bin/language/update_zh_CN.qm)
add_custom_command(OUTPUT ${translation}
    COMMAND ${CMAKE_COMMAND} -E make_directory ${SOLVANE_STAGE}/bin/language
    COMMAND Qt6::lrelease -silent ${PROJECT_SOURCE_DIR}/data/language/update_zh_CN.ts -qm ${translation}
    DEPENDS ${PROJECT_SOURCE_DIR}/data/language/update_zh_CN.ts)
list(APPEND staged ${translation})

# stage_files is what is copied from data/; stage_data adds everything that tools/artwork draws.
add_custom_target(stage_files DEPENDS ${staged})
add_custom_target(stage_data ALL)
add_dependencies(stage_data stage_files)
