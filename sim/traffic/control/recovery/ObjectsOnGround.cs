using Streethaul.Engine;

namespace Streethaul.Sim.Traffic;

/// <summary>Tells whether something solid stands where a vehicle wants to be, such as a lamp or a house, but no traffic.</summary>
static class ObjectsOnGround
{
    /// <summary>Metres above the street, which is solid as well.</summary>
    const float Clearance = 0.3f;

    static readonly int layers = Layers.Mask(Layers.Default, Layers.Vaduv, Layers.Props, Layers.Trailer);

    internal static bool IsAnythingOn(PhysicsWorld physics, Vector3 position, Quaternion rotation, Vector3 extents) => physics.CastBox(
        position + Vector3.UnitY * (extents.Y + Clearance),
        extents * 2,
        rotation,
        Vector3.UnitY,
        Clearance,
        out _,
        layers);
}
