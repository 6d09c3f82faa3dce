// Ignores memory that Mesa's software renderer leaks with every multisampled window. dlclose() does nothing,
// because the leak report can only match libraries that are still loaded.
extern "C" int dlclose(void*) noexcept { return 0; }
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
