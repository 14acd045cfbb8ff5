/*
 * Does nothing and returns 0, the exit code for success.
 */
namespace Streethaul.Tools;

static class Program
{
    static int Main() => 0;
}
