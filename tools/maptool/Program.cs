/*
 * Runs the map command named by the first argument and turns the outcome into an exit code. Each
 * command gets the remaining arguments and reports wrong ones with a UsageException, which is
 * caught here.
 */
namespace Streethaul.Tools;

static class Program
{
    const string Usage = """
        map convert SOURCE-FOLDER OUTPUT-FOLDER FIRST-COLUMN FIRST-ROW LAST-COLUMN LAST-ROW [--complete]
        map draw MAP-FOLDER PICTURE.png [COLUMN ROW]
        map build MAP-FOLDER PICTURE.png COLUMN ROW
        map route LONGITUDE,LATITUDE LONGITUDE,LATITUDE PICTURE.png
        """;

    static int Main(string[] arguments)
    {
        try
        {
            // Without arguments, FirstOrDefault gives null, which ends in the default case like an
            // unknown command.
            switch (arguments.FirstOrDefault())
            {
                case "convert":
                    ConvertCommand.Run(arguments[1..]);
                    return 0;
                case "draw":
                    DrawCommand.Run(arguments[1..]);
                    return 0;
                case "build":
                    BuildCommand.Run(arguments[1..]);
                    return 0;
                case "route":
                    RouteCommand.Run(arguments[1..]);
                    return 0;
                default:
                    throw new UsageException("a command is missing");
            }
        }
        catch (UsageException e)
        {
            // Wrong usage gives exit code 2 and the help text. Failures with files or their
            // content give 1 and only the message. Other exceptions are not caught.
            Console.Error.WriteLine($"{e.Message}\n\n{Usage}");
            return 2;
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }
}
