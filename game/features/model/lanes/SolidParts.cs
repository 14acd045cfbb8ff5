using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// Tells how much room the solid part of an object takes: a line, and a radius around it. The middle of the line is the object's position,
/// and <c>HalfLine</c> leads from there to one end.
/// </summary>
static class SolidParts
{
    public static (Vector3 HalfLine, float Radius) Of(SpawnClass spawnClass) => spawnClass switch
    {
        // Trees and benches stand beside the lamp and belong to the same object.
        SpawnClass.Sidelamp => (Vector3.UnitX * 9, 1.4f),
        SpawnClass.BusStop => (Vector3.UnitX * RoadConstants.busStop_Extends_X, RoadConstants.busStop_Extends_Z),
        SpawnClass.BridgeRailing or SpawnClass.BridgePier or SpawnClass.QuayRailing =>
            (Vector3.UnitX * TileBridgeRailings.PieceLength / 2, 0.3f),
        SpawnClass.GardenFence => (Vector3.UnitZ * 2, 0.1f),
        SpawnClass.BirchTreeBunch or SpawnClass.PineTreeBunch => (Vector3.Zero, 2.2f),
        _ => (Vector3.Zero, 0.3f),
    };
}
