namespace Streethaul.Content;

using static StreetPlan;

/// <summary>White lines, dashes, stop lines and crossings on all streets.</summary>
static class RoadPaintShape
{
    const float Height = 0.012f, CrossingFrom = CrossingMiddle - 1.35f, CrossingTo = CrossingMiddle + 1.35f, StopLine = 15.9f;

    public static void Add(MeshBuilder m)
    {
        foreach (var x in NorthSouth)
            for (var i = 0; i < EastWest.Length; i++)
            {
                var to = i + 1 < EastWest.Length ? EastWest[i + 1] - HalfRoad : x == 0 ? OutskirtsEnd : EastWest[i] + HalfRoad;
                AddStreet(m, x, EastWest[i] + HalfRoad, to, isAlongX: false, hasEnd: i + 1 < EastWest.Length);
            }
        foreach (var z in EastWest)
            for (var i = 0; i + 1 < NorthSouth.Length; i++)
                AddStreet(m, z, NorthSouth[i] + HalfRoad, NorthSouth[i + 1] - HalfRoad, isAlongX: true, hasEnd: true);
    }

    /// <summary>One street between two junctions; from and to are their edges.</summary>
    static void AddStreet(MeshBuilder m, float middle, float from, float to, bool isAlongX, bool hasEnd)
    {
        if (to - from < 1)
            return;
        void Strip(float across0, float across1, float along0, float along1)
        {
            if (isAlongX)
                Patch(m, along0, along1, middle + across0, middle + across1);
            else
                Patch(m, middle + across0, middle + across1, along0, along1);
        }

        foreach (var side in (ReadOnlySpan<float>)[-HalfRoad + 0.25f, HalfRoad - 0.4f])
            Strip(side, side + 0.15f, from + KerbRadius, to - (hasEnd ? KerbRadius : 0));
        var stopFrom = from + StopLine - HalfRoad;
        var stopTo = hasEnd ? to - StopLine + HalfRoad : to;
        for (var dash = stopFrom + 1; dash < stopTo - 3; dash += 6)
            Strip(-0.07f, 0.07f, dash, dash + 3);
        AddCrossing(Strip, from, 1);
        Strip(-HalfRoad + 0.5f, -0.2f, stopFrom - 0.4f, stopFrom);
        if (!hasEnd)
            return;
        AddCrossing(Strip, to, -1);
        Strip(0.2f, HalfRoad - 0.5f, stopTo, stopTo + 0.4f);
    }

    static void AddCrossing(Action<float, float, float, float> strip, float junctionEdge, int away)
    {
        var a = junctionEdge + away * (CrossingFrom - HalfRoad);
        var b = junctionEdge + away * (CrossingTo - HalfRoad);
        for (var bar = 0; bar < 10; bar++)
            strip(-6.2f + bar * 1.3f, -5.5f + bar * 1.3f, MathF.Min(a, b), MathF.Max(a, b));
    }

    static void Patch(MeshBuilder m, float x0, float x1, float z0, float z1) =>
        m.Quad(new(x0, Height, z0), new(x0, Height, z1), new(x1, Height, z1), new(x1, Height, z0), Palette.White);
}
