// Defines one global int that starts at 0.
int platformPlaceholder = 0;
