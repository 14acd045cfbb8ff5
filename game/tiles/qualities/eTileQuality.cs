namespace Streethaul.Tiles;

/// <summary>What a processed tile can be found to offer.</summary>
public enum eTileQuality
{
    CanHaveWarehouse,
    CanHaveSpawnPoint,
    CanHavePickupPoint,
    CanHaveDestinationPoint,
    HasGroundAtSpawnPoint,
}
