using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Draws the routes of buses and trams, lane by lane.</summary>
sealed class RoutesTool(RoadEditor editor) : EditorTool(editor)
{
    /// <summary>Distance in metres within which a click selects a lane.</summary>
    const float LaneReach = 1;

    /// <summary>Distance in metres within which a click selects a stop. It includes the shelter and the pavement before it.</summary>
    const float StopReach = 8;

    PointerPlace? pointer;

    /// <summary>The lane change whose start or end is being dragged.</summary>
    (int Change, bool IsStart)? held;

    public override string Name => "Routes";

    public override string Keys => Chosen is null
        ? "Click  a stop or a lane to begin a route, or a route to select it"
        : "Click  where it leads next, or a lane again to remove it     Drag  the ends of lane changes";

    public override IReadOnlyList<ToolButton> Buttons =>
    [
        new("New", Begin),
        new("Remove", Delete, CanPress: () => Chosen is not null),
        new("Close the round", Close, CanPress: () => Chosen is { } route && !IsRound(route)),
    ];

    public override IReadOnlyList<ToolSettings> Settings =>
        Chosen is { } route ? [new($"Route {NumberOf(route)}", route, Editor.MarkChanged<RoutesPart>)] : [];

    // ---- the selected route ----

    const string Prefix = "route ";

    TrafficPublicRoute[] All => RoutesPart.Of(Network);

    TrafficPublicRoute? Chosen => All.FirstOrDefault(route => Selection.Contains(NameOf(route)));

    int NumberOf(TrafficPublicRoute route) => Array.IndexOf(All, route) + 1;

    string NameOf(TrafficPublicRoute route) => $"{Prefix}{NumberOf(route)}";

    /// <summary>Whether the next click begins a new route, even on a lane that belongs to another one.</summary>
    bool beginsRoute;

    void Begin()
    {
        Selection.Clear();
        beginsRoute = true;
        Editor.Say("Click the first stop or lane of the new route.");
    }

    public override void Delete()
    {
        if (Chosen is not { } route)
            return;
        route.Object.DestroyNow();
        Selection.Clear();
        Editor.MarkChanged<RoutesPart>();
    }

    public override bool Deselect()
    {
        var wasBeginning = beginsRoute;
        beginsRoute = false;
        return base.Deselect() || wasBeginning;
    }

    // ---- its lanes ----

    public override void Hover(PointerPlace at) => pointer = at;

    public override void Click(PointerPlace at)
    {
        if (LaneAt(at) is not { } lane)
        {
            Editor.Say("No lane is there. Click a stop, or the middle of a lane.");
            return;
        }
        if (Chosen is { } route)
            Toggle(route, lane);
        else if (!beginsRoute && All.FirstOrDefault(route => route.Routes.Contains(lane)) is { } other)
            Selection.Choose(NameOf(other));
        else
            BeginAt(lane);
    }

    void BeginAt(Path lane)
    {
        var route = RoutesPart.Add(Network);
        route.AddPath(lane);
        Selection.Choose(NameOf(route));
        beginsRoute = false;
        Editor.Say("Now click the next stop, or a lane on the way there.");
        Editor.MarkChanged<RoutesPart>();
    }

    void Toggle(TrafficPublicRoute route, Path lane)
    {
        if (!route.Routes.Contains(lane))
            AddLane(route, lane);
        else if (lane == route.Routes[0] && route.Routes.Count > 1 && !IsRound(route))
            Close();
        else if (route.Routes.Count > 1)
            route.RemovePath(lane);
        else
            Delete();
        Editor.MarkChanged<RoutesPart>();
    }

    /// <summary>Adds the lane, and all lanes on the way there. If it lies beside the last one, the vehicle changes lanes.</summary>
    void AddLane(TrafficPublicRoute route, Path lane)
    {
        var last = route.Routes[^1];
        if (lane.SourceTrafficNode != last.SourceTrafficNode && RouteGaps.FindConnection(last, lane, route) is { } connection)
            Append(route, connection);
        else
            route.AddPath(lane);
        Editor.Say(
            RouteGaps.FindGaps(route).Contains(last) ? $"No way leads there. {RouteGaps.DescribeGap(route, last)}"
            : IsRound(route) ? DescribeRound(route)
            : "Click the next stop or lane, or press \"Close the round\".");
    }

    static void Append(TrafficPublicRoute route, IEnumerable<Path> lanes) =>
        route.Restore([.. route.Routes, .. lanes], [.. route.RouteChangeLaneTransitions]);

    static bool IsRound(TrafficPublicRoute route) => !RouteGaps.FindGaps(route).Contains(route.Routes[^1]);

