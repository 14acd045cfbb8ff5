using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>
/// Stores the user's changes to a walkway node that a piece of road generates. The piece doesn't know them, so they are applied again
/// whenever the piece is created again.
/// </summary>
sealed class WalkwayEdit : SceneComponent
{
    /// <summary>Position of the node as the piece has generated it, relative to the piece.</summary>
    public Vector3 GeneratedPosition { get; private set; }
    /// <summary>Settings of the node as the piece has generated it.</summary>
    public JsonObject GeneratedSettings { get; private set; } = [];

    /// <summary>Whether the user has removed the node.</summary>
    public bool IsRemoved { get; private set; }

    /// <summary>Walkways to other generated nodes that the user has added (true) or removed (false).</summary>
    public Dictionary<PedestrianNode, bool> Walkways { get; } = [];

    /// <summary>Returns the stored changes of a node. Has to be called before its first change.</summary>
    public static WalkwayEdit Of(PedestrianNode node) => Of(node, WalkwayText.Write(node), node.Transform.Position);

    /// <param name="settings">The settings of the node before its first change.</param>
    /// <param name="place">The position of the node in the world before its first change.</param>
    public static WalkwayEdit Of(PedestrianNode node, JsonObject settings, Vector3 place) =>
        node.Get<WalkwayEdit>() ?? node.Object.Add<WalkwayEdit>(edit =>
        {
            edit.GeneratedPosition = EditedNetwork.PieceOf(node)!.Transform.ToLocal(place);
            edit.GeneratedSettings = settings;
        });

    public void Remove()
    {
        IsRemoved = true;
        Object.SetActive(false);
    }

    /// <summary>If the user undoes an earlier change, nothing is left to store.</summary>
    public void StoreChange(PedestrianNode other, bool isAdded)
    {
        if (Walkways.TryGetValue(other, out var was) && was != isAdded)
            Walkways.Remove(other);
        else
            Walkways[other] = isAdded;
    }
}

/// <summary>Takes a snapshot of the generated walkways, to find out later what the user has changed.</summary>
sealed class WalkwayChanges(EditedNetwork network)
{
    /// <param name="IsActive">
    /// False for nodes that the user has removed earlier, and for ends of crosswalks that pieces have switched off, because no walkway
    /// leads there.
    /// </param>
    sealed record State(JsonObject Settings, Vector3 Place, bool IsActive, PedestrianNode[] Walkways);

    readonly Dictionary<PedestrianNode, State> before = NodesOfPieces(network).ToDictionary(static node => node, static node =>
        new State(WalkwayText.Write(node), node.Transform.Position, node.Object.IsActive, WalkwaysOf(node)));

    public static IEnumerable<PedestrianNode> NodesOfPieces(EditedNetwork network) => network.Root
        .GetInChildren<PedestrianNode>(includeInactive: true)
        .Where(static node => WalkwayNames.NumberOf(node) == 0 && EditedNetwork.PieceOf(node) is not null);

    static PedestrianNode[] WalkwaysOf(PedestrianNode node) =>
        [.. node.DefaultConnectedPedestrianNodes.Where(static other => WalkwayNames.NumberOf(other) == 0)];

    public void StoreChange()
    {
        foreach (var (node, state) in before)
        {
            if (node.Exists())
                StoreChange(node, state);
        }
    }

    static void StoreChange(PedestrianNode node, State state)
    {
        var walkways = WalkwaysOf(node);
        PedestrianNode[] added = [.. walkways.Except(state.Walkways)], removed = [.. state.Walkways.Except(walkways)];
        var isRemoved = state.IsActive && !node.Object.IsActive;
        var isSame = added.Length == 0 && removed.Length == 0 && !isRemoved && node.Transform.Position == state.Place
            && SettingsText.Difference(WalkwayText.Write(node), state.Settings) is null;
        if (isSame)
            return;
        var edit = WalkwayEdit.Of(node, state.Settings, state.Place);
        if (isRemoved)
            edit.Remove();
        foreach (var other in added)
            edit.StoreChange(other, isAdded: true);
        foreach (var other in removed)
            edit.StoreChange(other, isAdded: false);
    }
}
