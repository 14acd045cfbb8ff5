namespace Streethaul.Geometry;

/// <summary>How a ribbon looks. Start from <see cref="Default"/>, because a new record has the width 0.</summary>
public record struct LineMeshSettings
{
    public float width;

    /// <summary>The number of additional points on the outer side of a corner, which make it round.</summary>
    public int cornerVertices;
    public float maxMiterScale;
    public Color color;

    /// <summary>If true, both ends become transparent. This begins at <c>fadeDistance</c> from the end.</summary>
    public bool fadeEnds;
    public float fadeDistance;

    /// <summary>Corners that turn by at least this many degrees fade to <c>cornerAlpha</c>.</summary>
    public float cornerFadeAngle;

    /// <summary>How much longer a corner's fade is than its mitre, in metres.</summary>
    public float cornerStepBackPadding;
    public float cornerAlpha;
    public float uvPerUnit;

    public static LineMeshSettings Default => new()
    {
        width = 14,
        cornerVertices = 6,
        maxMiterScale = 4,
        color = Color.White,
        fadeEnds = true,
        fadeDistance = 10,
        cornerFadeAngle = 15,
        cornerStepBackPadding = 1,
        cornerAlpha = 0,
        uvPerUnit = 1,
    };
}