    static string DescribeRound(TrafficRoute route) => "The round is closed. Press Drive, and its vehicles come."
        + (route.Routes.Any(LeadsToStop) ? "" : " They stop nowhere yet: build stops with tool 4, Parking.");

    static bool LeadsToStop(Path lane) => lane.ConnectedTrafficNode is { TrafficNodeType: TrafficNodeType.TrafficPublicStop };

    /// <summary>Leads the route back to its first lane.</summary>
    void Close()
    {
        var route = Chosen!;
        if (RouteGaps.FindConnection(route.Routes[^1], route.Routes[0], route) is not { } connection)
        {
            Editor.Say("No way leads from here back to the first lane.");
            return;
        }
        Append(route, connection.SkipLast(1));
        Editor.MarkChanged<RoutesPart>();
        Editor.Say(DescribeRound(route));
    }

    /// <summary>
    /// Returns the lane at the pointer. Seen from far above, one near the pointer will do, and then one that leads to a stop there.
    /// </summary>
    Path? LaneAt(PointerPlace at) => LaneAt(at, LaneReach) ?? LaneAt(at, at.Reach) ?? LaneToStopAt(at);

    Path? LaneToStopAt(PointerPlace at) => Network.Paths
        .Where(lane => LeadsToStop(lane) && at.IsNear(lane.ConnectedTrafficNode!.Transform.Position, StopReach))
        .MinBy(lane => at.DistanceTo(lane.ConnectedTrafficNode!.Transform.Position));

    /// <summary>
    /// Returns the lane at the pointer. Where several lanes begin, it prefers the one that continues the route. After that, it prefers
    /// lanes of the road to paths that lead to parking places.
    /// </summary>
    Path? LaneAt(PointerPlace at, float reach)
    {
        var last = Chosen?.Routes.LastOrDefault();
        return Network.Paths.Where(static lane => lane.PathConnectionType == PathConnectionType.TrafficNode && lane.WayPoints.Count > 1)
            .Select(lane => (Lane: lane, Distance: at.DistanceTo(lane)))
            .Where(found => found.Distance < reach)
            .OrderByDescending(found => last is not null && RouteGaps.LeadsTo(last, found.Lane))
            .ThenBy(static found =>
                TownPieces.StandsBesideRoad(found.Lane.SourceTrafficNode) || TownPieces.StandsBesideRoad(found.Lane.ConnectedTrafficNode))
            .ThenBy(static found => found.Distance)
            .FirstOrDefault().Lane;
    }

    // ---- its lane changes ----

    public override bool BeginDrag(PointerPlace at)
    {
        held = null;
        if (Chosen is not { } route)
            return false;
        foreach (var (i, change) in route.RouteChangeLaneTransitions.Index())
        {
            if (at.IsNear(TrafficRoute.GetSourceTransitionPoint(change, change.SourcePath), EditorMarks.PointSize))
                held = (i, true);
            else if (at.IsNear(TrafficRoute.GetSourceTransitionPoint(change, change.TargetPath), EditorMarks.PointSize))
                held = (i, false);
        }
        return held is not null;
    }

    public override void DragTo(PointerPlace at)
    {
        if (held is { } end && Chosen?.RouteChangeLaneTransitions.ElementAtOrDefault(end.Change) is { } change)
            TrafficRoute.MoveTransition(change, end.IsStart, at.PointOn(end.IsStart ? change.SourcePath : change.TargetPath));
        Editor.MarkChanged<RoutesPart>();
    }

    public override void EndDrag() => held = null;
    public override void Stop() => held = null;
    public override void Leave() => beginsRoute = false;

    // ---- drawing ----

    public override void Draw()
    {
        var chosen = Chosen;
        foreach (var route in All)
            RouteMarks.Draw(route, route == chosen);
        if (chosen is not null)
        {
            RouteMarks.DrawOthers(LanesToAdd(chosen));
            foreach (var next in RouteGaps.LanesAfter(chosen.Routes[^1]))
                RouteMarks.DrawOffer(next);
            RouteMarks.DrawGaps(chosen);
            RouteMarks.DrawHandles(chosen);
        }
        if (pointer is { } at && held is null && LaneAt(at) is { } lane)
            RouteMarks.DrawOffer(lane);
    }

    /// <summary>
    /// Returns the lanes that could be added: those that begin or end at the nodes of the route, or all if its settings say so. Lanes to
    /// parking places and stops are left out.
    /// </summary>
    IEnumerable<Path> LanesToAdd(TrafficPublicRoute route) => Network.Paths.Where(lane =>
        !route.Routes.Contains(lane) && !TownPieces.StandsBesideRoad(lane.ConnectedTrafficNode) && route.ShouldShowPath(lane));
}
