namespace Streethaul.Content;

using static TrailerModels;
using static TruckPortrait;

/// <summary>
/// A view of a street of the map's city near the coordinates, at an hour of the day. The truck faces along the street, roughly in the
/// direction of the heading in degrees. Without a truck, the camera looks that way.
/// </summary>
public sealed record CityView(double Latitude, double Longitude, float Heading, float Hour = 11, bool Rains = false)
{
    /// <summary>The truck to show on the street. If it is null, only the street is shown.</summary>
    public TruckPortrait? Portrait { get; init; }
    /// <summary>
    /// Whether the camera stands where the portrait's truck would stand, and looks down the street. The truck isn't shown then.
    /// </summary>
    public bool LooksAhead { get; init; }
    public Mesh Trailer { get; init; } = TrailerBox;
    public eTruckPaint Paint { get; init; } = eTruckPaint.Red;

    /// <summary>All views, by the name of the scene that shows them.</summary>
    public static readonly IReadOnlyDictionary<string, CityView> All = new Dictionary<string, CityView>
    {
        ["city"] = new(51.172455, 71.422119, 0),
        ["astana-centre"] = new(51.1605, 71.4340, 90) { Portrait = Behind },
        ["astana-avenue"] = new(51.1800, 71.4050, 90, 12) { Portrait = Front },
        ["astana-new-town"] = new(51.1315, 71.4290, 100, 18.6f) { Portrait = Front, Trailer = TrailerBoxRefrigerated },
        ["astana-river"] = new(51.15794, 71.41194, 180, 17.1f) { Portrait = Side, Trailer = OilTanker, Paint = eTruckPaint.Teal },
        ["astana-industry"] = new(51.1900, 71.4450, 60, 15) { Portrait = Front, Trailer = Dumper },
        ["astana-night"] = new(51.1690, 71.4250, 80, 21) { Portrait = Front, Trailer = OilTanker },
        ["montevideo-centre"] = new(-34.8880, -56.1600, 0, 14) { Portrait = Front },
        ["montevideo-old-town"] = new(-34.9075, -56.2090, 70, 12)
        {
            Portrait = Behind,
            Trailer = TrailerBoxRefrigerated,
            Paint = eTruckPaint.Green
        },
        ["montevideo-coast"] = new(-34.9125, -56.1950, 90, 10) { Portrait = Raised },
        ["montevideo-suburb"] = new(-34.8600, -56.1500, 0, 16) { Portrait = Front, Trailer = Dumper, Paint = eTruckPaint.Green },
        ["montevideo-rain"] = new(-34.8920, -56.1900, 45, 18.2f, Rains: true) { Portrait = Behind, Trailer = OilTanker },
        ["montevideo-night"] = new(-34.8700, -56.1750, 0, 22, Rains: true) { Portrait = Front, Trailer = TrailerBoxRefrigerated },
    };
}
