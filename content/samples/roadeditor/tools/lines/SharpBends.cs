using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>
/// Finds places where a drawn street turns so sharply that cars couldn't follow it, and its lanes would lie on each other.
/// </summary>
static class SharpBends
{
    public const string Advice =
        "The street turns too sharply here. Drag its points apart, or let it leave the other road more straight on.";

    /// <summary>Radius in metres of the sharpest bend that cars can follow.</summary>
    const float LeastRadius = 6;

    /// <summary>Distance in metres within which only one place is returned.</summary>
    const float SameBend = 15;

    public static IEnumerable<Vector3> Find(DrawnStreet street)
    {
        var line = street.GetCourse();
        Vector3? last = null;
        for (var i = 1; i + 1 < line.Count; i++)
        {
            if (StreetBends.GetRadius(line[i - 1], line[i], line[i + 1]) >= LeastRadius)
                continue;
            if (last is { } known && Vector3.Distance(known, line[i]) < SameBend)
                continue;
            last = line[i];
            yield return line[i];
        }
    }

    public static void Draw(Vector3 place, RoadEditor editor)
    {
        EditorMarks.Mistake(place);
        editor.Label(place + new Vector3(0, 0, 9), "too sharp");
    }
}
