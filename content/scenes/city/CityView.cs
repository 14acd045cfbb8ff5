namespace Streethaul.Content;

/// <summary>A place on the map to look at the city from: on the nearest street, looking along it towards the heading in degrees.</summary>
public sealed record CityView(double Latitude, double Longitude, float Heading = 0)
{
    /// <summary>By the name of the scene that shows it.</summary>
    public static readonly IReadOnlyDictionary<string, CityView> All = new Dictionary<string, CityView>
    {
        ["city"] = new(51.172455, 71.422119),
        ["city-montevideo"] = new(-34.876918, -56.173096),
    };
}
