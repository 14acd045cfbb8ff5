namespace Streethaul.Tiles;

/// <summary>What a tile can be suitable for.</summary>
public enum eTileQuality
{
    CanHaveWarehouse,
    CanHaveSpawnPoint,
    CanHavePickupPoint,
    CanHaveDestinationPoint,
    HasGroundAtSpawnPoint,
}
