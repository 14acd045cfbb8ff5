using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// What somebody has changed by hand on a node that a piece of road makes by itself. The piece knows
/// nothing of it, so it is done again whenever the piece was made anew.
/// </summary>
sealed class WalkwayEdit : SceneComponent
{
    /// <summary>Where the piece has put the node, in its own axes.</summary>
    public Vector3 PlaceMade { get; set; }
    public JsonObject Settings { get; } = [];

    /// <summary>Ways to other nodes of pieces, and whether they were added or taken away.</summary>
    public Dictionary<PedestrianNode, bool> Ways { get; } = [];

    public static WalkwayEdit Of(PedestrianNode node) => node.Get<WalkwayEdit>() ?? node.Object.Add<WalkwayEdit>(edit =>
        edit.PlaceMade = EditedNetwork.PieceOf(node)!.Transform.ToLocal(node.Transform.Position));
}

/// <summary>Remembers the walkways of all pieces as they are, to see later what somebody has changed.</summary>
sealed class WalkwayChanges(EditedNetwork network)
{
    sealed record State(JsonObject Settings, Vector3 Place, PedestrianNode[] Ways);

    readonly Dictionary<PedestrianNode, State> before = NodesOfPieces(network).ToDictionary(static node => node, static node =>
        new State(WalkwayText.Write(node), node.Transform.Position, WaysOf(node)));

    public static IEnumerable<PedestrianNode> NodesOfPieces(EditedNetwork network) => network.Root
        .GetInChildren<PedestrianNode>(includeInactive: true)
        .Where(static node => WalkwayNames.NumberOf(node) == 0 && EditedNetwork.PieceOf(node) is not null);

    static PedestrianNode[] WaysOf(PedestrianNode node) =>
        [.. node.DefaultConnectedPedestrianNodes.Where(static other => WalkwayNames.NumberOf(other) == 0)];

    public void Note()
    {
        foreach (var (node, state) in before)
        {
            if (!node.Exists())
                continue;
            if (node.Transform.Position != state.Place)
                NoteMove(node, state.Place);
            foreach (var (name, value) in SettingsText.Difference(WalkwayText.Write(node), state.Settings) ?? [])
                WalkwayEdit.Of(node).Settings[name] = value?.DeepClone();
            var ways = WaysOf(node);
            foreach (var added in ways.Except(state.Ways))
                WalkwayEdit.Of(node).Ways[added] = true;
            foreach (var removed in state.Ways.Except(ways))
                WalkwayEdit.Of(node).Ways[removed] = false;
        }
    }

    static void NoteMove(PedestrianNode node, Vector3 from)
    {
        if (node.Get<WalkwayEdit>() is null)
            WalkwayEdit.Of(node).PlaceMade = EditedNetwork.PieceOf(node)!.Transform.ToLocal(from);
    }
}
