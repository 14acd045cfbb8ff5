namespace Streethaul.Content;

/// <summary>
/// Size of the area round the player in which a city is simulated, and the number of its cars. In a drive, both depend on the quality of
/// the graphics.
/// </summary>
/// <param name="Visible">
/// Distance in metres within which cars are drawn and have hulls. Once the drive has begun, they spawn beyond it if there are roads.
/// </param>
/// <param name="Farthest">Distance in metres beyond which no car or pedestrian exists.</param>
/// <param name="CarsAtOnce">Largest number of cars that spawn in one go.</param>
/// <param name="Cars">Number of cars that the city tries to keep.</param>
sealed record CityReach(float Visible, float Farthest, int Cars, int CarsAtOnce)
{
    static readonly CityReach[] levels = [new(160, 300, 100, 4), new(180, 320, 150, 4), new(210, 350, 220, 5), new(250, 400, 300, 6)];

    /// <summary>
    /// The most cars for each road node out of view; 0 for no limit. Without a limit, all cars of the city would crowd on the few roads of
    /// the outskirts.
    /// </summary>
    public float CarsForEachNode { get; init; } = 1.5f;

    /// <summary>
    /// The most people for each pedestrian node out of view. With this value, the city has about as many people as at its start. With 0
    /// there is no limit, and it always has exactly as many.
    /// </summary>
    public float PeopleForEachNode { get; init; } = 1.25f;

    /// <summary>
    /// All of a small town is simulated and drawn at once. Its numbers of cars and people are right for the whole town, however little of
    /// it is out of view.
    /// </summary>
    public static CityReach WholeTown(int cars) =>
        new(Visible: 350, Farthest: 500, cars, CarsAtOnce: 4) { CarsForEachNode = 0, PeopleForEachNode = 0 };

    public static CityReach Of(Host host) => levels[GraphicsSettings.Of(host).Quality];
}
