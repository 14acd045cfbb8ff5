using Streethaul.Sim.Roads;
using Path = Streethaul.Sim.Roads.Path;

namespace Streethaul.Content.Samples;

/// <summary>Changes to traffic lights: arrows for single paths, and nodes that belong to another group of lights than usual.</summary>
sealed class LightsPart : NetworkPart<LightsPart.Record>
{
    public sealed record Record(List<Node> Nodes, List<Arrow> Arrows)
    {
        /// <summary>Returns a copy of this record for another piece with the same parts.</summary>
        /// <param name="piece">Name of the other piece.</param>
        public Record ForPiece(string piece)
        {
            return new(
                [.. Nodes.Select(node => node with { Name = NameThere(node.Name) })],
                [.. Arrows.Select(arrow => arrow with { Path = NameThere(arrow.Path) })]);

            string NameThere(string name) => piece + name[name.IndexOf('.')..];
        }
    }

    public sealed record Node(string Name, int Group);

    /// <param name="Follows">The group of lights that the arrow follows.</param>
    /// <param name="Start">Seconds from the green of this group to that of the arrow. Negative if the arrow comes first.</param>
    /// <param name="Duration">Seconds for which the arrow is green.</param>
    public sealed record Arrow(string Path, int Follows, float Start, float Duration);

    public override string Key => "lights";

    protected override Record? WriteRecord(EditedNetwork network) => Of(network.Pieces);

    /// <summary>
    /// Returns null if the lights of these pieces are as usual. Nodes of free pieces are left out, because they store their group
    /// themselves.
    /// </summary>
    public static Record? Of(IReadOnlyCollection<RoadSegmentCreator> pieces)
    {
        var record = new Record(
            [.. pieces.Where(static piece => piece.roadSegmentType != RoadSegmentType.CustomSegment)
                .SelectMany(static piece => piece.createdTrafficNodes).Where(IsMoved)
                .Select(static node => new Node(EditedNetwork.NameOf(node), node.TrafficLightHandler!.RelatedLightIndex))],
            [.. pieces.SelectMany(static piece => piece.trafficLightCrossroad!.GetCustomArrows() ?? []).Select(static arrow =>
                new Arrow(
                    EditedNetwork.NameOf(arrow.path),
                    arrow.relatedTrafficLightHandler!.RelatedLightIndex,
                    arrow.startTimeOffset,
                    arrow.enabledDuration))]);
        return record.Nodes.Count + record.Arrows.Count > 0 ? record : null;
    }

    static bool IsMoved(TrafficNode node) =>
        node.TrafficLightHandler is { } group && group.RelatedLightIndex != node.GetUsualLightIndex();

    protected override void ReadRecord(Record record, EditedNetwork network) => Apply(record, network);

    public static void Apply(Record record, EditedNetwork network)
    {
        HashSet<RoadSegmentCreator> changed = [];
        foreach (var (name, group) in record.Nodes)
        {
            if (network.Find<TrafficNode>(name) is { TrafficLightCrossroad: { } crossroad } node && crossroad.AddLight(node, group))
                changed.Add(EditedNetwork.PieceOf(node)!);
        }
        foreach (var piece in changed)
            AddLightPosts(piece);
        foreach (var arrow in record.Arrows)
        {
            if (network.Find<Path>(arrow.Path) is { } path)
                Read(arrow, path);
        }
    }

    static void Read(Arrow arrow, Path path)
    {
        path.TryToAddCustomLight();
        if (path.TrafficLightCrossroad?.GetCustomLightSettings(path) is not { } settings)
            return;
        settings.startTimeOffset = arrow.Start;
        settings.enabledDuration = arrow.Duration;
        settings.relatedTrafficLightHandler =
            path.TrafficLightCrossroad.GetTrafficLightHandler(arrow.Follows) ?? settings.relatedTrafficLightHandler;
        ArrowLight.AddToPost(EditedNetwork.PieceOf(path)!, path);
    }

    /// <summary>Has to be called when nodes have changed their group, or posts their position.</summary>
    public static void AddLightPosts(RoadSegmentCreator piece)
    {
        var crossroad = piece.trafficLightCrossroad!;
        foreach (var node in crossroad.TrafficNodes)
            crossroad.InitializeTrafficNodeCrosswalk(node);
        FreePieces.AddLightPosts(piece);
        foreach (var arrow in crossroad.GetCustomArrows() ?? [])
            ArrowLight.AddToPost(piece, arrow.path);
    }

    /// <summary>Whether drivers see a light at this end of the piece. Cars can't obey one that nobody sees.</summary>
    static bool ShowsLight(RoadSegmentCreator piece, int end) =>
        piece.lightBinding.Exists(post => post.Index == end && post.LightType == LightType.Traffic);

    /// <summary>Has to be called when posts were added or removed. A piece has lights if drivers see one at any of its ends.</summary>
    public static void MatchPosts(RoadSegmentCreator piece) =>
        piece.trafficLightCrossroad!.HasLights = Enumerable.Range(0, piece.TrafficNodeCount).Any(end => ShowsLight(piece, end));

    /// <summary>
    /// Has to be called before driving. At an end whose posts for cars the user has switched off, cars and people look out for each other,
    /// and people have no lights either.
    /// </summary>
    public static void SwitchOffUnseen(RoadSegmentCreator piece)
    {
        if (piece.trafficLightCrossroad is not { HasLights: true } crossroad)
            return;
        foreach (var (i, end) in piece.createdTrafficNodes.Index())
        {
            if (ShowsLight(piece, i))
                continue;
            crossroad.RemoveLight(end);
            foreach (var path in end.Lanes.SelectMany(static lane => lane.paths))
                path.TryToRemoveCustomLight(userClicked: true);
            end.TrafficNodeCrosswalk?.SetLight(null);
            foreach (var (post, binding) in piece.createdLights.Zip(piece.lightBinding).Where(post => post.Second.Index == i).ToArray())
            {
                piece.createdLights.Remove(post);
                piece.lightBinding.Remove(binding);
                post.Object.DestroyNow();
            }
        }
    }
}
