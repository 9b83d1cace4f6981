function(solvane_sources variable folder)
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp ${folder}/*.h)
    set(${variable} ${sources} PARENT_SCOPE)
endfunction()

# solvane_library(<folder> [MOC] [HOT] [PUBLIC ...] [PRIVATE ...])
#
# Makes src/<folder> a static library, named as the folder with "_" for "/". Its include path holds
# a link to that one folder only, so a header can be included only by those who link its library.
# MOC is for folders with Q_OBJECT classes, HOT for those whose loops must be vectorised.
function(solvane_library folder)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "MOC;HOT" "" "PUBLIC;PRIVATE")
    string(REPLACE "/" "_" name ${folder})
    set(root ${PROJECT_BINARY_DIR}/include/${name})
    cmake_path(GET folder PARENT_PATH parent)
    file(MAKE_DIRECTORY ${root}/${parent})
    file(CREATE_LINK ${PROJECT_SOURCE_DIR}/src/${folder} ${root}/${folder} SYMBOLIC)

    solvane_sources(sources ${PROJECT_SOURCE_DIR}/src/${folder})
    list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
    if(NOT sources MATCHES "\\.cpp(;|$)")
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${root})
        target_link_libraries(${name} INTERFACE ${ARG_PUBLIC})
        return()
    endif()

    add_library(${name} STATIC ${sources})
    target_include_directories(${name} PUBLIC ${root})
    target_link_libraries(${name} PUBLIC ${ARG_PUBLIC} PRIVATE ${ARG_PRIVATE})
    set_target_properties(${name} PROPERTIES AUTOMOC ${ARG_MOC})
    if(ARG_MOC AND NOT "${sources}" STREQUAL "${SOLVANE_MOC_SOURCES_${name}}")
        # Ninja reruns moc when a file that it knows changes, and not when the glob finds a new one.
        file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${name}_autogen/timestamp)
        set(SOLVANE_MOC_SOURCES_${name} "${sources}" CACHE INTERNAL "")
    endif()
    if(ARG_HOT)
        target_compile_options(${name} PRIVATE $<$<CONFIG:Release>:-O3> -fno-math-errno -fno-trapping-math)
    endif()
endfunction()

# solvane_program(<name> <folder>): src/<folder>/main.cpp over that folder's library, staged in bin/.
function(solvane_program name folder)
    if(NOT EXISTS ${PROJECT_SOURCE_DIR}/src/${folder}/main.cpp)
        return()
    endif()
    add_executable(${name} ${PROJECT_SOURCE_DIR}/src/${folder}/main.cpp)
    target_link_libraries(${name} PRIVATE ${folder})
    set_target_properties(${name} PROPERTIES RUNTIME_OUTPUT_DIRECTORY ${SOLVANE_STAGE}/bin ENABLE_EXPORTS ON)
    add_dependencies(${name} stage_data)
endfunction()

# solvane_artwork(<name> LINK ... [OUTPUT_FOLDER <folder>] [AFTER <targets>])
#
# Builds the current folder's sources into artwork_<name> and runs it whenever it changes, with the
# stage (or OUTPUT_FOLDER) as its argument. The target of that run is draw_<name>.
function(solvane_artwork name)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "OUTPUT_FOLDER" "LINK;AFTER")
    if(NOT ARG_OUTPUT_FOLDER)
        set(ARG_OUTPUT_FOLDER ${SOLVANE_STAGE})
    endif()
    solvane_sources(sources ${CMAKE_CURRENT_SOURCE_DIR})
    add_executable(artwork_${name} ${sources})
    target_include_directories(artwork_${name} PRIVATE ${PROJECT_SOURCE_DIR}/tools/artwork)
    target_link_libraries(artwork_${name} PRIVATE ${ARG_LINK})

    set(stamp ${CMAKE_CURRENT_BINARY_DIR}/${name}.stamp)
    add_custom_command(OUTPUT ${stamp}
        COMMAND ${CMAKE_COMMAND} -E env QT_QPA_PLATFORM=offscreen LC_ALL=C.UTF-8
                XDG_RUNTIME_DIR=${PROJECT_BINARY_DIR}/runtime ASAN_OPTIONS=detect_leaks=0 TSAN_OPTIONS=report_bugs=0
                $<TARGET_FILE:artwork_${name}> ${ARG_OUTPUT_FOLDER}
        COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
        DEPENDS artwork_${name} ${ARG_AFTER}
        COMMENT "Drawing ${name}")
    add_custom_target(draw_${name} DEPENDS ${stamp})
    add_dependencies(stage_data draw_${name})
endfunction()

# solvane_tests(<folder> [LINK ...] [NEEDS <targets>])
#
# Makes tests/<folder> one test program that links the library of the same name. NEEDS names what
# must be staged before it runs.
function(solvane_tests folder)
    cmake_parse_arguments(PARSE_ARGV 1 ARG "" "" "LINK;NEEDS")
    string(REPLACE "/" "_" name ${folder})
    string(REGEX REPLACE "/.*" "" label ${folder})
    solvane_sources(sources ${PROJECT_SOURCE_DIR}/tests/${folder})
    if(NOT sources)
        return()
    endif()
    add_executable(${name}_tests ${sources})
    target_link_libraries(${name}_tests PRIVATE test_main $<TARGET_NAME_IF_EXISTS:${name}> ${ARG_LINK})
    add_dependencies(${name}_tests stage_files ${ARG_NEEDS})
    gtest_discover_tests(${name}_tests DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60 PROPERTIES LABELS ${label})
endfunction()
