using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>The network that a new user of the editor finds: a crossroad, a bent road, and six parking places.</summary>
static class FirstNetwork
{
    const int Places = 6;

    // Positions in metres from the middle. All pieces are visible between the panels, where they can be clicked, and the bent road between
    // these two is long enough for a bus stop on each side.
    static readonly Vector3 crossroad = new(-34, 0, 34);
    static readonly Vector3 parking = new(12, 0, -25);

    public static void Lay(RoadEditor editor)
    {
        var junction = Add(RoadSegmentType.DefaultCrossRoad, crossroad);
        var park = Add(RoadSegmentType.CustomSegment, parking, yaw: 90, new() { ["crossroadWidth"] = TownParking.RoadLength(Places) / 2 });
        TownParking.AddPlaces(park, Places);
        var road = Add(RoadSegmentType.CustomStraightRoad, (crossroad + parking) / 2, yaw: 90);
        BentRoad.Join(
            road,
            junction.createdTrafficNodes.MinBy(static node => node.Transform.Position.Z)!,
            park.createdTrafficNodes.MinBy(static node => node.Transform.Position.X)!);

        RoadSegmentCreator Add(RoadSegmentType type, Vector3 place, float yaw = 0, JsonObject? settings = null) => editor.Pieces.Read(new()
        {
            Type = type,
            Position = RoadEditorScene.Middle + place,
            Rotation = Rotations.Yaw(yaw),
            Settings = settings,
        }, editor.Network);
    }
}
