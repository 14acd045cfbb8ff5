using System.Numerics;

namespace Streethaul.Engine;

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>
/// Looks at the world from its object's position along +z. Screen points are pixels from the lower left corner; viewport points go from 0
/// to 1. The z of both is the distance in front of the camera, in metres.
/// </summary>
public class Camera : SceneComponent
{
    /// <summary>The vertical angle of view in degrees.</summary>
    public float FieldOfView = 50;
    public bool IsOrthographic;

    /// <summary>Half the height of the visible area in metres, for an orthographic camera.</summary>
    public float OrthographicSize = 100;
    public float Near = 0.2f;
    public float Far = 1500;

    /// <summary>The visible layers: one bit for each layer number.</summary>
    public int LayerMask = Layers.Everything & ~(1 << Layers.Minimap);

    /// <summary>The texture into which the camera draws, or null for the window.</summary>
    public Texture? Target;

    /// <summary>The colour behind all objects, or null for the sky.</summary>
    public Color? Background;

    /// <summary>If false, the camera draws only in frames in which <see cref="DrawOnce"/> is called.</summary>
    public bool DrawsEveryFrame = true;

    /// <summary>Whether left and right are exchanged, as in a mirror.</summary>
    public bool IsMirrored;

    /// <summary>The effects on the finished picture, or null for none.</summary>
    public ScreenEffects? Effects;

    /// <summary>
    /// Overrides the position from which the picture is drawn, and the scale of its near and far distance. Null uses the object's position.
    /// </summary>
    public (Vector3 Place, float Scale)? DrawsFrom;

    internal bool IsAskedToDraw { get; set; }

    /// <summary>The active camera that draws to the window. If there are several, it is the one that was enabled last.</summary>
    public static Camera? Main => Host.Current is { } host ? VisibleWorld.Of(host).MainCamera : null;

    public void DrawOnce() => IsAskedToDraw = true;

    protected internal override void TurnedOn() => VisibleWorld.Of(Host).Cameras.Add(this);
    protected internal override void TurnedOff() => VisibleWorld.Of(Host).Cameras.Remove(this);

    /// <summary>The size of the target texture or of the window, in pixels.</summary>
    public Vector2 PictureSize => Target is { } t ? new Vector2(t.Width, t.Height) : VisibleWorld.Of(Host).WindowSize;

    public float Aspect => PictureSize is { X: > 0, Y: > 0 } size ? size.X / size.Y : 1;

    public Matrix4x4 ViewMatrix => Projection.View(Transform.Position, Transform.Rotation);

    public Matrix4x4 ProjectionMatrix => ProjectionAt(1);

    internal Matrix4x4 ProjectionAt(float scale) => IsOrthographic
        ? Projection.Orthographic(OrthographicSize * Aspect * scale, OrthographicSize * scale, Near * scale, Far * scale)
        : Projection.Perspective(FieldOfView, Aspect, Near * scale, Far * scale);

    /// <summary>
    /// False if the whole box lies outside one side of the view. A box near a corner may count as visible although it isn't.
    /// </summary>
    public bool Sees(Bounds box)
    {
        Span<Vector4> planes = stackalloc Vector4[6];
        Frustum.Planes(ViewMatrix * ProjectionMatrix, planes);
        foreach (var plane in planes)
            if (Vector4.Dot(plane, new Vector4(box.Center, 1)) < -Vector3.Dot(Vector3.Abs(plane.AsVector3()), box.Extents))
                return false;
        return true;
    }

    public Vector3 WorldToViewport(Vector3 world)
    {
        var ahead = Vector3.Transform(world, ViewMatrix);
        var clip = Vector4.Transform(ahead, ProjectionMatrix);
        var w = clip.W == 0 ? 1e-6f : clip.W;
        return new Vector3((clip.X / w + 1) / 2, (clip.Y / w + 1) / 2, ahead.Z);
    }

    public Vector3 WorldToScreen(Vector3 world) => ViewportToScreen(WorldToViewport(world));

    public Vector3 ViewportToScreen(Vector3 p) => p * new Vector3(PictureSize, 1);

    public Vector3 ScreenToViewport(Vector3 p) => p / new Vector3(Vector2.Max(PictureSize, Vector2.One), 1);

    public Vector3 ViewportToWorld(Vector3 p)
    {
        var reach = IsOrthographic ? OrthographicSize : p.Z * MathF.Tan(Rotations.Radians(FieldOfView) / 2);
        var ahead = new Vector3((p.X * 2 - 1) * reach * Aspect, (p.Y * 2 - 1) * reach, p.Z);
        return Transform.Position + Vector3.Transform(ahead, Transform.Rotation);
    }

    public Vector3 ScreenToWorld(Vector3 p) => ViewportToWorld(ScreenToViewport(p));

    /// <summary>A ray from the near plane away from the camera, through a point of the viewport.</summary>
    public Ray ViewportRay(Vector2 p)
    {
        var start = ViewportToWorld(new Vector3(p, Near));
        return new Ray(start, (ViewportToWorld(new Vector3(p, Near + 1)) - start).Normalized());
    }

    public Ray ScreenRay(Vector2 p) => ViewportRay(p / Vector2.Max(PictureSize, Vector2.One));
}
