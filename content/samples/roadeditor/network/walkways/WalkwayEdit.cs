using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Marks a node that a piece of road makes by itself, but on which somebody has changed something by hand. The
/// piece knows nothing of it, so it is done again whenever the piece was made anew.
/// </summary>
sealed class WalkwayEdit : SceneComponent
{
    /// <summary>As the piece has made them. The place is in its own axes.</summary>
    public Vector3 PlaceMade { get; private set; }
    public JsonObject SettingsMade { get; private set; } = [];

    /// <summary>The piece has made the node, but somebody has removed it.</summary>
    public bool IsRemoved { get; private set; }

    /// <summary>Ways to other nodes of pieces that were added or taken away.</summary>
    public Dictionary<PedestrianNode, bool> Ways { get; } = [];

    /// <summary>To be called before the first change.</summary>
    public static WalkwayEdit Of(PedestrianNode node) => Of(node, WalkwayText.Write(node), node.Transform.Position);

    /// <param name="settings">As they were before the first change, like the place.</param>
    public static WalkwayEdit Of(PedestrianNode node, JsonObject settings, Vector3 place) =>
        node.Get<WalkwayEdit>() ?? node.Object.Add<WalkwayEdit>(edit =>
        {
            edit.PlaceMade = EditedNetwork.PieceOf(node)!.Transform.ToLocal(place);
            edit.SettingsMade = settings;
        });

    public void Remove()
    {
        IsRemoved = true;
        Object.SetActive(false);
    }

    /// <summary>Who takes away what he has added before, or the other way round, has changed nothing.</summary>
    public void Note(PedestrianNode other, bool isAdded)
    {
        if (Ways.TryGetValue(other, out var was) && was != isAdded)
            Ways.Remove(other);
        else
            Ways[other] = isAdded;
    }
}

/// <summary>Remembers the walkways of all pieces as they are, to see later what somebody has changed.</summary>
sealed class WalkwayChanges(EditedNetwork network)
{
    /// <param name="IsActive">Pieces switch off the ends of crossings that nobody can reach.</param>
    sealed record State(JsonObject Settings, Vector3 Place, bool IsActive, PedestrianNode[] Ways);

    readonly Dictionary<PedestrianNode, State> before = NodesOfPieces(network).ToDictionary(static node => node, static node =>
        new State(WalkwayText.Write(node), node.Transform.Position, node.Object.IsActive, WaysOf(node)));

    public static IEnumerable<PedestrianNode> NodesOfPieces(EditedNetwork network) => network.Root
        .GetInChildren<PedestrianNode>(includeInactive: true)
        .Where(static node => WalkwayNames.NumberOf(node) == 0 && EditedNetwork.PieceOf(node) is not null);

    static PedestrianNode[] WaysOf(PedestrianNode node) =>
        [.. node.DefaultConnectedPedestrianNodes.Where(static other => WalkwayNames.NumberOf(other) == 0)];

    public void Note()
    {
        foreach (var (node, state) in before)
        {
            if (node.Exists())
                Note(node, state);
        }
    }

    static void Note(PedestrianNode node, State state)
    {
        var ways = WaysOf(node);
        PedestrianNode[] added = [.. ways.Except(state.Ways)], removed = [.. state.Ways.Except(ways)];
        var isRemoved = state.IsActive && !node.Object.IsActive;
        var isSame = added.Length == 0 && removed.Length == 0 && !isRemoved && node.Transform.Position == state.Place
            && SettingsText.Difference(WalkwayText.Write(node), state.Settings) is null;
        if (isSame)
            return;
        var edit = WalkwayEdit.Of(node, state.Settings, state.Place);
        if (isRemoved)
            edit.Remove();
        foreach (var other in added)
            edit.Note(other, isAdded: true);
        foreach (var other in removed)
            edit.Note(other, isAdded: false);
    }
}
