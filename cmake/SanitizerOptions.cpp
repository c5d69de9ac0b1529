// Default options of the sanitizers in the checked build. The environment variables ASAN_OPTIONS, LSAN_OPTIONS and
// UBSAN_OPTIONS override them.

extern "C" const char* __asan_default_options() {
    return "check_initialization_order=1:strict_init_order=1"  // static objects that need those of other files
           ":detect_stack_use_after_return=1"                  // coroutines that outlive what they refer to
           ":intercept_tls_get_addr=0"  // guesses where threads keep data of libraries, and now and then crashes there
           ":handle_abort=1:print_legend=0"
           ":soft_rss_limit_mb=4000";  // ends a test that would take all memory
}

extern "C" const char* __ubsan_default_options() { return "print_stacktrace=1"; }

// Keeps libraries loaded. Otherwise the memory of the graphics driver would be reported as a leak when the last window
// has closed.
extern "C" int dlclose(void*) { return 0; }
