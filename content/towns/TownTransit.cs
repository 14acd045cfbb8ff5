using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>
/// Adds buses, trams and trains to a town. This is possible once its roads are finished, until its cars and people are created.
/// </summary>
public sealed class TownTransit
{
    readonly Town town;
    readonly TownWalkways walkways;
    readonly List<(string Vehicle, TrafficPublicRoute Line)> lines = [];

    internal TownTransit(Town town, TownWalkways walkways)
    {
        this.town = town;
        this.walkways = walkways;
    }

    /// <summary>All lines, each with the id of its vehicles' model.</summary>
    internal IReadOnlyList<(string Vehicle, TrafficPublicRoute Line)> Lines => lines;

    /// <summary>Adds a line on which buses drive from stop to stop, and from the last back to the first.</summary>
    public void BusLine(int buses, params IReadOnlyList<TrafficNode> stops) =>
        AddLine(LineVehicles.Bus, buses, TrafficPublicType.Bus, stops);

    /// <summary>
    /// Adds a train on a rectangular track round the town. People wait for it on a platform beside the western stretch. The houses stand
    /// already, so a <see cref="Town.Square"/> has to keep the way free that leads from the nearest walkway to the platform.
    /// </summary>
    /// <param name="platform">Distance in metres from the south-west corner to the place where the front of the train stops.</param>
    public void Railway(Vector2 southWest, Vector2 northEast, float platform)
    {
        var railway = new TownRailway(town.FinishedRoads, town.At(southWest.X, southWest.Y), town.At(northEast.X, northEast.Y), platform);
        railway.Draw(town.Root, AddPlatform(railway.WaitingPlace, railway.Nodes[0]));
        AddLine(LineVehicles.Train, 1, TrafficPublicType.Train, railway.Nodes);
    }

    /// <summary>
    /// Adds a tram that drives to and fro on a track of its own, and stops in its middle. This works only in towns whose vehicles are scene
    /// objects. As for <see cref="Railway"/>, a <see cref="Town.Square"/> has to keep the way to the platform free.
    /// </summary>
    public void Shuttle(Vector2 from, Vector2 to)
    {
        var shuttle = new TownShuttle(town.FinishedRoads, town.At(from.X, from.Y), town.At(to.X, to.Y));
        shuttle.Show(town.Root, AddPlatform(shuttle.WaitingPlace, shuttle.Node));
    }

    /// <summary>
    /// Adds trams that drive on rails in the streets, among the other traffic. The trams enter pieces of road at the given nodes, and after
    /// the last node they drive to the first again. They stop only at nodes that are the stop of a <see cref="Town.BusStop"/>.
    /// </summary>
    public void TramLine(int trams, params IReadOnlyList<TrafficNode> over) =>
        AddRails(AddLine(LineVehicles.Tram, trams, TrafficPublicType.Train, over));

    /// <summary>
    /// Adds vehicles to a route that was drawn by hand: trams and their rails to a route for trains, buses to any other route.
    /// </summary>
    internal void Serve(TrafficPublicRoute route)
    {
        if (route.trafficPublicType == TrafficPublicType.Train)
            AddRails(route);
        lines.Add((route.trafficPublicType == TrafficPublicType.Train ? LineVehicles.Tram : LineVehicles.Bus, route));
    }

    void AddRails(TrafficPublicRoute line)
    {
        var m = new MeshBuilder();
        foreach (var path in line.Routes)
            TrackShape.AddToStreet(m, path.WaypointPositions);
        town.Root.Scene.Create("Tram rails", town.Root).Add<MeshRenderer>(r =>
        {
            r.Mesh = m.ToMesh("TramRails");
            r.Material = CityMaterials.RoadPaint; // from above, the street would cover any other material
        });
    }

    /// <summary>
    /// Adds a place where people wait for a train or tram. Returns the position on the nearest walkway from which they come.
    /// </summary>
    Vector3 AddPlatform(Vector3 waitingPlace, TrafficNode stop)
    {
        var station = walkways.Join(waitingPlace, PedestrianNodeType.TrafficPublicStopStation);
        station.ConnectedTrafficNode = stop;
        station.Get<PedestrianNodeStopStationSettings>()!.IdleDuration = TownBusStop.Patience;
        town.Roads.BakePathData();
        return station.DefaultConnectedPedestrianNodes[0].Transform.Position;
    }

    TrafficPublicRoute AddLine(string vehicle, int count, TrafficPublicType type, IReadOnlyList<TrafficNode> stops)
    {
        var added = TransitLinePlanner.Add(town, stops, changesLanes: type == TrafficPublicType.Bus, line =>
        {
            line.maxVehicleCount = count;
            line.preferedIntervalDistance = 80;
            line.ignoreCamera = true; // all of a small town is in view
            line.trafficPublicType = type;
        });
        lines.Add((vehicle, added));
        return added;
    }
}
