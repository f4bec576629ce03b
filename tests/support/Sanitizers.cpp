// Locks inside of a library that isn't built for the thread sanitizer are unseen: it would report races
// there.
extern "C" __attribute__((visibility("default"))) const char* __tsan_default_suppressions() {
    return "called_from_lib:libcpp-httplib.so\n"
           "race:swrast_dri.so\n"; // drawing without a graphics card
}
