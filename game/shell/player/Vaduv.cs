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

/// <summary>A truck the player owns.</summary>
public sealed class Vaduv
{
    public int id;

    /// <summary>0 clean, 1 fully dirty.</summary>
    public float wear;
    public eTruckPaint currentEquippedPaint;
    public Color color;
    public float metallic, smoothness;
    public List<float> truckVariables = [];

    /// <summary>Index into the owned parts by slot; -1 for none.</summary>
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
