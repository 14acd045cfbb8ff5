using System.Numerics;
using Jitter2.Collision;

namespace Streethaul.Engine;

/// <summary>
/// The colliders within a box, for several short rays that begin there, such as those of a car's wheels. Use it at once: the next
/// search on the same thread overwrites it.
/// </summary>
public readonly ref struct NearbySolids
{
    readonly List<IDynamicTreeProxy> found;

    internal NearbySolids(List<IDynamicTreeProxy> found) => this.found = found;

    /// <summary>Finds the nearest hit within the distance.</summary>
    public bool Raycast(Vector3 from, Vector3 direction, float distance, out RayHit hit)
    {
        hit = default;
        var along = direction.Normalized() * distance;
        var (start, ray) = (from.ToJitter(), along.ToJitter());
        var nearest = 1f;
        foreach (var proxy in found)
        {
            if (((IRayCastable)proxy).RayCast(start, ray, out var normal, out var part) && part < nearest)
            {
                nearest = part;
                hit = new RayHit(CollisionQueries.ColliderOf(proxy), from + along * part, normal.ToVector(), distance * part);
            }
        }
        return nearest < 1;
    }

    public void Dispose() => found.Clear();
}
