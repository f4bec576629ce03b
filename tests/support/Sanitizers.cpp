// The thread sanitizer can't see the locks inside a library that isn't built for it, and would report races
// there.
extern "C" __attribute__((visibility("default"))) const char* __tsan_default_suppressions() {
    return "called_from_lib:libcpp-httplib.so\n"
           "race:swrast_dri.so\n"; // drawing without a graphics card
}
