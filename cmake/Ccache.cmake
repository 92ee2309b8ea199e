# ccache shares objects between build folders and worktrees; it needs to be told that precompiled headers are
# safe to cache and that two checkouts of one commit are the same code.
find_program(CCACHE ccache)
if(CCACHE)
    set(CMAKE_CXX_COMPILER_LAUNCHER
        ${CMAKE_COMMAND} -E env
        CCACHE_BASEDIR=${CMAKE_SOURCE_DIR} CCACHE_NOHASHDIR=1 CCACHE_SLOPPINESS=pch_defines,time_macros
        CCACHE_PCH_EXTSUM=1 ${CMAKE_SOURCE_DIR}/cmake/compile ${CCACHE})
    # By default the header's own path is named too, which differs between checkouts.
    set(CMAKE_CXX_COMPILE_OPTIONS_USE_PCH -Xclang -include-pch -Xclang <PCH_FILE>)
    add_compile_options("SHELL:-Xclang -fno-pch-timestamp")
endif()
