namespace Streethaul.Shell;

public enum eTruckAttribute
{
    MaxDurability,
    MaxFuel,
    MaxDirtiness,
    MaxSpeed,

    /// <summary>
    /// The heaviest load in kilograms, for whoever adds trucks that differ in it. All trailers of today's jobs are lighter, so no job asks.
    /// </summary>
    MaxCargo,
    Count,
}

public enum eTruckMaterialType
{
    MainColor,
    Wear,
}

public sealed class TruckAttributeMod
{
    public eTruckAttribute Key;
    public float Value;

    public override string ToString() => $"{Key}={Value}";
}

/// <summary>A material of the truck's model, and the properties that the game changes on it.</summary>
public sealed class TruckMaterial
{
    public eTruckMaterialType[] types = [];
    public Material? material;

    public override string ToString() => $" Name: {material?.Name} Types: {string.Concat(types.Select(t => $"{t} "))}";
}

public static class TruckMaterialExtensions
{
    public static Material[] GetMaterialsOfType(this TruckMaterial[] materials, eTruckMaterialType type) =>
        [.. materials.Where(m => m.types.Contains(type)).Select(m => m.material).OfType<Material>()];

    public static int GetMaterialTypeCount(this TruckMaterial[] materials, eTruckMaterialType type) =>
        materials.Count(m => m.types.Contains(type));
}

public sealed class TruckDefinition
{
    public string nameIdentifier = "";
    public int id;
    public eTruckPaint defaultPaint;
    public TruckAttributeMod[] truckAttributes = [];
    public int[] startingPartsIDs = [];
    public TruckMaterial[] truckMaterials = [];

    public override string ToString() => $"ID: {id} Name: {nameIdentifier}";
}

public sealed class TruckData
{
    public List<TruckDefinition> Items = [];

    public static Dictionary<int, TruckDefinition> LookupByID => DefinitionLookups.Current.Trucks;

    public static TruckDefinition? Truck_GetDefinition(int id) => LookupByID.GetValueOrDefault(id);

    public static bool Compare(TruckDefinition? a, TruckDefinition? b) => a == b || a?.id == b?.id;
}
