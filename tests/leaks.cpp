/// Graphics drivers keep memory and are unloaded before the leak check looks at them.
extern "C" const char* __lsan_default_suppressions() { return "leak:<unknown module>\n"; }
