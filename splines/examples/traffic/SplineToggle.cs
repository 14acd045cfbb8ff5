namespace Streethaul.Splines.Examples.Traffic;

/// <summary>Lets the player drag objects away from a rail with the mouse, and put them back on it.</summary>
public sealed class SplineToggle : SceneComponent
{
    const float farthest = 10000, heldAbove = 2.5f;

    /// <summary>The spline of the rail.</summary>
    public Spline spline = null!;

    /// <summary>An object nearer to the rail than this is put on it. In metres, without the difference in height.</summary>
    public float snapToRailDistance = 10;

    /// <summary>The layers over which objects can be dragged.</summary>
    public int groundMask = 1 << Layers.Ground;

    public SplineObject? activeSplineObject { get; private set; }

    protected override void EachFrame()
    {
        if (Camera.Main is not { } camera || !IsInside(HandleInput.GetMousePosition, camera.PictureSize))
            return;
        var ray = camera.ScreenRay(HandleInput.GetMousePosition);
        if (HandleInput.IsMouseLeftDown)
        {
            // Colliders without a body don't follow their objects by themselves.
            PhysicsWorld.Of(Host).Sync();
            if (Meets(ray, Layers.Everything, out var picked))
                activeSplineObject = SplineObjectUtility.GetRootSplineObject(picked.Collider.Transform);
        }
        if (HandleInput.IsMouseLeftUp)
            activeSplineObject = null;
        if (activeSplineObject is not null && Meets(ray, groundMask, out var ground))
            Drag(activeSplineObject, ground.Point);
    }

    static bool IsInside(Vector2 point, Vector2 size) => point.X >= 0 && point.Y >= 0 && point.X <= size.X && point.Y <= size.Y;

    bool Meets(Ray ray, int mask, out RayHit hit) => PhysicsWorld.Of(Host).Raycast(ray.Origin, ray.Direction, farthest, out hit, mask);

    void Drag(SplineObject dragged, Vector3 to)
    {
        var nearest = spline.GetNearestPointFixedTime(to, out var fixedTime, 8, 5, ignoreYAxel: true);
        if ((to - nearest).OnGround().Length() > snapToRailDistance)
        {
            dragged.Transform.SetParent(null);
            dragged.Transform.Position = to + new Vector3(0, heldAbove, 0);
            return;
        }
        dragged.localSplinePosition.Z = spline.Length * fixedTime;
        dragged.Transform.SetParent(spline.Transform);
    }
}
