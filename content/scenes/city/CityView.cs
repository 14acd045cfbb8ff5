namespace Streethaul.Content;

/// <summary>
/// A place on the map to look at the city from: on the nearest street, looking along it towards the heading in degrees, at an
/// hour of the day.
/// </summary>
public sealed record CityView(double Latitude, double Longitude, float Heading, int Hour = 11, bool Rains = false)
{
    /// <summary>By the name of the scene that shows it.</summary>
    public static readonly IReadOnlyDictionary<string, CityView> All = new Dictionary<string, CityView>
    {
        ["city"] = new(51.172455, 71.422119, 0),
        ["astana-centre"] = new(51.1655, 71.4272, 90),
        ["astana-new-town"] = new(51.1283, 71.4305, 90, 15),
        ["astana-suburb"] = new(51.1449, 71.4661, 0),
        ["astana-river"] = new(51.1575, 71.4150, 45, 17),
        ["astana-industry"] = new(51.1950, 71.4600, 0, Rains: true),
        ["astana-night"] = new(51.1655, 71.4272, 180, 23),
        ["montevideo"] = new(-34.876918, -56.173096, 0),
        ["montevideo-centre"] = new(-34.9059, -56.1870, 90, 14),
        ["montevideo-coast"] = new(-34.9130, -56.1640, 90, 7),
        ["montevideo-suburb"] = new(-34.8600, -56.1500, 0, 16),
        ["montevideo-port"] = new(-34.8850, -56.2050, 0, Rains: true),
        ["montevideo-night"] = new(-34.9059, -56.1870, 270, 22),
    };
}
