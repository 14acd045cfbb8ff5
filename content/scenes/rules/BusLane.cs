using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Reserves the lane at the kerb for buses, and paints it red.</summary>
static class BusLane
{
    /// <param name="start">The node at which the lane begins. The lane leads to the next piece of road.</param>
    public static void Add(Town town, TrafficNode start)
    {
        var lane = start.ExternalLanes[^1].paths[0];
        lane.TrafficGroupMask = new()
        {
            TrafficMaskGroup = TrafficGroupMask.MaskType.Allowed,
            TrafficGroupAllowed = TrafficGroupType.PublicTransport
        };

        var m = new MeshBuilder();
        var from = lane.StartPosition;
        var to = lane.EndPosition;
        var side = (to - from).RightOnGround().Normalized() * (start.LaneWidth / 2 - 0.25f);
        var up = new Vector3(0, StreetPieces.CrossingHeight, 0);
        m.Quad(from - side + up, to - side + up, to + side + up, from + side + up, Color.Hex("8f4038"));
        town.Root.Scene.Create("Bus lane", town.Root).Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("BusLane");
            r.Material = CityMaterials.RoadPaint;
        });
    }
}
