namespace Streethaul.Shell;

/// <summary>The parts that the player owns. They are never removed.</summary>
public sealed class PlayerTruckPartOperations(Player player)
{
    List<TruckPart> Owned => player.truckPartData.ownedTruckParts;

    /// <summary>Adds a part and returns its index.</summary>
    public int TruckPart_Add(int id)
    {
        Owned.Add(TruckPart_CreateNew(id));
        return Owned.Count - 1;
    }

    public bool TruckPart_Add(TruckPart part)
    {
        Owned.Add(part);
        return true;
    }

    public TruckPart TruckPart_CreateNew(int id)
    {
        var part = new TruckPart(id);
        TruckPart_Initialize(part);
        return part;
    }

    public void TruckPart_Initialize(TruckPart part) =>
        part.truckPartVariables[(int)eTruckPartVariable.Durability] = TruckPart_GetVariableDefault(eTruckPartVariable.Durability, part);

    public float TruckPart_GetVariableDefault(eTruckPartVariable variable, TruckPart part) =>
        variable == eTruckPartVariable.Durability ? TruckPart_GetAttributeValue(part.Data, eTruckPartAttribute.MaxDurability) : 0;

    public void TruckPart_VariableInc(TruckPart part, eTruckPartVariable variable, float delta) =>
        part.truckPartVariables[(int)variable] =
            Math.Min(part.truckPartVariables[(int)variable] + delta, TruckPart_GetVariableDefault(variable, part));

    public void TruckPart_VariableDec(TruckPart part, eTruckPartVariable variable, float delta) =>
        part.truckPartVariables[(int)variable] = Math.Max(part.truckPartVariables[(int)variable] - delta, 0);

    public bool TruckPart_IsEquipped(int partIndex) => player.truckData.ownedTrucks.Exists(t => t.equippedParts.ContainsValue(partIndex));

    public bool TruckPart_IsOwned(int id) => Owned.Exists(p => p.id == id);

    public TruckPart[] TruckPart_GetOwnedById(int id, out bool found)
    {
        TruckPart[] parts = [.. Owned.Where(p => p.id == id)];
        found = parts.Length > 0;
        return parts;
    }

    public TruckPart? TruckPart_GetOwnedByIndex(int index, out bool found)
    {
        var part = Owned.ElementAtOrDefault(index);
        found = part is not null;
        return part;
    }

    public TruckPartAttributeMod[] TruckPart_GetAttributes(int id) => TruckPart_GetAttributes(TruckPartData.TruckPart_GetDefinition(id));
    public TruckPartAttributeMod[] TruckPart_GetAttributes(TruckPartDefinition? part) => part?.truckPartAttributes ?? [];

    public static int TruckPartAttribute_Find(TruckPartAttributeMod[] attributes, eTruckPartAttribute attribute) =>
        Array.FindIndex(attributes, a => a.Key == attribute);

    public float TruckPart_GetAttributeValue(int id, eTruckPartAttribute attribute) =>
        TruckPart_GetAttributeValue(TruckPartData.TruckPart_GetDefinition(id), attribute);

    public float TruckPart_GetAttributeValue(TruckPartDefinition? part, eTruckPartAttribute attribute) =>
        Array.Find(TruckPart_GetAttributes(part), a => a.Key == attribute)?.Value ?? 0;
}
