/*
 * Reads and changes the amounts in the player's resource list, with the enum's number as the
 * index. Increases and decreases go through Resource_Set and ignore amounts of zero or less.
 */
namespace Streethaul.Shell;

/// <summary>The player's money and gems.</summary>
public sealed class PlayerResourceOperations(Player player)
{
    public int Resource_Get(eResource resource) => player.resourceData[(int)resource];

    public bool Resource_Has(eResource resource, int amount) => Resource_Get(resource) >= amount;

    public void Resource_Set(eResource resource, int value, bool updateHud = true) => player.resourceData[(int)resource] = value;

    /// <summary>Adds an amount. What exceeds the highest possible number is lost.</summary>
    public void Resource_Increase(eResource resource, int amount, bool updateHud = true)
    {
        var current = Resource_Get(resource);
        // Adds as long, because an int sum would wrap to a negative balance: 2147483600 + 100
        // becomes 2147483647.
        if (amount > 0)
            Resource_Set(resource, (int)Math.Min((long)current + amount, int.MaxValue), updateHud);
    }

    public void Resource_Decrease(Player from, eResource resource, int amount, bool updateHud = true)
    {
        if (amount > 0)
            Resource_Set(resource, from.Resources.Resource_Get(resource) - amount, updateHud);
    }
}
