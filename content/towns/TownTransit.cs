using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content;

/// <summary>The buses, trams and trains of a town. They come when its roads are finished, and before its cars and people.</summary>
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

    /// <summary>With the ids of their vehicles.</summary>
    internal IReadOnlyList<(string Vehicle, TrafficPublicRoute Line)> Lines => lines;

    /// <summary>Buses go from stop to stop, and from the last back to the first.</summary>
    public void BusLine(int buses, params IReadOnlyList<TrafficNode> stops) =>
        AddLine(LineVehicles.Bus, buses, TrafficPublicType.Bus, stops);

    /// <summary>A train on a track round the town, whose corners are given. People wait for it on a platform in the west.</summary>
    /// <param name="platform">Metres north of the first corner.</param>
    public void Railway(Vector2 southWest, Vector2 northEast, float platform)
    {
        var railway = new TownRailway(town.FinishedRoads, town.At(southWest.X, southWest.Y), town.At(northEast.X, northEast.Y), platform);
        railway.Draw(town.Root, AddPlatform(railway.WaitingPlace, railway.Nodes[0]));
        AddLine(LineVehicles.Train, 1, TrafficPublicType.Train, railway.Nodes);
    }

    /// <summary>
    /// A tram that goes to and fro on a track of its own, and stops in the middle. The vehicles of the town have to be scene objects.
    /// </summary>
    public void Shuttle(Vector2 from, Vector2 to)
    {
        var shuttle = new TownShuttle(town.FinishedRoads, town.At(from.X, from.Y), town.At(to.X, to.Y));
        shuttle.Show(town.Root, AddPlatform(shuttle.WaitingPlace, shuttle.Node));
    }

    /// <summary>
    /// Trams share the lanes of streets with all others, on rails in the roadway. They enter
    /// pieces of road at the given nodes, and from the last they go on to the first.
    /// </summary>
    public void TramLine(int trams, params IReadOnlyList<TrafficNode> over) =>
        AddRails(AddLine(LineVehicles.Tram, trams, TrafficPublicType.Train, over));

    /// <summary>Gives a route that somebody has drawn its vehicles: buses, or else trams with their rails.</summary>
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
            r.Material = CityMaterials.Plain;
        });
    }

    /// <summary>Returns from where people come to it.</summary>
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
        var added = TownLine.Add(town.FinishedRoads.Object, stops, changesLanes: type == TrafficPublicType.Bus, line =>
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
