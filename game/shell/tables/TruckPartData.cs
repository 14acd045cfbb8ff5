/*
 * Describes truck parts with their attribute values, and finds a part by id in the shared lookup
 * of DefinitionLookups.Current, which gives null for an unknown id.
 */
namespace Streethaul.Shell;

public enum eTruckPart
{
    Engine,
    Wheels,
    Bumper,
    Exhaust,
    /// <summary>
    /// Equals the number of parts, 4, only while it stays last and the values before it count up
    /// from 0.
    /// </summary>
    Count,
}

public enum eTruckPartAttribute
{
    MaxDurability,
    MaxDirtiness,
    Count,
}

public sealed class TruckPartAttributeMod
{
    public eTruckPartAttribute Key;
    public float Value;

    public override string ToString() => $"{Key}={Value}";
}

public sealed class TruckPartDefinition
{
    public string nameIdentifier = "";
    public int id;
    public TruckPartAttributeMod[] truckPartAttributes = [];
    public eTruckPart type;

    /// <summary>Ids of the trucks that can have the part.</summary>
    public List<int> compatibility = [];

    public override string ToString() => $"ID: {id} Name: {nameIdentifier}";
}

public sealed class TruckPartData
{
    public List<TruckPartDefinition> Items = [];

    public static Dictionary<int, TruckPartDefinition> LookupByID => DefinitionLookups.Current.TruckParts;

    public static TruckPartDefinition? TruckPart_GetDefinition(int id) => LookupByID.GetValueOrDefault(id);

    /// <summary>
    /// Only ids are compared; null matches null alone.
    /// </summary>
    public static bool Compare(TruckPartDefinition? a, TruckPartDefinition? b) => a == b || a?.id == b?.id;
}
