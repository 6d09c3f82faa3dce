// Mesa's software renderer leaks with every multisampled window. It must stay loaded to be known by name.
extern "C" int dlclose(void*) noexcept { return 0; }
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\n"; }
extern "C" const char* __lsan_default_options() { return "print_suppressions=0"; }
