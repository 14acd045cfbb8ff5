namespace Streethaul.Sim.Samples.Demos;

/// <summary>The rectangle that a view over the map may not leave.</summary>
public sealed class CameraMapBounds : SceneComponent
{
    /// <summary>Metres, east and north in the object's own axes.</summary>
    public Vector2 mapSize = new(50, 50);
    public bool showBounds;

    public bool IsAvailable(Vector3 position)
    {
        Vector3 local = Transform.ToLocal(position);
        return MathF.Abs(local.X) <= mapSize.X / 2 && MathF.Abs(local.Z) <= mapSize.Y / 2;
    }

    protected override void EachFrame()
    {
        if (showBounds)
            DebugDraw.Box(new Bounds(Transform.Position, new(mapSize.X, 2, mapSize.Y)), Color.White);
    }
}
