/*
 * Passes positions on to HashMapHelper with a default cell size, and combines a position's hash
 * with a component's instance id.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Calculates ids of authored nodes from their components and positions.</summary>
public static class UniqueIdUtils
{
    public const float HashSize = 0.25f; // metres

    public static HashCell GetHashPosition(Vector3 position, float hashSize = HashSize) =>
        HashMapHelper.GetHashPosition(position, hashSize);

    public static int GetHashMapPosition(Vector3 position, float hashSize = HashSize) =>
        HashMapHelper.GetHashMapPosition(position, hashSize);

    public static Vector3 GetCellPosition(Vector3 position, float hashSize = HashSize) => HashMapHelper.GetCellPosition(position, hashSize);

    /// <summary>
    /// The shift keeps only the lower 16 bits of the hash and moves them to the upper half; a sum
    /// that overflows wraps around.
    /// </summary>
    public static int GetUniqueID(Component component, Vector3 pos, float hashSize = HashSize) =>
        unchecked(component.InstanceId + (GetHashMapPosition(pos, hashSize) << 16));
}
