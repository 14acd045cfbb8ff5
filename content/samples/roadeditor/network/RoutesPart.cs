/*
 * Turns the bus and tram routes of a network into records and builds them again from those. A
 * record holds the names of the lanes, the lane changes as positions in that list, and the
 * settings compared with those of a new route. Reading looks up each name in the network, so a
 * lane whose road isn't there yet is left out. No list of routes is kept here: they are looked up
 * under the loose parts on each call, and new ones are created there.
 */
using System.Text.Json;
using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Routes of buses and trams. Their vehicles are added only for driving.</summary>
sealed class RoutesPart : NetworkPart<List<RoutesPart.Record>>
{
    public sealed record Record(JsonObject? Settings, List<RouteLanes.Name> Lanes, List<Change>? Changes);

    /// <summary>
    /// A lane change. From and To are the numbers of two lanes in the route, Start and End are metres along them, and the speed limit is in
    /// km/h.
    /// </summary>
    public sealed record Change(int From, int To, float Start, float End, float SpeedLimit);


    const string RoutesKey = "routes";

    public override string Key => RoutesKey;
    public override bool ChangesPieces => false;

    /// <summary>
    /// The order counts: messages number the routes by their place here, and RouteCourses matches
    /// routes before and after a step by it.
    /// </summary>
    public static TrafficPublicRoute[] Of(EditedNetwork network) => [.. network.Roads.looseParts!.GetInChildren<TrafficPublicRoute>()];

    /// <summary>
    /// The route needs its RouteLanes, because writing and reading both fetch that component
    /// without checking for null.
    /// </summary>
    public static TrafficPublicRoute Add(EditedNetwork network)
    {
        var route = network.Root.Scene.Create("Route", network.Roads.looseParts!);
        route.Add<RouteLanes>();
        return route.Add<TrafficPublicRoute>(SetUp);
    }

    static void SetUp(TrafficPublicRoute route)
    {
        route.sourceOffset = TransitLinePlanner.ChangeStart;
        route.targetOffset = TransitLinePlanner.ChangeEnd;
        route.maxVehicleCount = 1;
        route.preferedIntervalDistance = 80;
        route.ignoreCamera = true; // all of a small town is in view
    }

    /// <summary>
    /// Comes from the same SetUp as each added route, so both start from equal values. Saved
    /// settings are compared with it.
    /// </summary>
    static readonly JsonObject usual = SettingsOfNew();

    static JsonObject SettingsOfNew()
    {
        var route = new TrafficPublicRoute();
        SetUp(route);
        return SettingsText.Write(route);
    }

    protected override List<Record>? WriteRecord(EditedNetwork network) =>
        Of(network) is { Length: > 0 } routes ? [.. routes.Select(Write)] : null;

    static Record Write(TrafficPublicRoute route)
    {
        List<Path> lanes = [.. route.Routes];
        // IndexOf gives the first place of a lane that occurs twice, and -1 for one that isn't in
        // the route. Reading drops a change with -1.
        List<Change> changes = [.. route.RouteChangeLaneTransitions.Select(change => new Change(
            lanes.IndexOf(change.SourcePath),
            lanes.IndexOf(change.TargetPath),
            change.SourceOffset,
            change.TargetOffset,
            change.SpeedLimit))];
        return new(
            SettingsText.WriteChanges(route, usual),
            route.Get<RouteLanes>()!.NamesOf(route),
            changes.Count > 0 ? changes : null);
    }

    /// <summary>Returns the names of the open ends at which vehicles of a line turn round.</summary>
    public static HashSet<string> FindTurns(JsonObject network) =>
    [
        .. from route in network[RoutesKey].Deserialize<List<Record>>(RecordJson.Options) ?? []
           from pair in route.Lanes.Zip(route.Lanes.Skip(1).Append(route.Lanes[0]))
           where pair.First.To == pair.Second.From
           select pair.First.To,
    ];

    protected override void ReadRecord(List<Record> record, EditedNetwork network)
    {
        foreach (var route in record)
            Read(route, network);
    }

    static void Read(Record record, EditedNetwork network)
    {
        // Missing lanes stay in the array as null, so that the numbers in the changes still fit.
        // If lane 1 of 0, 1, 2 is gone, a change from 2 still finds its lane.
        Path?[] lanes = [.. record.Lanes.Select(lane => RouteLanes.Find(lane, network))];
        if (lanes.All(static lane => lane is null))
            return;
        var route = Add(network);
        SettingLimits.Read(route, record.Settings);
        // Changes are resolved from the array with its nulls, because the list passed on here is
        // shorter by missing lanes and longer by turns.
        route.Restore(
            RouteGaps.WithTurns([.. lanes.OfType<Path>()]),
            from change in record.Changes ?? []
            let source = lanes.ElementAtOrDefault(change.From)
            let target = lanes.ElementAtOrDefault(change.To)
            where source is not null && target is not null
            select new TrafficRoute.RouteChangeLaneTransition
            {
                SourcePath = source,
                TargetPath = target,
                SourceOffset = change.Start,
                TargetOffset = change.End,
                SpeedLimit = change.SpeedLimit,
            });
        route.Get<RouteLanes>()!.NamesOf(route); // stores the names, because the next change may destroy the lanes
    }

    /// <summary>
    /// Puts each mistake at the end of the lane before the gap. Index 0 is shown as Route 1.
    /// </summary>
    public override IEnumerable<TownMistake> FindMistakes(EditedNetwork network) =>
        Of(network).SelectMany(static (route, i) => RouteGaps.FindGaps(route).Select(lane =>
            new TownMistake(lane.EndPosition, $"Route {i + 1} doesn't go on here. {RouteGaps.DescribeGap(route, lane)}")));

    public override void Finish(Town town, EditedNetwork network)
    {
        foreach (var route in Of(network))
            town.Transit.Serve(route);
    }
}
