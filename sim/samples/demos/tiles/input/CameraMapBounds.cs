namespace Streethaul.Sim.Samples.Demos;

/// <summary>The rectangle that the camera can't leave.</summary>
public sealed class CameraMapBounds : SceneComponent
{
    /// <summary>Size in metres along the object's x and z axes.</summary>
    public Vector2 mapSize = new(50, 50);
    public bool showBounds;

    public bool IsAvailable(Vector3 position)
    {
        var local = Transform.ToLocal(position);
        return MathF.Abs(local.X) <= mapSize.X / 2 && MathF.Abs(local.Z) <= mapSize.Y / 2;
    }

    protected override void EachFrame()
    {
        if (showBounds)
            DebugDraw.Box(new Bounds(Transform.Position, new(mapSize.X, 2, mapSize.Y)), Color.White);
    }
}
