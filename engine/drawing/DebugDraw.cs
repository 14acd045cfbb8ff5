using System.Numerics;

namespace Streethaul.Engine;

/// <summary>Lines for looking into a running game, drawn for one frame. Costs nothing unless switched on.</summary>
public static class DebugDraw
{
    public static bool IsOn { get => Lines is { IsOn: true }; set { if (Lines is { } lines) lines.IsOn = value; } }

    static DebugLines? Lines => Host.Current is { } host ? VisibleWorld.Of(host).DebugLines : null;

    public static void Line(Vector3 from, Vector3 to, Color color)
    {
        if (Lines is { IsOn: true } lines) lines.Add(from, to, color);
    }

    public static void Box(Bounds box, Color color)
    {
        if (Lines is not { IsOn: true } lines) return;
        for (var corner = 0; corner < 8; corner++)
            for (var axis = 1; axis < 8; axis <<= 1)
                if ((corner & axis) == 0) lines.Add(Corner(box, corner), Corner(box, corner | axis), color);
    }

    public static void Sphere(Vector3 center, float radius, Color color)
    {
        if (Lines is not { IsOn: true } lines) return;
        const int steps = 16;
        for (var i = 0; i < steps; i++)
        {
            var (s0, c0) = MathF.SinCos(i * MathF.Tau / steps);
            var (s1, c1) = MathF.SinCos((i + 1) * MathF.Tau / steps);
            lines.Add(center + new Vector3(s0, c0, 0) * radius, center + new Vector3(s1, c1, 0) * radius, color);
            lines.Add(center + new Vector3(s0, 0, c0) * radius, center + new Vector3(s1, 0, c1) * radius, color);
            lines.Add(center + new Vector3(0, s0, c0) * radius, center + new Vector3(0, s1, c1) * radius, color);
        }
    }

    static Vector3 Corner(Bounds box, int i) =>
        box.Center + box.Extents * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i >> 2) * 2 - 1);
}

public readonly record struct LineVertex(Vector3 Position, uint Color);

/// <summary>The debug lines of one frame, two vertices each.</summary>
public sealed class DebugLines
{
    public bool IsOn;
    public readonly List<LineVertex> Vertices = [];

    internal void Add(Vector3 from, Vector3 to, Color color)
    {
        Vertices.Add(new LineVertex(from, color.ToBytes()));
        Vertices.Add(new LineVertex(to, color.ToBytes()));
    }
}
