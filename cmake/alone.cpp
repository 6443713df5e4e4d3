// A layer is linked with this alone: what it calls must stand in it or below it.
int main() {}
