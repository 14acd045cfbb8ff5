/*
 * Turns the words of the command line into one Options object, which GameRun then consults while
 * it sets up and runs the game. Read walks through the words once, and hands the values that
 * aren't plain text to Size, Integer or Seconds, which check form and range. A mistake ends the
 * reading with a WrongOption. Names of scenes and cities pass unchecked here, since GameRun
 * compares them with the lists it has and throws the same exception.
 */
using System.Globalization;

namespace Streethaul.App;

/// <summary>Thrown for a mistake on the command line. The message tells the player which word is wrong.</summary>
sealed class WrongOption(string message, Exception? cause = null) : Exception(message, cause);

/// <summary>The options from the command line.</summary>
sealed record Options
{
    /// <summary>
    /// The ranges and names here are plain text, so a change to a case or a limit in Read has to be
    /// repeated here.
    /// </summary>
    public const string Help = """
        Streethaul: drive a truck through real cities.

          --scene NAME       start in this scene instead of the title; a wrong name lists them all
          --window WxH       size of the window, for example 1280x720
          --quality 0-3      0 is the fastest, 3 the most beautiful
          --seed N           choose the random numbers: the same N gives the same jobs and streets
          --drive            let the game play by itself, job after job, with a separate company
          --city NAME        start in this city, with a new company that isn't saved
          --hour 0-23        the light of this hour instead of the clock's
          --preload          build the whole route of a job before the drive, with walls beside it
          --capture FILE     write a picture (PNG) of what the player sees, then end
          --after SECONDS    time from the finished city to the picture, or until the game ends by itself
          --stats FILE       write one line for each frame, with its time and memory
          --help             show this

        """;

    /// <summary>
    /// Null in this and the other nullable properties means that the option wasn't given, so that
    /// GameRun can choose the fallback: the title scene here, the recommended level for Quality.
    /// </summary>
    public string? Scene { get; private set; }
    public (int Width, int Height) Window { get; private set; } = (1280, 720);
    public int? Quality { get; private set; }
    public int? Seed { get; private set; }
    public bool Drives { get; private set; }
    public string? City { get; private set; }
    public int? Hour { get; private set; }
    public bool Preloads { get; private set; }
    public string? Capture { get; private set; }
    /// <summary>
    /// Without a value, a capture uses one second, and an ordinary game has no time limit.
    /// </summary>
    public float? After { get; private set; }
    public string? Stats { get; private set; }
    public bool WantsHelp { get; private set; }

    /// <summary>
    /// False with --drive or --city: then the game starts with a new company that isn't saved, and doesn't touch the player's own.
    /// </summary>
    public bool KeepsCompany => !Drives && City is null;

    /// <summary>Set by benchmarks to hide the window.</summary>
    public bool IsUnseen { get; init; }

    /// <summary>
    /// If an option appears twice, the later value replaces the earlier one.
    /// </summary>
    public static Options Read(IReadOnlyList<string> words)
    {
        var options = new Options();
        for (var i = 0; i < words.Count; i++)
        {
            var name = words[i];
            // Moves the loop's own index on to the value, so that the loop doesn't read it again
            // as an option. With "--city --drive" it throws, because the next word is itself an
            // option; "--seed -5" passes.
            string Value() => ++i < words.Count && !IsOption(words[i]) ? words[i] : throw new WrongOption($"{name} needs a value.");
            switch (name)
            {
                case "--scene":
                    options.Scene = Value();
                    break;
                case "--window":
                    options.Window = Size(Value());
                    break;
                case "--quality":
                    options.Quality = Integer(name, Value(), 0, 3);
                    break;
                case "--seed":
                    options.Seed = Integer(name, Value(), int.MinValue, int.MaxValue);
                    break;
                case "--drive":
                    options.Drives = true;
                    break;
                case "--city":
                    options.City = Value();
                    break;
                case "--hour":
                    options.Hour = Integer(name, Value(), 0, 23);
                    break;
                case "--preload":
                    options.Preloads = true;
                    break;
                case "--capture":
                    options.Capture = Value();
                    break;
                case "--after":
                    options.After = Seconds(name, Value());
                    break;
                case "--stats":
                    options.Stats = Value();
                    break;
                case "--help" or "-h":
                    // Reading goes on, so a wrong word after --help still throws.
                    options.WantsHelp = true;
                    break;
                default:
                    throw new WrongOption($"There is no option '{name}'.");
            }
        }
        return options;
    }

    /// <summary>Whether a word is an option. A value begins with a dash only if it is a negative number.</summary>
    static bool IsOption(string word) => word is ['-', not (>= '0' and <= '9'), ..];

    static (int, int) Size(string text)
    {
        var parts = text.Split('x');
        // "1280x" also has two parts, but the empty second one fails in Integer. A capital X
        // doesn't split the text.
        return parts.Length == 2 ? (Integer("--window", parts[0], 64, 16384), Integer("--window", parts[1], 64, 16384))
            : throw new WrongOption($"--window takes a size like 1280x720, not '{text}'.");
    }

    /// <summary>
    /// Both limits are included. Spaces, decimal points and numbers too large for an int fail to
    /// parse, and give the same message as a number out of range.
    /// </summary>
    static int Integer(string name, string text, int least, int most) =>
        int.TryParse(text, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var value) && value >= least && value <= most
            ? value : throw new WrongOption($"{name} takes a number from {least} to {most}, not '{text}'.");

    /// <summary>
    /// Accepts fractions and exponents, with a point in every locale: "1.5" or "1e3". The range
    /// also rejects NaN and infinity, which TryParse lets through.
    /// </summary>
    static float Seconds(string name, string text) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out var value) && value is >= 0 and < 1e6f
            ? value : throw new WrongOption($"{name} takes seconds, not '{text}'.");
}
