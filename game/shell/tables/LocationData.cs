namespace Streethaul.Shell;

public sealed class LocationDefinition
{
    public eLocation location;
    public string locationName = "";

    /// <summary>In degrees. Every job of the location starts on the tile at this point.</summary>
    public double latitude, longitude;

    public override string ToString() => $"Location: {locationName}";
}

public sealed class LocationData
{
    public List<LocationDefinition> Items = [];

    /// <summary>The city in which a new company starts.</summary>
    public eLocation FirstLocation;

    public static Dictionary<eLocation, LocationDefinition> Lookup => DefinitionLookups.Current.Locations;

    public static LocationDefinition? Location_GetDefinition(eLocation location) => Lookup.GetValueOrDefault(location);

    public static bool Compare(LocationDefinition? a, LocationDefinition? b) => a == b || a?.location == b?.location;
}
