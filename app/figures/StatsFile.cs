/*
 * Writes a heading, then one line per frame through a reused buffer. The constructor throws if the
 * path can't be written, but a later IOException only sets isGivenUp: Write then does nothing, and
 * a single warning is logged.
 */
using System.Globalization;
using Streethaul.Engine;

namespace Streethaul.App;

/// <summary>Writes one line of figures for each frame, separated by commas.</summary>
sealed class StatsFile : IDisposable
{
    /// <summary>
    /// The columns must stay in the order in which Write puts out the values.
    /// </summary>
    const string Heading =
        "frame,whole_ms,physics_ms,game_ms,picture_ms,drawing_ms,waiting_ms,allocated_bytes,draw_calls,triangles,objects";

    readonly StreamWriter file;
    bool isGivenUp;
    readonly char[] line = new char[256];
    int frame;

    public StatsFile(string path)
    {
        OutputFile.Check(path);
        file = new StreamWriter(path);
        file.WriteLine(Heading);
    }

    public void Write(in FrameFigures f)
    {
        if (isGivenUp)
            return;
        // With a culture that has decimal commas, 16.667 would be split into two columns.
        line.AsSpan().TryWrite(CultureInfo.InvariantCulture,
            $"{frame++},{f.Whole:F3},{f.Physics:F3},{f.Game:F3},{f.Picture:F3},{f.Drawing:F3},{f.Waiting:F3},"
            + $"{f.AllocatedBytes},{f.DrawCalls},{f.Triangles},{f.Objects}",
            out var length);
        try
        {
            file.WriteLine(line.AsSpan(0, length));
        }
        catch (IOException e)
        {
            GiveUp(e);
        }
    }

    /// <summary>Stops writing after an error. The game goes on.</summary>
    void GiveUp(IOException error)
    {
        if (!isGivenUp)
            Log.Warning($"The figures of the frames can't be written any more: {error.Message}");
        isGivenUp = true;
    }

    public void Dispose()
    {
        try
        {
            // Closing also writes out what is still buffered, so a full disk may show only here.
            file.Dispose();
        }
        catch (IOException e)
        {
            GiveUp(e);
        }
    }
}
