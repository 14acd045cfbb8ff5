namespace Streethaul.Shell;

public sealed class LocationDefinition
{
    public eLocation location;
    public string locationName = "";

    /// <summary>Degrees. The tile under this point is where every mission of the location starts.</summary>
    public double latitude, longitude;

    public override string ToString() => $"Location: {locationName}";
}

public sealed class LocationData
{
    public List<LocationDefinition> Items = [];

    /// <summary>Where a new company begins.</summary>
    public eLocation FirstLocation;

    public static Dictionary<eLocation, LocationDefinition> Lookup => DefinitionLookups.Current.Locations;

    public static LocationDefinition? Location_GetDefinition(eLocation location) => Lookup.GetValueOrDefault(location);

    public static bool Compare(LocationDefinition? a, LocationDefinition? b) => a == b || a?.location == b?.location;
}
