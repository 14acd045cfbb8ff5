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

    /// <summary>Marks the point that a click would add, and the line that leads there.</summary>
    public static void DrawNext(DrawnStreet line)
    {
        if (line.IsAvailable)
            GroundGizmos.Line(line.GetCourse(), Width, next);
        EditorMarks.Point(line.Points[^1], isSelected: true);
    }
}
