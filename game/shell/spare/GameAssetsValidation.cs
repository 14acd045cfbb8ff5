/*
 * Checks that each starting part ID of the given trucks belongs to a listed part; without trucks,
 * the result is valid.
 */
namespace Streethaul.Shell;

public static class GameAssetsValidation
{
    public static bool ValidateTrucks(IReadOnlyList<TruckDefinition> trucks, IReadOnlyList<TruckPartDefinition> parts, out string error)
    {
        var isValid = trucks.SelectMany(t => t.startingPartsIDs).All(id => parts.Any(p => p.id == id));
        error = isValid ? "" : "A truck specifies a starting part ID that does not exist. Can't save Trucks!";
        return isValid;
    }
}
