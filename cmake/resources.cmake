# halcyra_resources(TARGET): compiles everything below resources/ into a library. Mistakes in the texts stop the build.
function(halcyra_resources target)
    set(folder ${CMAKE_SOURCE_DIR}/resources)
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${folder}/*)
    file(GLOB texts CONFIGURE_DEPENDS ${folder}/strings/*.txt)

    set(list "<RCC><qresource>\n")
    foreach(file ${files})
        file(RELATIVE_PATH name ${folder} ${file})
        string(APPEND list "<file alias=\"${name}\">${file}</file>\n")
    endforeach()
    file(CONFIGURE OUTPUT halcyra.qrc CONTENT "${list}</qresource></RCC>\n" @ONLY)

    add_executable(checktexts tools/checktexts.cpp host/foundation/internal/stringfile.cpp)
    set(source ${CMAKE_CURRENT_BINARY_DIR}/halcyra_resources.cpp)
    add_custom_command(
        OUTPUT ${source}
        COMMAND checktexts ${texts}
        COMMAND Qt6::rcc --name halcyra -o ${source} ${CMAKE_CURRENT_BINARY_DIR}/halcyra.qrc
        DEPENDS checktexts ${files} ${CMAKE_CURRENT_BINARY_DIR}/halcyra.qrc
        VERBATIM)
    target_sources(${target} PRIVATE ${source})
endfunction()
