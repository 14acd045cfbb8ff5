using System.Diagnostics;
using RectangleF = System.Drawing.RectangleF;
using System.Globalization;
using System.Numerics;

namespace Streethaul.Util;

// Tools to inspect a running game: call stacks, timing and debug shapes.
public static partial class ZVUtils
{
    /// <summary>Sets the colour of debug shapes until it is disposed. Separate blocks can be nested.</summary>
    public sealed class GizmoColorBlock : IDisposable
    {
        public Color Original;

        public GizmoColorBlock Begin(Color color)
        {
            Original = shapeColor;
            shapeColor = color;
            return this;
        }

        public void Dispose() => shapeColor = Original;
    }

    /// <summary>
    /// Shared by all callers. If it is begun again before it is disposed, the colour from before the first beginning isn't restored.
    /// </summary>
    public static readonly GizmoColorBlock GizmoBlock = new();
    static Color shapeColor = Color.White;

    public static IDisposable Begin(Color c) => GizmoBlock.Begin(c);

    // ---- call stack and scene ----

    public static string GetCallStack() => string.Join(" -> ", new StackTrace(1).GetFrames().Select(static f => f.GetMethod()?.Name));

    public static string GetCallStackVerbose(bool verbose) =>
        string.Join(
            " -> \r\n",
            new StackTrace(1).GetFrames().Select(static f => $"{f.GetMethod()?.DeclaringType?.Name}.{f.GetMethod()?.Name}"));

    public static string GetCurrentSceneName() => Host.Current?.ActiveScene?.Name ?? "";

    // ---- timing ----

    /// <summary>Returns the time in whole milliseconds.</summary>
    public static float Measure(int nTimes, Action code)
    {
        var clock = Stopwatch.StartNew();
        for (var i = 0; i < nTimes; i++)
            code();
        return clock.ElapsedMilliseconds;
    }

    public static void Measure(string msg, int nTimes, Action<string> log, Action code) =>
        log(string.Create(CultureInfo.InvariantCulture, $"Time took to `{msg}` is `{Measure(nTimes, code)}` ms"));

    // ---- debug shapes ----

    public static void DrawSphere(Vector3 pos, float radius, Color c) => Draw(c, () => DebugDraw.SolidSphere(pos, radius, shapeColor));
    public static void DrawWireSphere(Vector3 pos, float radius, Color c) => Draw(c, () => DebugDraw.Sphere(pos, radius, shapeColor));
    public static void DrawCube(Vector3 pos, Vector3 size, Color c) => Draw(c, () => DebugDraw.SolidBox(new Bounds(pos, size), shapeColor));
    public static void DrawWireCube(Vector3 pos, Vector3 size, Color c) => Draw(c, () => DebugDraw.Box(new Bounds(pos, size), shapeColor));
    public static void DrawLine(Vector3 from, Vector3 to, Color c) => Draw(c, () => DebugDraw.Line(from, to, shapeColor));
    public static void DrawRay(Vector3 from, Vector3 direction, Color c) => DrawLine(from, from + direction, c);
    public static void DrawRay(Ray ray, Color c) => DrawRay(ray.Origin, ray.Direction, c);

    /// <summary>Draws the view volume of a camera at <paramref name="center"/> that looks north.</summary>
    public static void DrawFrustum(Vector3 center, float fov, float maxRange, float minRange, float aspect, Color c)
    {
        var rise = MathF.Tan(Rotations.Radians(fov) / 2);
        Vector3[] edges =
        [
            new(-rise * aspect, -rise, 1), new(-rise * aspect, rise, 1), new(rise * aspect, rise, 1), new(rise * aspect, -rise, 1)
        ];
        foreach (var (edge, next) in edges.Zip([.. edges[1..], edges[0]]))
        {
            DrawLine(center + edge * minRange, center + edge * maxRange, c);
            DrawLine(center + edge * minRange, center + next * minRange, c);
            DrawLine(center + edge * maxRange, center + next * maxRange, c);
        }
    }

    /// <param name="name">Name of a picture file.</param>
    public static void DrawIcon(Vector3 center, string name, Color c, bool allowScaling = true) =>
        Draw(c, () => DebugDraw.Icon(center, name, shapeColor, allowScaling));

    /// <param name="screenRect">Pixels from the lower left corner.</param>
    /// <param name="mat">A material whose colour tints the picture.</param>
    public static void DrawGUITexture(
        RectangleF screenRect,
        Texture texture,
        Color c,
        int leftBorder = 0,
        int rightBorder = 0,
        int topBorder = 0,
        int bottomBorder = 0,
        Material? mat = null)
    {
        var (min, max) = (new Vector2(screenRect.Left, screenRect.Top), new Vector2(screenRect.Right, screenRect.Bottom));
        var tint = mat?.Has("_Color") == true ? c * mat.GetColor("_Color") : c;
        Draw(tint, () => DebugDraw.Picture(texture, min, max, new(leftBorder, bottomBorder, rightBorder, topBorder), shapeColor));
    }

    static void Draw(Color color, Action shape)
    {
        using (Begin(color))
            shape();
    }
}

/// <summary>A base class with its own method for errors.</summary>
public class TS_Game_Base
{
    public static void Error(object? message, string prefix) => Log.Error($"{prefix} {message}");

    /// <summary>Does nothing, whether the condition holds or not.</summary>
    public static void assert(bool expression, string message) { }
}
