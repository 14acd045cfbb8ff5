using Streethaul.Sim.Roads;
using Streethaul.Sim.Roads.Runtime;

namespace Streethaul.Content.Samples;

/// <summary>Draws the user's lines, and the points of the selected one.</summary>
static class LineMarks
{
    const float Width = 0.8f; // metres

    static readonly Color selected = Look.Accent, other = Look.Text.WithAlpha(0.8f), next = Look.Accent.WithAlpha(0.5f);

    public static void Draw(DrawnStreet line, bool isSelected, int touched)
    {
        GroundGizmos.Line(line.GetCourse(), Width, isSelected ? selected : other);
        for (var i = 0; i < line.Points.Count; i++)
        {
            if (isSelected)
                EditorMarks.Point(line.Points[i], i == touched);
            else
                GroundGizmos.Dot(line.Points[i], Width, other);
        }
    }

    /// <summary>Marks the point that a click would add to the line.</summary>
    public static void DrawNext(DrawnStreet? line, Vector3 place)
    {
        if (line is not null)
            GroundGizmos.Strip(line.Points[^1], place, Width, Width, next);
        EditorMarks.Point(place, isSelected: true);
    }
}
