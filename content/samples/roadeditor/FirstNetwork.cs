using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>What lies there when somebody opens the editor for the first time: a crossroad, a bent road, and six parking places.</summary>
static class FirstNetwork
{
    const int Places = 6;

    /// <summary>Metres east and north of the middle. So all of it lies between the panels, where one can click it.</summary>
    static readonly Vector3 crossroad = new(-25, 0, 20), parking = new(12, 0, -25);

    /// <summary>Of the hump beside the roads.</summary>
    static readonly Vector3 hump = new(15, 0, 45);

    public static void Lay(RoadEditor editor)
    {
        var crossing = Add(RoadSegmentType.DefaultCrossRoad, crossroad);
        var park = Add(RoadSegmentType.CustomSegment, parking, yaw: 90, new() { ["crossroadWidth"] = TownParking.RoadLength(Places) / 2 });
        TownParking.AddPlaces(park, Places);
        var road = Add(RoadSegmentType.CustomStraightRoad, (crossroad + parking) / 2, yaw: 90);
        BentRoad.Join(
            road,
            crossing.createdTrafficNodes.MinBy(static node => node.Transform.Position.Z)!,
            park.createdTrafficNodes.MinBy(static node => node.Transform.Position.X)!);

        RoadSegmentCreator Add(RoadSegmentType type, Vector3 place, float yaw = 0, JsonObject? settings = null) => editor.Pieces.Read(new()
        {
            Type = type,
            Position = RoadEditorScene.Middle + place,
            Rotation = Rotations.Yaw(yaw),
            Settings = settings,
        }, editor.Network);
    }

    /// <summary>A low hump with asphalt of its own, because that of streets is flat.</summary>
    public static void AddHump(SceneObject root) => CarsRamp.AddWithoutLanes(root, RoadEditorScene.Middle + hump);

    /// <summary>On which no house may stand.</summary>
    public static void KeepFree(Town town) => town.Square(new(hump.X - 10, hump.Z - 26), new(hump.X + 10, hump.Z + 26));
}
