using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;

namespace Streethaul.Content.Samples;

/// <summary>Nodes of walkways that somebody has laid, and what he has changed on those of the roads.</summary>
sealed class WalkwaysPart : NetworkPart<WalkwaysPart.Record>
{
    public sealed record Record(float? Width, List<Laid>? Nodes, List<Changed>? Changes, List<Way>? Ways);

    /// <param name="Road">The traffic node to which it belongs.</param>
    public sealed record Laid(int Number, Vector3 Place, Quaternion Rotation, JsonObject? Settings, string? Road);

    /// <summary>A node that a piece of road makes by itself.</summary>
    /// <param name="Place">In the axes of the piece, if it was moved.</param>
    public sealed record Changed(string Node, JsonObject? Settings, Vector3? Place, bool IsRemoved = false);

    /// <summary>From one node to another, not back.</summary>
    /// <param name="IsRemoved">The road has it, but people shall not use it.</param>
    public sealed record Way(string From, string To, bool IsRemoved = false);

    static readonly JsonObject usual = SettingsText.Write(new PedestrianNode { MaxPathWidth = TownPieces.WalkwayWidth });

    public override string Key => "walkways";

    // ---- writing ----

    protected override Record? WriteRecord(EditedNetwork network)
    {
        WalkwayEdit[] edits =
            [.. WalkwayChanges.NodesOfPieces(network).Select(static node => node.Get<WalkwayEdit>()).OfType<WalkwayEdit>()];
        var width = network.Walkways.TemplatePathWidth;
        Record record = new(
            width == TownPieces.WalkwayWidth ? null : width,
            [.. WalkwayNames.NodesLaidIn(network).Select(Write)],
            [.. edits.Select(Write).OfType<Changed>()],
            [.. WaysOfLaid(network), .. edits.SelectMany(WaysOf)]);
        return record is { Width: null, Nodes.Count: 0, Changes.Count: 0, Ways.Count: 0 } ? null : record;
    }

    static Laid Write(PedestrianNode node) => new(
        WalkwayNames.NumberOf(node),
        node.Transform.Position,
        node.Transform.Rotation,
        SettingsText.Difference(WalkwayText.Write(node), usual),
        node.ConnectedTrafficNode is { } road && road.Exists() ? EditedNetwork.NameOf(road) : null);

    /// <summary>Null if the node itself is as its piece has made it.</summary>
    static Changed? Write(WalkwayEdit edit)
    {
        var node = edit.Get<PedestrianNode>()!;
        var settings = SettingsText.Difference(WalkwayText.Write(node), edit.SettingsMade);
        var place = RoundToCentimetres(EditedNetwork.PieceOf(node)!.Transform.ToLocal(node.Transform.Position));
        var wasMoved = place != RoundToCentimetres(edit.PlaceMade);
        return wasMoved || edit.IsRemoved || settings is not null
            ? new(WalkwayNames.NameOf(node), settings, wasMoved ? place : null, edit.IsRemoved)
            : null;
    }

    /// <summary>Measured anew, a place would differ by a hair each time.</summary>
    static Vector3 RoundToCentimetres(Vector3 place) =>
        new(MathF.Round(place.X, 2), MathF.Round(place.Y, 2), MathF.Round(place.Z, 2));

    /// <summary>Those that begin or end at a node that was laid by hand.</summary>
    static IEnumerable<Way> WaysOfLaid(EditedNetwork network) =>
        from node in network.Root.GetInChildren<PedestrianNode>()
        from other in node.DefaultConnectedPedestrianNodes
        where other.Exists() && (WalkwayNames.NumberOf(node) > 0 || WalkwayNames.NumberOf(other) > 0)
        select new Way(WalkwayNames.NameOf(node), WalkwayNames.NameOf(other));

    static IEnumerable<Way> WaysOf(WalkwayEdit edit) => edit.Ways.Where(static way => way.Key.Exists())
        .Select(way => new Way(WalkwayNames.NameOf(edit.Get<PedestrianNode>()!), WalkwayNames.NameOf(way.Key), IsRemoved: !way.Value));

    public override void Finish(Town town, EditedNetwork network)
    {
        foreach (var node in WalkwayNames.NodesLaidIn(network).Where(static node => node.PedestrianNodeType == PedestrianNodeType.Sit))
            TownBench.Put(node, town.Root);
    }

    // ---- reading ----

    protected override void ReadRecord(Record record, EditedNetwork network)
    {
        if (record.Width is { } width)
            network.SetWalkwayWidth(width);
        foreach (var node in record.Nodes ?? [])
            Read(node, network);
        // A changed place changes which node is nearest to another name.
        (Changed Change, PedestrianNode? Node)[] changes =
            [.. (record.Changes ?? []).Select(change => (change, network.Find<PedestrianNode>(change.Node)))];
        (Way Way, PedestrianNode? From, PedestrianNode? To)[] ways =
            [.. (record.Ways ?? []).Select(way => (way, network.Find<PedestrianNode>(way.From), network.Find<PedestrianNode>(way.To)))];
        foreach (var (change, node) in changes)
        {
            if (node is not null)
                Read(change, node);
        }
        foreach (var (way, from, to) in ways)
        {
            if (from is not null && to is not null)
                Read(way, from, to);
        }
    }

    static void Read(Laid record, EditedNetwork network)
    {
        if (record.Number < 1)
            throw new FormatException($"a node of a walkway has the number {record.Number}");
        var walkways = network.Walkways;
        var node = PedestrianNodeUtils.InstantiateTemplate(
            walkways.Object.Scene,
            walkways.pedestrianNodeTemplate,
            record.Place,
            walkways.Root);
        node.Transform.Rotation = record.Rotation;
        node.MaxPathWidth = TownPieces.WalkwayWidth;
        WalkwayText.Read(node, record.Settings);
        if (record.Road is { } road)
            node.ConnectedTrafficNode = network.Find<TrafficNode>(road);
        WalkwayNames.GiveNumber(node, record.Number, network);
        walkways.Add(node);
    }

    static void Read(Changed change, PedestrianNode node)
    {
        var edit = WalkwayEdit.Of(node);
        WalkwayText.Read(node, change.Settings);
        if (change.Place is { } place)
            node.Transform.Position = EditedNetwork.PieceOf(node)!.Transform.ToWorld(place);
        if (change.IsRemoved)
            edit.Remove();
    }

    static void Read(Way way, PedestrianNode from, PedestrianNode to)
    {
        if (way.IsRemoved)
            from.TryToRemoveNode(to);
        else
            from.AddNode(to);
        if (WalkwayNames.NumberOf(from) == 0 && WalkwayNames.NumberOf(to) == 0)
            WalkwayEdit.Of(from).Ways[to] = !way.IsRemoved;
    }
}
