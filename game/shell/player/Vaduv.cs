namespace Streethaul.Shell;

public enum eTruckVariable
{
    Durability,
    Fuel,
    Dirtiness,
    Speed,
    Cargo,
    Count,
}

/// <summary>A truck that the player owns.</summary>
public sealed class Vaduv
{
    public int id;

    /// <summary>How dirty the truck is, from 0 (clean) to 1.</summary>
    public float wear;
    public eTruckPaint currentEquippedPaint;
    public Color color;
    public float metallic, smoothness;
    public List<float> truckVariables = [];

    /// <summary>For each slot, the index of its part in the list of owned parts, or -1 for none.</summary>
    public Dictionary<eTruckPart, int> equippedParts = [];

    public TruckDefinition? CachedData;

    public Vaduv() { }

    public Vaduv(int id)
    {
        this.id = id;
        truckVariables = [0, 0, 0, 0, 0];
    }

    public TruckDefinition? Data => CachedData ??= TruckData.Truck_GetDefinition(id);
}
