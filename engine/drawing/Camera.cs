using System.Numerics;

namespace Streethaul.Engine;

public readonly record struct Ray(Vector3 Origin, Vector3 Direction)
{
    public Vector3 At(float distance) => Origin + Direction * distance;
}

/// <summary>
/// Sees the world from its object's placement along +z. Screen points are pixels from the lower left, viewport points
/// run from 0 to 1; their z is the distance ahead of the camera in metres.
/// </summary>
public class Camera : SceneComponent
{
    /// <summary>Vertical, in degrees.</summary>
    public float FieldOfView = 50;
    public bool IsOrthographic;

    /// <summary>Half the height of the picture in metres, when orthographic.</summary>
    public float OrthographicSize = 100;
    public float Near = 0.2f;
    public float Far = 1500;

    /// <summary>Bits by layer number.</summary>
    public int LayerMask = Layers.Everything & ~(1 << Layers.Minimap);

    /// <summary>Null draws to the window.</summary>
    public Texture? Target;

    /// <summary>Null shows the sky.</summary>
    public Color? Background;

    /// <summary>Off: draws only in frames that call <see cref="DrawOnce"/>.</summary>
    public bool DrawsEveryFrame = true;

    /// <summary>Mirrors: the picture comes out with left and right exchanged.</summary>
    public bool IsMirrored;

    /// <summary>What is done to the finished picture; null leaves it as it is.</summary>
    public ScreenEffects? Effects;

    /// <summary>Another place and size of the eye, for the picture alone; null takes the object's.</summary>
    public (Vector3 Place, float Scale)? DrawsFrom;

    internal bool IsAskedToDraw { get; set; }

    /// <summary>The newest active camera that draws to the window.</summary>
    public static Camera? Main => Host.Current is { } host ? VisibleWorld.Of(host).MainCamera : null;

    public void DrawOnce() => IsAskedToDraw = true;

    protected internal override void TurnedOn() => VisibleWorld.Of(Host).Cameras.Add(this);
    protected internal override void TurnedOff() => VisibleWorld.Of(Host).Cameras.Remove(this);

    /// <summary>The picture's size in pixels: the target's or the window's.</summary>
    public Vector2 PictureSize => Target is { } t ? new Vector2(t.Width, t.Height) : VisibleWorld.Of(Host).WindowSize;

    public float Aspect => PictureSize is { X: > 0, Y: > 0 } size ? size.X / size.Y : 1;

    public Matrix4x4 ViewMatrix => Projection.View(Transform.Position, Transform.Rotation);

    public Matrix4x4 ProjectionMatrix => ProjectionAt(1);

    internal Matrix4x4 ProjectionAt(float scale) => IsOrthographic
        ? Projection.Orthographic(OrthographicSize * Aspect * scale, OrthographicSize * scale, Near * scale, Far * scale)
        : Projection.Perspective(FieldOfView, Aspect, Near * scale, Far * scale);

    /// <summary>False only for a box that lies wholly beyond one side of the view.</summary>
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

    /// <summary>From the near plane away from the camera, through a point of the viewport.</summary>
    public Ray ViewportRay(Vector2 p)
    {
        var start = ViewportToWorld(new Vector3(p, Near));
        return new Ray(start, (ViewportToWorld(new Vector3(p, Near + 1)) - start).Normalized());
    }

    public Ray ScreenRay(Vector2 p) => ViewportRay(p / Vector2.Max(PictureSize, Vector2.One));
}
