namespace Streethaul.Geometry;

/// <summary>How a ribbon looks. Begin with <see cref="Default"/>: an empty record has no width.</summary>
public record struct LineMeshSettings
{
    public float width;

    /// <summary>How many points round the outside of a corner.</summary>
    public int cornerVertices;
    public float maxMiterScale;
    public Color color;

    /// <summary>Both ends become transparent over the fade distance.</summary>
    public bool fadeEnds;
    public float fadeDistance;

    /// <summary>Corners that turn by this many degrees or more fade to the corner alpha.</summary>
    public float cornerFadeAngle;

    /// <summary>How far a corner's fade reaches beyond its mitre.</summary>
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
