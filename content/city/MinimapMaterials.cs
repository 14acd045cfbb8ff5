namespace Streethaul.Content;

/// <summary>
/// Colours and materials of the minimap. Buildings and areas such as water share one material; property blocks give the areas their
/// colours.
/// </summary>
public static class MinimapMaterials
{
    public static readonly Color
        Ground = Color.Hex("404e46"),
        BuildingColor = Color.Hex("55645b"),
        WaterColor = Color.Hex("4a7d9c"),
        RoadColor = Color.Hex("838d93"),
        LandcoverColor = Color.Hex("4b6149"),
        LanduseColor = Color.Hex("4a574f"),
        RouteColor = Color.Hex("1f7bff"),
        CompletedColor = Color.Hex("6b7078"),
        PickupColor = Color.Hex("ffc646"),
        DestinationColor = Color.Hex("75db32");

    public static readonly Material
        Area = CityMaterials.Tinted("MinimapArea", BuildingColor),
        Road = CityMaterials.Tinted("MinimapRoad", RoadColor, depthBias: 2),
        Pickup = CityMaterials.Tinted("MinimapPickup", PickupColor, depthBias: 3),
        Destination = CityMaterials.Tinted("MinimapDestination", DestinationColor, depthBias: 3);

    public static readonly Material Route = new(Shaders.Route) { Name = "MinimapRoute", DepthBias = 2, IsTransparent = true };
}
