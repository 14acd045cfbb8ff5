/*
 * Manages the list of owned trucks and the index of the active one. A new truck is created, given
 * its starting parts and paint, shown through TruckLook and only then added to the list. Methods
 * for the active truck look it up on each call, and do nothing or return a default if the index
 * matches no truck. Parts are stored in a truck as indexes into the player's list of owned parts,
 * so that list's order matters to every truck.
 */
namespace Streethaul.Shell;

public enum eTruckMaterialProperty
{
    Metallic,
    Smoothness,
    Wear,
}

/// <summary>The player's trucks: adding them, choosing the active one, and changing its paint, dirt and parts.</summary>
public sealed class PlayerTruckOperations(Player player)
{
    readonly TruckLook look = new();

    PlayerTruckData Data => player.truckData;

    // ---- owning ----

    /// <summary>Adds a truck and returns its index. The active truck doesn't change.</summary>
    public int Truck_Add(int id)
    {
        Data.ownedTrucks.Add(Truck_Create(id));
        return Data.ownedTrucks.Count - 1;
    }

    /// <summary>
    /// Returns a truck that isn't in the owned list yet, though its starting parts already belong
    /// to the player. An id without a definition gives a truck without this setup.
    /// </summary>
    public Vaduv Truck_Create(int id)
    {
        var truck = new Vaduv(id);
        if (TruckData.Truck_GetDefinition(id) is { } definition)
            Truck_Initialize(truck, definition);
        return truck;
    }

    /// <summary>Gives a new truck its starting parts and its paint. The truck's variables stay 0.</summary>
    public void Truck_Initialize(Vaduv truck, TruckDefinition definition)
    {
        // Marks each slot as empty with -1, because 0 is a valid part index. This must precede the
        // fitting of parts, which it would otherwise erase.
        for (var slot = eTruckPart.Engine; slot < eTruckPart.Count; slot++)
            truck.equippedParts[slot] = -1;
        // Each starting part first joins the player's parts, and the index it gets there is what
        // the slot stores.
        foreach (var part in definition.startingPartsIDs)
            Truck_SwitchPart(truck, player.TruckParts.TruckPart_Add(part));
        truck.currentEquippedPaint = definition.defaultPaint;
        truck.wear = 0;
        // Comes last, so that the materials show the paint and wear just set.
        Truck_UpdateTruck(truck);
    }

    public Vaduv[] GetOwnedTrucks() => [.. Data.ownedTrucks];

    public Vaduv? Truck_GetOwnedByID(int id, out bool found, out int index)
    {
        // If the player owns several trucks with the same id, the first one is found.
        index = Data.ownedTrucks.FindIndex(t => t.id == id);
        found = index >= 0;
        return found ? Data.ownedTrucks[index] : null;
    }

    public Vaduv? Truck_GetOwnedByIndex(int index, out bool found)
    {
        // Gives null for a negative index as well as for one past the end.
        var truck = Data.ownedTrucks.ElementAtOrDefault(index);
        found = truck is not null;
        return truck;
    }

    // ---- the active truck ----

    public bool SwitchActiveTruckByID(int id)
    {
        Truck_GetOwnedByID(id, out var found, out var index);
        // An unknown id keeps the present truck active.
        if (found)
            Data.currentTruckIndex = index;
        return found;
    }

    public bool SwitchActiveTruckByIndex(int index)
    {
        Truck_GetOwnedByIndex(index, out var found);
        if (found)
            Data.currentTruckIndex = index;
        return found;
    }

    public Vaduv? Truck_GetActiveTruck() => Truck_GetTruck(Data.currentTruckIndex);
    public Vaduv? Truck_GetTruck(int index) => Truck_GetOwnedByIndex(index, out _);

    public float Truck_GetActiveTruckWear() => Truck_GetActiveTruck()?.wear ?? 0;
    public Color Truck_GetActiveTruckColor() => Truck_GetActiveTruck()?.color ?? default;
    public eTruckPaint Truck_GetActiveTruckPaint() => Truck_GetActiveTruck()?.currentEquippedPaint ?? default;

    public void Truck_SetActiveTruckPaint(eTruckPaint paint)
    {
        if (Truck_GetActiveTruck() is not { } truck)
            return;
        truck.currentEquippedPaint = paint;
        Truck_UpdateTruck(truck);
        // Paint requests a save, whereas the wear setter below only updates the look.
        Game.Instance.SaveAfterFrame();
    }

    public void Truck_SetActiveTruckWear(float wear)
    {
        if (Truck_GetActiveTruck() is not { } truck)
            return;
        truck.wear = wear;
        Truck_UpdateTruck(truck);
    }

