find_package(Threads REQUIRED)
find_package(Qt6 6.4 REQUIRED COMPONENTS Core Gui Widgets Network Xml Test Quick WebEngineWidgets LinguistTools)
find_package(Qt6Keychain REQUIRED)
find_package(CURL REQUIRED)
find_package(BZip2 REQUIRED)
find_package(ZLIB REQUIRED)
find_package(JPEG REQUIRED)
find_package(PNG REQUIRED)
find_package(OpenEXR 3 REQUIRED)
find_package(OpenMP REQUIRED)
find_package(OpenSSL REQUIRED COMPONENTS Crypto)
find_package(PkgConfig REQUIRED)
pkg_check_modules(LibRaw REQUIRED IMPORTED_TARGET libraw_r)
pkg_check_modules(Lcms REQUIRED IMPORTED_TARGET lcms2)
pkg_check_modules(Tiff REQUIRED IMPORTED_TARGET libtiff-4)
pkg_check_modules(CJson REQUIRED IMPORTED_TARGET libcjson)
pkg_check_modules(Lzo REQUIRED IMPORTED_TARGET lzo2)

# For libraries whose Debian package has neither a CMake nor a pkg-config file.
function(solvane_import target library header)
    find_library(${library}_LIBRARY ${library} REQUIRED)
    find_path(${library}_INCLUDE ${header} PATH_SUFFIXES opencv4 REQUIRED)
    add_library(${target} UNKNOWN IMPORTED)
    set_target_properties(${target} PROPERTIES
        IMPORTED_LOCATION ${${library}_LIBRARY}
        INTERFACE_INCLUDE_DIRECTORIES ${${library}_INCLUDE})
endfunction()

foreach(module core imgproc flann features2d calib3d photo)
    solvane_import(OpenCV::${module} opencv_${module} opencv2/${module}.hpp)
endforeach()
# Its header calls this one.
target_link_libraries(OpenCV::features2d INTERFACE OpenCV::flann)
