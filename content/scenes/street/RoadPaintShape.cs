/*
 * Paints each piece of street between two junctions separately. Add finds the pieces, AddStreet
 * lays them out in distances across and along the street, and Strip turns these into x and z for
 * Patch, so both directions share one layout.
 */
namespace Streethaul.Content;

using static StreetPlan;

/// <summary>White lines, dashes, stop lines and crosswalks on all streets.</summary>
static class RoadPaintShape
{
    const float Height = 0.012f, CrosswalkStart = CrosswalkDistance - 1.35f, CrosswalkEnd = CrosswalkDistance + 1.35f, StopLine = 15.9f;

    public static void Add(MeshBuilder m)
    {
        foreach (var x in StreetsNorthX)
            for (var i = 0; i < StreetsEastZ.Length; i++)
            {
                var from = StreetsEastZ[i] + HalfRoadWidth;
                var hasEnd = i + 1 < StreetsEastZ.Length;
                // Beyond the last junction only the street at x = 0 goes on. The others get an
                // empty piece, which AddStreet skips.
                var to = hasEnd ? StreetsEastZ[i + 1] - HalfRoadWidth : x == 0 ? OutskirtsEnd : from;
                AddStreet(m, x, from, to, isAlongX: false, hasEnd);
            }
        foreach (var z in StreetsEastZ)
            for (var i = 0; i + 1 < StreetsNorthX.Length; i++)
                AddStreet(m, z, StreetsNorthX[i] + HalfRoadWidth, StreetsNorthX[i + 1] - HalfRoadWidth, isAlongX: true, hasEnd: true);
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

        // With a half width of 7, the lines cover -6.75 to -6.6 and 6.6 to 6.75. They start after
        // the round corners.
        foreach (var side in (ReadOnlySpan<float>)[-HalfRoadWidth + 0.25f, HalfRoadWidth - 0.4f])
            Strip(side, side + 0.15f, from + KerbRadius, to - (hasEnd ? KerbRadius : 0));
        // StopLine counts from the middle of the junction but from is its edge, so this is 8.9
        // metres from the edge.
        var stopFrom = from + StopLine - HalfRoadWidth;
        var stopTo = hasEnd ? to - StopLine + HalfRoadWidth : to;
        // Dashes of 3 metres with gaps of 3; the bound keeps the last dash from passing stopTo.
        for (var dash = stopFrom + 1; dash < stopTo - 3; dash += 6)
            Strip(-0.07f, 0.07f, dash, dash + 3);
        AddCrosswalk(Strip, from, 1);
        Strip(-HalfRoadWidth + 0.5f, -0.2f, stopFrom - 0.4f, stopFrom);
        if (!hasEnd)
            return;
        AddCrosswalk(Strip, to, -1);
        Strip(0.2f, HalfRoadWidth - 0.5f, stopTo, stopTo + 0.4f);
    }

    static void AddCrosswalk(Action<float, float, float, float> strip, float junctionEdge, int away)
    {
        var a = junctionEdge + away * (CrosswalkStart - HalfRoadWidth);
        var b = junctionEdge + away * (CrosswalkEnd - HalfRoadWidth);
        // Ten bars 0.7 wide reach from -6.2 to 6.2. Min and Max keep the corners in the same order
        // when away is -1 and a is the larger.
        for (var bar = 0; bar < 10; bar++)
            strip(-6.2f + bar * 1.3f, -5.5f + bar * 1.3f, MathF.Min(a, b), MathF.Max(a, b));
    }

    static void Patch(MeshBuilder m, float x0, float x1, float z0, float z1) =>
        m.Quad(new(x0, Height, z0), new(x0, Height, z1), new(x1, Height, z1), new(x1, Height, z0), Palette.White);
}