    // ---- look ----

    public void Truck_UpdateCurrentTruck()
    {
        if (Truck_GetActiveTruck() is { } truck)
            Truck_UpdateTruck(truck);
    }

    /// <summary>Shows the truck's paint and dirt on the materials, which all trucks of the same kind share.</summary>
    public void Truck_UpdateTruck(Vaduv truck) => look.Apply(truck);

    /// <summary>
    /// Without an active truck the first two parts of each pattern can't match, so the result is 0.
    /// </summary>
    public float Truck_GetActiveTruckFloatProperty(eTruckMaterialProperty property) => (Truck_GetActiveTruck(), property) switch
    {
        ({ } truck, eTruckMaterialProperty.Metallic) => truck.metallic,
        ({ } truck, eTruckMaterialProperty.Smoothness) => truck.smoothness,
        ({ } truck, eTruckMaterialProperty.Wear) => truck.wear,
        _ => 0,
    };

    public void Truck_SetActiveTruckFloatProperty(eTruckMaterialProperty property, float value)
    {
        if (Truck_GetActiveTruck() is { } truck)
            look.Set(truck, property, value);
    }

    /// <summary>
    /// One material can serve several types; the first in the array that has the type wins.
    /// </summary>
    public static TruckMaterial? TruckMaterial_Find(TruckMaterial[] materials, eTruckMaterialType type)
    {
        foreach (var material in materials)
            if (material.types.Contains(type))
                return material;
        return null;
    }

    public Material? Truck_GetActiveTruckMaterial(eTruckMaterialType type) => Truck_GetTruckMaterial(Truck_GetActiveTruck(), type);

    public static Material? Truck_GetTruckMaterial(Vaduv? truck, eTruckMaterialType type) =>
        TruckMaterial_Find(truck?.Data?.truckMaterials ?? [], type)?.material;

    public Material[] Truck_GetActiveTruckMaterials(eTruckMaterialType type) => Truck_GetTruckMaterials(Truck_GetActiveTruck(), type);

    public static Material[] Truck_GetTruckMaterials(Vaduv? truck, eTruckMaterialType type) =>
        (truck?.Data?.truckMaterials ?? []).GetMaterialsOfType(type);

    // ---- parts and attributes ----

    /// <summary>Returns false if the player doesn't own the part, or if a truck already has it.</summary>
    public bool Truck_SwitchPart(Vaduv truck, int partIndex)
    {
        // A part can be in one truck at a time, so it isn't moved from another truck, and fitting
        // it again where it already is also returns false.
        if (player.TruckParts.TruckPart_IsEquipped(partIndex))
            return false;
        if (player.TruckParts.TruckPart_GetOwnedByIndex(partIndex, out _)?.Data is not { } part)
            return false;
        // The part's own type chooses the slot. A part replaced here stays in the owned list, so
        // the other indexes remain valid.
        truck.equippedParts[part.type] = partIndex;
        return true;
    }

    public TruckAttributeMod[] Truck_GetAttributes(int id) => Truck_GetAttributes(TruckData.Truck_GetDefinition(id));
    public TruckAttributeMod[] Truck_GetAttributes(TruckDefinition? truck) => truck?.truckAttributes ?? [];

    /// <summary>
    /// Returns -1 if the attribute is missing.
    /// </summary>
    public static int Attribute_Find(TruckAttributeMod[] attributes, eTruckAttribute attribute) =>
        Array.FindIndex(attributes, a => a.Key == attribute);

    public float Truck_GetAttributeValue(int id, eTruckAttribute attribute) =>
        Truck_GetAttributeValue(TruckData.Truck_GetDefinition(id), attribute);

    /// <summary>
    /// A missing truck and a missing attribute both read as 0, so the result can't tell them from a
    /// true 0.
    /// </summary>
    public float Truck_GetAttributeValue(TruckDefinition? truck, eTruckAttribute attribute) =>
        Array.Find(Truck_GetAttributes(truck), a => a.Key == attribute)?.Value ?? 0;

    /// <summary>
    /// Durability and fuel start at the maximum in the truck's definition: with a MaxFuel of 400,
    /// the default for Fuel is 400. Other variables start at 0.
    /// </summary>
    public float Truck_GetVariableDefault(eTruckVariable variable, Vaduv truck) => variable switch
    {
        eTruckVariable.Durability => Truck_GetAttributeValue(truck.Data, eTruckAttribute.MaxDurability),
        eTruckVariable.Fuel => Truck_GetAttributeValue(truck.Data, eTruckAttribute.MaxFuel),
        _ => 0,
    };
}
