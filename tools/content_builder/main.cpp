// Turns the sources below content/ into what the game loads.

#include <cstdio>
#include <exception>

#include "content_builder/Builder.h"
#include "content_builder/SourceText.h"
#include "content_builder/Sources.h"

// Returns 0 when all went well, 1 after errors and 2 for a wrong call.
int main(int count, char** arguments) {
  if (count != 3) {
    std::fputs("usage: content_builder CONTENT_DIR OUTPUT_DIR\n", stderr);
    return 2;
  }
  try {
    // The hash of the program's own bytes goes to the builder, so a changed tool hands over a
    // different value even when the sources are the same.
    std::string program = content::ReadWhole("/proc/self/exe");
    content::Builder builder(arguments[2], std::to_string(std::hash<std::string>()(program)));
    content::BuildAll(arguments[1], &builder);
    // Finish comes before the lists are printed.
    bool good = builder.Finish();
    for (const std::string& name : builder.Built()) std::printf("built %s\n", name.c_str());
    for (const std::string& error : builder.Errors()) std::fprintf(stderr, "%s\n", error.c_str());
    return good ? 0 : 1;
  } catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
  }
}
