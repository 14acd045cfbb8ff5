using System.Globalization;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// Names for the nodes of walkways. "w7" was laid by hand. "3.1.w0" goes with the second node of piece 3: it is an end of its crossing,
/// or lies beside its parking place. All others have no order that lasts, so "3.w612/-40" is the one that the piece has made 6.12 m to
/// the right of its middle and 0.4 m behind it, or whatever is nearest there after the piece was made anew.
/// </summary>
static class WalkwayNames
{
    const char Mark = 'w';
    const float Centimetres = 100;

    /// <summary>Metres by which a walkway may have moved with the edge of its road.</summary>
    const float Reach = 6;

    /// <summary>Tells apart the nodes that somebody has laid.</summary>
    sealed class WalkwayNumber : SceneComponent
    {
        public int Value;
    }

    public static bool Is(string name) => name.StartsWith(Mark) || name.Contains($".{Mark}");

    public static int NumberOf(PedestrianNode node) => node.Get<WalkwayNumber>()?.Value ?? 0;

    /// <summary>A number of 0 takes the next one that is free.</summary>
    public static void GiveNumber(PedestrianNode node, int number, EditedNetwork network)
    {
        var given = number > 0 ? number : NodesLaidIn(network).Select(NumberOf).DefaultIfEmpty().Max() + 1;
        node.Object.Add<WalkwayNumber>(n => n.Value = given);
    }

    public static IEnumerable<PedestrianNode> NodesLaidIn(EditedNetwork network) =>
        network.Root.GetInChildren<PedestrianNode>().Where(static node => NumberOf(node) > 0);

    // ---- from node to name ----

    public static string NameOf(PedestrianNode node)
    {
        if (NumberOf(node) is > 0 and var number)
            return $"{Mark}{number}";
        if (RoadOf(node) is { } road)
            return $"{EditedNetwork.NameOf(road)}.{Mark}{NodesOf(road).IndexOf(node)}";
        return EditedNetwork.PieceOf(node) is { } piece ? $"{EditedNetwork.NameOf(piece)}.{Mark}{NameOf(PlaceMade(node, piece))}" : "";
    }

    /// <summary>The traffic node with which it goes.</summary>
    public static TrafficNode? RoadOf(PedestrianNode node) => node.Object.GetInParents<TrafficNode>();

    static List<PedestrianNode> NodesOf(TrafficNode road) => [.. road.Object.GetInChildren<PedestrianNode>(includeInactive: true)];

    /// <summary>Where the piece has put it, in its own axes.</summary>
    static Vector3 PlaceMade(PedestrianNode node, RoadSegmentCreator piece) =>
        node.Get<WalkwayEdit>()?.PlaceMade ?? piece.Transform.ToLocal(node.Transform.Position);

    static string NameOf(Vector3 place) => $"{Round(place.X)}/{Round(place.Z)}";

    /// <summary>Pieces like to put nodes on half a centimetre, where the last digit of a float would decide.</summary>
    static int Round(float metres) => (int)MathF.Floor(metres * Centimetres + 0.25f);

    // ---- and back ----

    /// <summary>Null for what isn't there.</summary>
    public static PedestrianNode? Find(string name, EditedNetwork network)
    {
        var mark = name.IndexOf(Mark);
        int[] numbers = [.. name[(mark + 1)..].Split('/').Select(static text =>
            int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : int.MinValue)];
        if (mark == 0)
            return NodesLaidIn(network).FirstOrDefault(node => NumberOf(node) == numbers[0]);
        return network.Look<SceneComponent>(name[..(mark - 1)]) switch
        {
            TrafficNode road => NodesOf(road).ElementAtOrDefault(numbers[0]),
            RoadSegmentCreator piece when numbers.Length == 2 =>
                FindNear(new Vector3(numbers[0], 0, numbers[1]) / Centimetres, piece),
            _ => null,
        };
    }

    static PedestrianNode? FindNear(Vector3 place, RoadSegmentCreator piece) => piece.Object
        .GetInChildren<PedestrianNode>(includeInactive: true)
        .Where(static node => RoadOf(node) is null)
        .Select(node => (Node: node, Distance: Vector3.Distance(PlaceMade(node, piece).OnGround(), place)))
        .Where(static found => found.Distance < Reach)
        .MinBy(static found => found.Distance).Node;
}
