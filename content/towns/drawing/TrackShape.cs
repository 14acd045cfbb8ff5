namespace Streethaul.Content;

/// <summary>Builds ballast, sleepers and rails along a line.</summary>
static class TrackShape
{
    const float HalfGauge = 0.72f, HalfRail = 0.05f, HalfSleeper = 1.2f, SleeperWidth = 0.26f, SleeperSpacing = 0.9f;
    const float Ballast = 0.08f, Sleeper = 0.1f, Rail = 0.2f, InStreet = 0.03f; // heights
    const float Groove = 0.16f; // width of the gap beside a rail in a street
    static readonly Color gravel = Color.Hex("9b9187"), wood = Color.Hex("6f5a48"), steel = Palette.Steel * 0.8f;
    static readonly Color polished = Color.Hex("b9bec6"), shade = Color.Hex("33363c");

    public static void Add(MeshBuilder m, IReadOnlyList<Vector3> line)
    {
        AddStrip(m, line, new(-2.1f, 0), new(-1.5f, Ballast), gravel);
        AddStrip(m, line, new(-1.5f, Ballast), new(1.5f, Ballast), gravel);
        AddStrip(m, line, new(1.5f, Ballast), new(2.1f, 0), gravel);
        foreach (var rail in (ReadOnlySpan<float>)[-HalfGauge, HalfGauge])
        {
            AddStrip(m, line, new(rail - HalfRail, Ballast), new(rail - HalfRail, Rail), steel * 0.6f);
            AddStrip(m, line, new(rail - HalfRail, Rail), new(rail + HalfRail, Rail), steel);
            AddStrip(m, line, new(rail + HalfRail, Rail), new(rail + HalfRail, Ballast), steel * 0.6f);
        }
        var middle = new DrawnRoadLine(line);
        for (var distance = SleeperSpacing / 2; distance < middle.Length; distance += SleeperSpacing)
        {
            var place = middle.At(distance) with { Y = Sleeper };
            var along = (middle.At(distance + 0.3f) - middle.At(distance - 0.3f)).Normalized() * (SleeperWidth / 2);
            var right = along.RightOnGround().Normalized() * HalfSleeper;
            m.Quad(place - right - along, place - right + along, place + right + along, place + right - along, wood);
        }
    }

    /// <summary>
    /// Adds only rails, flush with the roadway, so that cars can drive over them. Steel has nearly the colour of asphalt, so each rail is
    /// polished and has a dark groove beside it.
    /// </summary>
    public static void AddToStreet(MeshBuilder m, IReadOnlyList<Vector3> line)
    {
        foreach (var rail in (ReadOnlySpan<float>)[-HalfGauge, HalfGauge])
        {
            AddStrip(m, line, new(rail - HalfRail, InStreet), new(rail + HalfRail, InStreet), polished);
            AddStrip(m, line, new(rail + HalfRail, InStreet), new(rail + HalfRail + Groove, InStreet), shade);
        }
    }

    /// <summary>Adds a strip along a line. Each of its two sides has a distance to the right of the line, and a height.</summary>
    static void AddStrip(MeshBuilder m, IReadOnlyList<Vector3> line, Vector2 left, Vector2 right, Color color)
    {
        for (var i = 0; i + 1 < line.Count; i++)
            m.Quad(At(i, left), At(i + 1, left), At(i + 1, right), At(i, right), color);

        Vector3 At(int i, Vector2 side)
        {
            var along = (line[Math.Min(i + 1, line.Count - 1)] - line[Math.Max(i - 1, 0)]).Normalized();
            return line[i] + along.RightOnGround() * side.X + Vector3.UnitY * side.Y;
        }
    }
}
