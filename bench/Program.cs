/*
 * Runs only the outline report and returns 0 whatever it measures.
 */
namespace Streethaul.Bench;

static class Program
{
    static int Main(string[] args)
    {
        OutlineReport.Run();
        return 0;
    }
}
