namespace Streethaul.Shell;

public enum eTruckPartVariable
{
    Durability,
    Dirtiness,
    Count,
}

/// <summary>A truck part that the player owns.</summary>
public sealed class TruckPart
{
    public int id;
    public List<float> truckPartVariables = [];
    public TruckPartDefinition? CachedData;

    public TruckPart() { }

    public TruckPart(int id)
    {
        this.id = id;
        truckPartVariables = [0, 0];
    }

    public TruckPartDefinition? Data => CachedData ??= TruckPartData.TruckPart_GetDefinition(id);
}
