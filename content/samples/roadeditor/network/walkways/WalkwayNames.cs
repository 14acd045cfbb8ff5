using System.Globalization;
using Streethaul.Sim.Roads;

namespace Streethaul.Content.Samples;

/// <summary>
/// Names of walkway nodes. "w7" was laid by the user. "3.1.w0" belongs to the second traffic node of piece 3, as an end of its crosswalk or
/// beside its parking place. All other nodes have no fixed order, so they are named by their position: "3.w612/-40" was generated 6.12 m to
/// the right of the piece's middle and 0.4 m behind it. When the piece is created again, the name stands for the node nearest to this
/// position.
/// </summary>
static class WalkwayNames
{
    const char Mark = 'w';
    const float Centimetres = 100;

    /// <summary>Largest distance in metres by which a node may have moved with the edge of its road.</summary>
    const float Reach = 6;

    /// <summary>The number of a node that the user has laid.</summary>
    sealed class WalkwayNumber : SceneComponent
    {
        public int Value;
    }

    public static bool Is(string name) => name.StartsWith(Mark) || name.Contains($".{Mark}");

    public static int NumberOf(PedestrianNode node) => node.Get<WalkwayNumber>()?.Value ?? 0;

    /// <param name="number">Number of the node, or 0 for the next free one.</param>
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
        return EditedNetwork.PieceOf(node) is { } piece
            ? $"{EditedNetwork.NameOf(piece)}.{Mark}{NameOf(GeneratedPosition(node, piece))}"
            : "";
    }

    /// <summary>Returns the traffic node to which the walkway node belongs, if there is one.</summary>
    public static TrafficNode? RoadOf(PedestrianNode node) => node.Object.GetInParents<TrafficNode>();

    static List<PedestrianNode> NodesOf(TrafficNode road) => [.. road.Object.GetInChildren<PedestrianNode>(includeInactive: true)];

    /// <summary>Returns the position at which the piece has generated the node, relative to the piece.</summary>
    static Vector3 GeneratedPosition(PedestrianNode node, RoadSegmentCreator piece) =>
        node.Get<WalkwayEdit>()?.GeneratedPosition ?? piece.Transform.ToLocal(node.Transform.Position);

    static string NameOf(Vector3 place) => $"{Round(place.X)}/{Round(place.Z)}";

    /// <summary>Pieces often put nodes on half centimetres, where normal rounding would depend on the last digit of a float.</summary>
    static int Round(float metres) => (int)MathF.Floor(metres * Centimetres + 0.25f);

    // ---- from name to node ----

    /// <summary>Returns null if there is no such node.</summary>
    public static PedestrianNode? Find(string name, EditedNetwork network)
    {
        var mark = name.IndexOf(Mark);
        int[] numbers = [.. name[(mark + 1)..].Split('/').Select(static text =>
            int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : int.MinValue)];
        if (mark == 0)
            return NodesLaidIn(network).FirstOrDefault(node => NumberOf(node) == numbers[0]);
        return network.FindOrNull<SceneComponent>(name[..(mark - 1)]) switch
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
        .Select(node => (Node: node, Distance: Vector3.Distance(GeneratedPosition(node, piece).OnGround(), place)))
        .Where(static found => found.Distance < Reach)
        .OrderBy(static found => found.Distance).FirstOrDefault().Node;
}
