using System.Numerics;

namespace Streethaul.Engine;

/// <summary>The part of <see cref="Picture.Rows"/> that belongs to one batch.</summary>
public readonly record struct Run(Batch Batch, int First, int Count);

/// <summary>The visible objects from one point, either for a camera or for a shadow map.</summary>
public sealed class View
{
    public Matrix4x4 Matrix, Projection, ViewProjection;
    public Vector3 Eye;
    public Quaternion Rotation;

    /// <summary>The texture into which the view is drawn, or null for the window.</summary>
    public Texture? Target;
    public Color? Background;
    public ScreenEffects? Effects;
    public bool IsOrthographic, IsMirrored;
    public int LayerMask;

    /// <summary>The objects in the order of drawing: first the solid ones, then the transparent ones.</summary>
    public readonly List<Run> Runs = [];
    public int SolidRuns { get; internal set; }
    public int Triangles { get; internal set; }
}
