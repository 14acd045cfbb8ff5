using System.Globalization;
using Streethaul.Desktop;

namespace Streethaul.App;

static class Program
{
    const int Played = 0, NotUnderstood = 2, CouldNotStart = 3;

    static int Main(string[] words)
    {
        CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.InvariantCulture;
        try
        {
            var options = Options.Read(words);
            if (options.WantsHelp) Console.Write(Options.Help);
            else
            {
                using var run = new GameRun(options);
                run.Play();
            }
            return Played;
        }
        catch (WrongOption e)
        {
            Console.Error.WriteLine($"{e.Message} ./play --help lists what there is.");
            return NotUnderstood;
        }
        catch (StartFailure e)
        {
            Console.Error.WriteLine(e.Message);
            return CouldNotStart;
        }
    }
}
