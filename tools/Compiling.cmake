# How the project is compiled quickly: one unit a folder, precompiled headers, and a cache that work trees share.

# Three kinds of build: Release for players; Check for tests, which look for memory errors and undefined behaviour; and
# Dev, which compiles quickest. They are said of each target, since messages and packer are the same in all.
if(NOT CMAKE_BUILD_TYPE)
    set(CMAKE_BUILD_TYPE Check)
endif()
set(CMAKE_CXX_FLAGS_RELEASE "")
if(CMAKE_BUILD_TYPE STREQUAL Release)
    set(KIND_OPTIONS -O2)
    if(DEBUG_TOOLS)
        list(APPEND KIND_OPTIONS -DCHECKED)  # or --debug would have no log
    endif()
elseif(CMAKE_BUILD_TYPE STREQUAL Dev)
    set(KIND_OPTIONS -O0 -g -DCHECKED)
elseif(CMAKE_BUILD_TYPE STREQUAL Check)
    set(SANITIZERS -fsanitize=address,undefined)
    # Left out: checks that double the time to compile, for faults that end in a crash anyway.
    set(KIND_OPTIONS -O1 -g1 -DCHECKED -DSANITIZED ${SANITIZERS} -fno-sanitize-recover=undefined
        -fno-sanitize=vptr,null,alignment,object-size,pointer-overflow,nonnull-attribute)
else()
    message(FATAL_ERROR "CMAKE_BUILD_TYPE is Release, Check or Dev, not ${CMAKE_BUILD_TYPE}.")
endif()

# Debuggers, stacks and failed tests name files as seen from the project's folder, whichever work tree compiled them.
cmake_path(RELATIVE_PATH CMAKE_SOURCE_DIR BASE_DIRECTORY ${CMAKE_BINARY_DIR}/units/x OUTPUT_VARIABLE BACK)
set(FROM_UNIT units/$<TARGET_PROPERTY:NAME>/${BACK})
foreach(FOLDER ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR} ${FROM_UNIT} ${CMAKE_BINARY_DIR}/${FROM_UNIT})
    add_compile_options(-ffile-prefix-map=${FOLDER}=.)
endforeach()

set(WARNINGS -Wall -Wextra -Werror -Wno-missing-field-initializers -Wno-invalid-offsetof)
if(CMAKE_CXX_COMPILER_ID STREQUAL Clang)
    list(APPEND KIND_OPTIONS -ffp-contract=off -fno-sanitize=function)
    if(SANITIZERS)
        list(APPEND KIND_OPTIONS -fsanitize-address-use-after-return=never)  # slows every call
    endif()
    # The last is a false alarm within std::stable_sort.
    list(APPEND WARNINGS -Wno-overloaded-virtual -Wno-unused-lambda-capture -Wno-deprecated-declarations)
else()
    list(APPEND WARNINGS -Wno-maybe-uninitialized -Wno-subobject-linkage)  # false alarms in std::regex and in units
endif()

find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/tools/cached ${CMAKE_SOURCE_DIR})
endif()
find_program(MOLD mold)
if(MOLD)
    add_link_options(-fuse-ld=mold)
endif()

# compile_by_kind(TARGET [HEADER]): as this kind of build wants it, with that header of tools/precompiled.
function(compile_by_kind TARGET)
    target_compile_options(${TARGET} PRIVATE ${KIND_OPTIONS} ${WARNINGS})
    target_link_options(${TARGET} PRIVATE ${SANITIZERS})
    if(ARGN)
        target_include_directories(${TARGET} PRIVATE tools)
        target_precompile_headers(${TARGET} PRIVATE <precompiled/${ARGN}>)
    endif()
endfunction()

# Units name their files by relative paths, which are the same in every work tree.
function(add_unit TARGET NAME TEXT)
    file(CONFIGURE OUTPUT units/${TARGET}/${NAME}.cpp CONTENT "${TEXT}" @ONLY)
    target_sources(${TARGET} PRIVATE ${CMAKE_BINARY_DIR}/units/${TARGET}/${NAME}.cpp)
endfunction()

# add_units(TARGET SOURCES...): the sources of each folder are compiled as one, since most of a file's time goes into
# the templates that its neighbours use too.
function(add_units TARGET)
    foreach(SOURCE ${ARGN})
        cmake_path(ABSOLUTE_PATH SOURCE)
        cmake_path(GET SOURCE PARENT_PATH FOLDER)
        cmake_path(RELATIVE_PATH FOLDER)
        string(REPLACE / - UNIT ${FOLDER})
        cmake_path(RELATIVE_PATH SOURCE BASE_DIRECTORY ${CMAKE_BINARY_DIR}/units/${TARGET})
        string(APPEND TEXT_${UNIT} "#include \"${SOURCE}\"\n")
        list(APPEND UNITS ${UNIT})
    endforeach()
    list(REMOVE_DUPLICATES UNITS)
    foreach(UNIT ${UNITS})
        add_unit(${TARGET} ${UNIT} "${TEXT_${UNIT}}")
    endforeach()
endfunction()

# add_messages(TARGET SCHEMAS...): their code, in its small form and as one unit. Each generated file calls two of its
# tables by the same names, which get the file's own here.
function(add_messages TARGET)
    set(FOLDER ${CMAKE_BINARY_DIR}/protocol)
    foreach(SCHEMA ${ARGN})
        file(RELATIVE_PATH NAME ${CMAKE_SOURCE_DIR}/proto ${SCHEMA})
        string(REGEX REPLACE "\\.proto$" "" NAME ${NAME})
        string(MAKE_C_IDENTIFIER ${NAME} OWN)
        list(APPEND GENERATED ${FOLDER}/${NAME}.pb.cc ${FOLDER}/${NAME}.pb.h)
        string(APPEND TEXT "#define schemas schemas_${OWN}\n#define file_default_instances instances_${OWN}\n"
            "#define _static_init2_ started_${OWN}\n#include \"${NAME}.pb.cc\"\n"
            "#undef schemas\n#undef file_default_instances\n#undef _static_init2_\n")
    endforeach()
    file(MAKE_DIRECTORY ${FOLDER})
    add_custom_command(OUTPUT ${GENERATED} DEPENDS ${ARGN}
        COMMAND protobuf::protoc --cpp_out=code_size:${FOLDER} -I${CMAKE_SOURCE_DIR}/proto ${ARGN})
    set_source_files_properties(${GENERATED} PROPERTIES HEADER_FILE_ONLY ON)
    target_sources(${TARGET} PRIVATE ${GENERATED})
    target_include_directories(${TARGET} SYSTEM PUBLIC ${FOLDER})
    add_unit(${TARGET} messages "${TEXT}")
endfunction()
