using System.Numerics;

namespace Streethaul.Engine;

/// <summary>
/// Draws lines, shapes and pictures over the running game, mostly for one frame, to make its state visible. While off, it costs nothing.
/// </summary>
public static class DebugDraw
{
    public static bool IsOn
    {
        get => Lines is { IsOn: true };
        set
        {
            if (Lines is { } lines)
                lines.IsOn = value;
        }
    }

    static DebugLines? Lines => Host.Current is { } host ? VisibleWorld.Of(host).DebugLines : null;

    /// <param name="seconds">How long the line is shown. Without it, it is shown for one frame.</param>
    public static void Line(Vector3 from, Vector3 to, Color color, float seconds = 0)
    {
        if (Lines is not { IsOn: true } lines)
            return;
        if (seconds > 0)
            lines.AddLasting(from, to, color, Host.Current!.Time.Now + seconds);
        else
            lines.Add(from, to, color);
    }

    public static void Box(Bounds box, Color color)
    {
        if (Lines is not { IsOn: true } lines)
            return;
        for (var corner = 0; corner < 8; corner++)
            for (var axis = 1; axis < 8; axis <<= 1)
                if ((corner & axis) == 0)
                    lines.Add(Corner(box, corner), Corner(box, corner | axis), color);
    }

    public static void Sphere(Vector3 center, float radius, Color color)
    {
        if (Lines is not { IsOn: true } lines)
            return;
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

    public static void SolidBox(Bounds box, Color color)
    {
        if (Lines is not { IsOn: true } lines)
            return;
        for (var axis = 0; axis < 3; axis++)
        {
            // The other two axes span the face.
            var (u, v) = (1 << (axis + 1) % 3, 1 << (axis + 2) % 3);
            foreach (var side in (ReadOnlySpan<int>)[0, 1 << axis])
                lines.AddFace(Corner(box, side), Corner(box, side | u), Corner(box, side | u | v), Corner(box, side | v), color);
        }
    }

    /// <summary>Draws a flat shape with four corners, which are given in order round it.</summary>
    public static void Face(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color)
    {
        if (Lines is { IsOn: true } lines)
            lines.AddFace(a, b, c, d, color);
    }

    public static void SolidSphere(Vector3 center, float radius, Color color)
    {
        if (Lines is not { IsOn: true } lines)
            return;
        const int rings = 8, sides = 16;
        for (var ring = 0; ring < rings; ring++)
            for (var side = 0; side < sides; side++)
                lines.AddFace(On(ring, side), On(ring + 1, side), On(ring + 1, side + 1), On(ring, side + 1), color);

        Vector3 On(int ring, int side)
        {
            var (height, width) = MathF.SinCos((ring / (float)rings - 0.5f) * MathF.PI);
            var (x, z) = MathF.SinCos(side * MathF.Tau / sides);
            return center + new Vector3(x * width, height, z * width) * radius;
        }
    }

    /// <summary>
    /// Draws a PNG or JPEG file that faces the camera. Does nothing if the file is missing or the position lies behind the camera.
    /// </summary>
    /// <param name="scales">True for a size of one metre, false for a fixed size on the screen.</param>
    public static void Icon(Vector3 position, string file, Color tint, bool scales)
    {
        const float size = 32;
        if (Lines is not { IsOn: true } lines || Camera.Main is not { } camera || lines.IconOf(file) is not { } icon)
            return;
        var at = camera.WorldToScreen(position);
        if (at.Z <= 0)
            return;
        var up = Vector3.Transform(Vector3.UnitY, camera.Transform.Rotation);
        var pixels = scales ? MathF.Abs(camera.WorldToScreen(position + up).Y - at.Y) : size;
        var middle = new Vector2(at.X, at.Y);
        var half = new Vector2(pixels / 2);
        lines.Pictures.Add(icon, middle - half, middle + half, default, tint);
    }

    /// <summary>Draws a picture on the screen. Positions are pixels from the lower left corner.</summary>
    /// <param name="borders">The parts of the texture that aren't stretched, in its pixels: left, bottom, right, top.</param>
    public static void Picture(Texture texture, Vector2 min, Vector2 max, Vector4 borders, Color tint)
    {
        if (Lines is { IsOn: true } lines)
            lines.Pictures.Add(texture, min, max, borders, tint);
    }

    static Vector3 Corner(Bounds box, int i) =>
        box.Center + box.Extents * new Vector3((i & 1) * 2 - 1, (i & 2) - 1, (i >> 2) * 2 - 1);
}

public readonly record struct LineVertex(Vector3 Position, uint Color);

/// <summary>Everything that <see cref="DebugDraw"/> has drawn since the last picture was taken.</summary>
public sealed class DebugLines
{
    public bool IsOn;

    /// <summary>The corners of lines, two for each.</summary>
    List<LineVertex> vertices = [];

    /// <summary>The corners of the triangles of solid shapes, three for each.</summary>
    List<LineVertex> faces = [];
    readonly Dictionary<string, Texture?> icons = [];
    readonly List<(Vector3 From, Vector3 To, Color Color, double Until)> lasting = [];

    internal DebugPictures Pictures { get; private set; } = new();

    /// <summary>Hands everything over to the picture, which keeps it until the next one is taken.</summary>
    internal void MoveTo(Picture picture, double now)
    {
        lasting.RemoveAll(line => line.Until < now);
        foreach (var (from, to, color, _) in lasting)
            Add(from, to, color);
        (vertices, picture.Lines) = (picture.Lines, vertices);
        (faces, picture.Faces) = (picture.Faces, faces);
        (Pictures, picture.Notes) = (picture.Notes, Pictures);
        vertices.Clear();
        faces.Clear();
        Pictures.Clear();
    }

    internal Texture? IconOf(string file)
    {
        if (icons.TryGetValue(file, out var known))
            return known;
        return icons[file] = File.Exists(file) ? Texture.Decode(File.ReadAllBytes(file)) : null;
    }

    internal void AddFace(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color)
    {
        foreach (var corner in (ReadOnlySpan<Vector3>)[a, b, c, a, c, d])
            faces.Add(new LineVertex(corner, color.ToBytes()));
    }

    internal void AddLasting(Vector3 from, Vector3 to, Color color, double until) => lasting.Add((from, to, color, until));

    internal void Add(Vector3 from, Vector3 to, Color color)
    {
        vertices.Add(new LineVertex(from, color.ToBytes()));
        vertices.Add(new LineVertex(to, color.ToBytes()));
    }
}
