using System.Numerics;

namespace Streethaul.Engine;

/// <summary>A stretch of <see cref="Picture.Rows"/> that one batch draws.</summary>
public readonly record struct Run(Batch Batch, int First, int Count);

/// <summary>The world from one point: for a camera, or for the sun's shadow map.</summary>
public sealed class View
{
    public Matrix4x4 Matrix, Projection, ViewProjection;
    public Vector3 Eye;
    public Quaternion Rotation;

    /// <summary>Null is the window.</summary>
    public Texture? Target;
    public Color? Background;
    public ScreenEffects? Effects;
    public bool IsOrthographic, IsMirrored;
    public int LayerMask;

    /// <summary>Runs in the order of drawing: first the solid ones, then those that let the view through.</summary>
    public readonly List<Run> Runs = [];
    public int SolidRuns { get; internal set; }
    public int Triangles { get; internal set; }
}
