namespace Streethaul.Content;

/// <summary>
/// A place on the map to look at the city from: on the nearest street, looking along it towards the heading in degrees, at an
/// hour of the day.
/// </summary>
public sealed record CityView(double Latitude, double Longitude, float Heading, float Hour = 11, bool Rains = false)
{
    /// <summary>None shows the street alone.</summary>
    public TruckPortrait? Portrait { get; init; }
    public Mesh Trailer { get; init; } = TrailerModels.TrailerBox;
    public eTruckPaint Paint { get; init; } = eTruckPaint.Red;

    /// <summary>By the name of the scene that shows it.</summary>
    public static readonly IReadOnlyDictionary<string, CityView> All = new Dictionary<string, CityView>
    {
        ["city"] = new(51.172455, 71.422119, 0),
        ["astana-centre"] = new(51.1605, 71.4340, 90),
        ["astana-avenue"] = new(51.1800, 71.4050, 90, 15),
        ["astana-new-town"] = new(51.1283, 71.4305, 90),
        ["astana-river"] = new(51.1575, 71.4150, 45, 17),
        ["astana-industry"] = new(51.1950, 71.4600, 0, Rains: true),
        ["astana-night"] = new(51.1800, 71.4050, 90, 23),
        ["montevideo-centre"] = new(-34.8880, -56.1600, 0, 14),
        ["montevideo-old-town"] = new(-34.9055, -56.2050, 90),
        ["montevideo-coast"] = new(-34.9130, -56.1640, 90, 7),
        ["montevideo-suburb"] = new(-34.8600, -56.1500, 0, 16),
        ["montevideo-rain"] = new(-34.8920, -56.1900, 45, Rains: true),
        ["montevideo-night"] = new(-34.8700, -56.1700, 180, 22),
    };
}
