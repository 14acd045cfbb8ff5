using System.Numerics;

namespace Streethaul.Shell;

/// <summary>
/// Puts solid ground under the whole route. The ground of a prepared city has holes where water is, and the map
/// doesn't contain the surface of every bridge.
/// </summary>
public sealed class LayRouteBed : PreSimulationBehavior
{
    // ---- the size of the bed, in metres ----

    const float Width = 24; // enough for a truck that swerves
    const float Overlap = 6; // of neighbouring pieces
    const float Thickness = 2;
    const float Depth = 0.03f; // below the map's ground, which hides the bed

    public override void Run(Action onComplete)
    {
        var cache = Game.Instance.Player.playerCacheData;
        Lay(cache.route_spawnToPickup);
        Lay(cache.route_pickupToDestination);
        onComplete();
    }

    void Lay(Vector2d[] route)
    {
        var points = Game.Instance.simulationOperations.Simulation_TranslateCoordinatesToWorld(route);
        for (var i = 1; i < points.Length; i++)
            if (points[i] != points[i - 1])
                Lay(points[i - 1], points[i]);
    }

    void Lay(Vector3 from, Vector3 to)
    {
        var slab = Object.Scene.Create("Bed", Object);
        slab.Layer = Layers.Ground;
        slab.Transform.Place((from + to) / 2 - new Vector3(0, Depth + Thickness / 2, 0), Rotations.Look(to - from));
        slab.Add<BoxCollider>(c => c.Size = new Vector3(Width, Thickness, Vector3.Distance(from, to) + Overlap));
    }
}
