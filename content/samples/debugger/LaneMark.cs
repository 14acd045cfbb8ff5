using Streethaul.Sim.Samples.Debug;

namespace Streethaul.Content.Samples;

/// <summary>Colours a lane on the road, and shows with an arrow where its car will start.</summary>
sealed class LaneMark : SceneComponent
{
    const float Height = 0.08f, ArrowLength = 4.4f;

    static readonly Color[] colors = [Color.Hex("#FFC646"), Color.Hex("#3D8BFF"), Color.Hex("#75DB32"), Color.Hex("#F0609E")];
    static readonly Engine.Curve pointed = Engine.Curve.Line(0, 1, 1, 0);

    TrafficSpawnTestInfo info = null!;
    Vector3[] line = null!;
    LineRenderer arrow = null!;

    public static Color ColorOf(int lane) => colors[lane % colors.Length];

    public static LaneMark Add(SceneObject parent, TrafficSpawnTestInfo info, int number)
    {
        var color = ColorOf(number);
        var o = parent.Scene.Create("Lane", parent);
        Vector3[] line = [.. info.Path!.WaypointPositions.Select(point => point + new Vector3(0, Height, 0))];
        var ribbon = AddLine(o, color.WithAlpha(0.45f));
        ribbon.Points = line;
        ribbon.Width = 1.1f;
        ribbon.Rebuild();
        var arrow = AddLine(parent.Scene.Create("Start", o), color);
        arrow.Width = 3;
        arrow.WidthCurve = pointed;
        return o.Add<LaneMark>(m =>
        {
            m.info = info;
            m.line = line;
            m.arrow = arrow;
        });
    }

    static LineRenderer AddLine(SceneObject o, Color color) => o.Add<LineRenderer>(l =>
    {
        l.Material = CityMaterials.JobRing;
        l.CastsShadow = false;
        l.Color = color;
    });

    protected override void Wake() => MoveArrow();

    /// <summary>Moves the arrow to the car's start position. Call it when that position has changed.</summary>
    public void MoveArrow()
    {
        var (place, ahead) = PlaceAt(info.NormalizedPathPosition);
        arrow.Points =
        [
            place - ahead * (ArrowLength / 2) + new Vector3(0, Height, 0),
            place + ahead * (ArrowLength / 2) + new Vector3(0, Height, 0)
        ];
        arrow.Rebuild();
    }

    (Vector3 Place, Vector3 Ahead) PlaceAt(float share)
    {
        var remaining = share * info.Path!.PathLength;
        for (var i = 1; ; i++)
        {
            var step = line[i] - line[i - 1];
            if (remaining <= step.Length() || i == line.Length - 1)
                return (line[i - 1] + step.Normalized() * MathF.Min(remaining, step.Length()), step.Normalized());
            remaining -= step.Length();
        }
    }
}
