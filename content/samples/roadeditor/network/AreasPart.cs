/*
 * Saves the traffic areas of a network as records and creates them again from these. Writing keeps
 * the settings and lanes that differ from the defaults, and each node by its role and name.
 * Reading creates an area for each record, applies settings and lanes, and then finds the nodes by
 * name, so the pieces have to exist by then.
 */
using System.Text.Json.Nodes;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Samples;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Areas before which cars queue, such as a car park. Each is a group of nodes.</summary>
sealed class AreasPart : NetworkPart<List<AreasPart.Record>>
{
    public sealed record Record(JsonObject? Settings, JsonObject? Lanes, List<Member> Nodes);

    public sealed record Member(TrafficAreaNodeType Role, string Node);

    /// <summary>
    /// Lanes are compared with a new AreaLanes, not with those of a new area. Read starts from the
    /// same defaults, so lanes left out of a record come back as they were.
    /// </summary>
    static readonly JsonObject usual = SettingsText.Write(new TrafficAreaAuthoring()), usualLanes = SettingsText.Write(new AreaLanes());

    public override string Key => "areas";
    public override bool IsEditedInPlace => true;

    public static TrafficAreaAuthoring[] AreasIn(EditedNetwork network) => [.. network.Root.GetInChildren<TrafficAreaAuthoring>()];

    public static TrafficAreaAuthoring Create(EditedNetwork network) =>
        network.Root.Scene.Create("Area", network.Roads.looseParts).Add<TrafficAreaAuthoring>();

    /// <summary>Removes an area, so that cars pass its nodes as on any road.</summary>
    public static void Remove(TrafficAreaAuthoring area)
    {
        foreach (var (_, node) in area.NodesByRole())
            area.RemoveNode(node);
        area.Object.DestroyNow();
    }

    protected override List<Record>? WriteRecord(EditedNetwork network) =>
        AreasIn(network) is { Length: > 0 } areas ? [.. areas.Select(Write)] : null;

    static Record Write(TrafficAreaAuthoring area) => new(
        SettingsText.WriteChanges(area, usual),
        SettingsText.WriteChanges(AreaLanes.Of(area), usualLanes),
        [.. area.NodesByRole().Select(static found => new Member(found.Role, EditedNetwork.NameOf(found.Node)))]);

    protected override void ReadRecord(List<Record> record, EditedNetwork network)
    {
        foreach (var area in record)
            Read(area, Create(network), network);
    }

    static void Read(Record record, TrafficAreaAuthoring area, EditedNetwork network)
    {
        SettingLimits.Read(area, record.Settings);
        var lanes = new AreaLanes();
        SettingLimits.Read(lanes, record.Lanes);
        lanes.ApplyTo(area);
        foreach (var member in record.Nodes)
        {
            // A name such as "3.1" has to lead to a node. Otherwise Find remembers it as missing,
            // and the area is created without that node.
            if (network.Find<TrafficNode>(member.Node) is { } node)
                area.AddNode(node, member.Role);
        }
    }
}
