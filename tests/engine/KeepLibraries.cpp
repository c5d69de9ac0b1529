// The graphics driver is unloaded with the last window; then what it still holds would look like a leak.
extern "C" int dlclose(void*) { return 0; }
