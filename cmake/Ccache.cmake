# Every object is compiled once for all build folders and worktrees.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER ${CMAKE_SOURCE_DIR}/cmake/compile ${CCACHE})
    # By default the header's own path is named too, which differs between checkouts.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
    # The compiler is told of files as ../../src/..., and the sanitizer tells them on. People are in the root folder.
    string(APPEND CMAKE_CXX_FLAGS_SANITIZE " -fsanitize-undefined-strip-path-components=2")
endif()
