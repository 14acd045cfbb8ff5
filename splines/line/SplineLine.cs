using System.Numerics;

namespace Streethaul.Splines;

/// <summary>
/// Draws a coloured line along a spline while the game runs. It has more points near the camera, and is wider far away so that it stays
/// visible.
/// </summary>
public sealed class SplineLine(Spline spline)
{
    const float narrowest = 0.001f, leastShown = 2;
    const int aboveAll = 10000;

    readonly List<Vector3> points = [];
    Vector3 seenFrom = new(99999);
    bool renderInGame, occluded = true;
    float width = 1, lineResolution = 125;
    Material? material;
    LineRenderer? lineStroke;

    public Color color = Color.Black;

    /// <summary>If it is null, the main camera is used.</summary>
    public Camera? lineRenderCamera;

    /// <summary>The points in world space.</summary>
    public IReadOnlyList<Vector3> LinePoints => points;

    public bool RenderInGame { get => renderInGame; set => Set(ref renderInGame, value); }

    /// <summary>If true, the line is hidden by objects in front of it.</summary>
    public bool Occluded
    {
        get => occluded;
        set
        {
            if (value != occluded)
                material = material?.Copy(HeightOf(value));
            Set(ref occluded, value);
        }
    }

    public float Width
    {
        get => width;
        set
        {
            if (!GeneralUtility.IsEqual(value, width, GeneralUtility.Tolerance))
                Set(ref width, value > 0 ? value : narrowest);
        }
    }

    public float LineResolution
    {
        get => lineResolution;
        set
        {
            if (!GeneralUtility.IsEqual(value, lineResolution, GeneralUtility.Tolerance))
                Set(ref lineResolution, value);
        }
    }

    void Set<T>(ref T stored, T value)
    {
        if (EqualityComparer<T>.Default.Equals(stored, value))
            return;
        stored = value;
        RebuildSplineLine(forceUpdate: true);
    }

    static int HeightOf(bool isOccluded) => isOccluded ? 0 : aboveAll;

    public Material RenderMaterial
    {
        get => material ??= new Material(Shaders.Unlit)
        {
            Name = "SplineLine", IsTransparent = true, IsDoubleSided = true,
            DepthBias = HeightOf(occluded)
        };
        set => material = value;
    }

    /// <param name="forceUpdate">If false, the line is rebuilt only if the camera has moved.</param>
    internal void RebuildSplineLine(bool forceUpdate)
    {
        if (!renderInGame || spline.ComponentMode != ComponentMode.ACTIVE)
        {
            if (lineStroke is { IsVisible: true })
                lineStroke.IsVisible = false;
            return;
        }
        if ((lineRenderCamera ?? Camera.Main) is not { } camera || spline.SegmentCount < 2)
            return;
        var eye = camera.Transform.Position;
        if (!forceUpdate && GeneralUtility.IsEqual(eye, seenFrom, GeneralUtility.Tolerance))
            return;
        seenFrom = eye;
        LinePointsJob.Run(spline, camera, lineResolution, points);
        Show(camera);
    }

    void Show(Camera camera)
    {
        lineStroke ??= spline.Object.Add<LineRenderer>();
        lineStroke.Points = [.. points.Select(spline.Transform.ToLocal)];
        lineStroke.Width = Math.Max(width, leastShown);
        lineStroke.WidthCurve = camera.IsOrthographic ? Even(camera.OrthographicSize / 400) : WiderWithDistance();
        lineStroke.Color = color;
        lineStroke.Material = RenderMaterial;
        lineStroke.CastsShadow = false;
        lineStroke.IsVisible = true;
        lineStroke.Rebuild();
    }

    static Curve Even(float width) => Curve.Line(0, width, 1, width);

    /// <summary>Returns a curve with one width for each anchor.</summary>
    Curve WiderWithDistance()
    {
        var widths = new float[spline.segments.Count];
        for (var i = 0; i < widths.Length; i++)
            widths[i] = Vector3.Distance(seenFrom, spline.segments[i].GetPosition(ControlHandle.ANCHOR, Space.World)) / 100 * 0.125f;
        return Curve.Through(widths);
    }
}
