using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

/// <summary>
/// Where two road pieces meet, there are two crosswalks at the same position. One node of each pair takes over the links of
/// the other. Nodes with links to another section remain, and get the data by which they find each other again.
/// </summary>
[RunsAfter<TrafficSectionConversionSystem>]
public sealed class PedestrianNodeConnectionConversionSystem : BakingSystem
{
    Query nodes = null!;

    protected override void OnCreate()
    {
        nodes = Entities.Query().All<PedestrianNodeBakingData>();
        RunsOnlyWith(nodes);
    }

    protected override void OnUpdate()
    {
        var scene = new RoadScene(Entities);
        var all = nodes.ToArray();
        var atBorder = scene.IsStreamed ? FindBorder(all) : [];
        foreach (var node in all)
        {
            if (GetPartner(node) is not { } partner)
                continue;
            var isTogether = SectionOf(node) == SectionOf(partner);
            if (isTogether && !atBorder.Contains(node) && !atBorder.Contains(partner))
                Merge(node, partner);
            else
                PedestrianNodeEntityUtils.AddConnection(Entities, node, partner, 1, 1);
            if (!isTogether)
                atBorder.UnionWith([node, partner]);
        }
        foreach (var node in all)
            if (atBorder.Contains(node))
                AddSectionData(node, scene);
    }

    HashSet<Entity> FindBorder(Entity[] all)
    {
        var atBorder = new HashSet<Entity>();
        foreach (var node in all)
            foreach (var link in LinksOf(node))
                if (SectionOf(link.ConnectedEntity) != SectionOf(node))
                    atBorder.UnionWith([node, link.ConnectedEntity]);
        return atBorder;
    }

    void Merge(Entity node, Entity partner)
    {
        if (GetPriorityNode(node, partner) != node)
        {
            Entities.Add<DestroyNodeEditorTag>(node);
            return;
        }
        foreach (var other in PedestrianNodeEntityUtils.GetConnectedEntities(Entities, partner))
        {
            PedestrianNodeEntityUtils.RemoveConnection(Entities, partner, other);
            if (other != node)
                PedestrianNodeEntityUtils.AddConnection(Entities, node, other, 1, 1);
        }
    }

    /// <summary>
    /// Which of two merged nodes remains. The answer is the same for both: the one with a light, else the one with a crosswalk, else the
    /// one whose road or own entity has the lower index.
    /// </summary>
    Entity GetPriorityNode(Entity node, Entity partner)
    {
        var own = Entities.Read<PedestrianNodeBakingData>(node);
        var other = Entities.Read<PedestrianNodeBakingData>(partner);
        bool hasLight = own.LightEntity != Entity.Null, otherHasLight = other.LightEntity != Entity.Null;
        if (hasLight != otherHasLight)
            return hasLight ? node : partner;
        var hasCrosswalk = Entities.Read<NodeLightSettingsComponent>(node).HasCrosswalk;
        if (hasCrosswalk != Entities.Read<NodeLightSettingsComponent>(partner).HasCrosswalk)
            return hasCrosswalk ? node : partner;
        if (own.TrafficNodeScopeEntity != other.TrafficNodeScopeEntity)
            return own.TrafficNodeScopeEntity.Index < other.TrafficNodeScopeEntity.Index ? node : partner;
        return node.Index < partner.Index ? node : partner;
    }

    void AddSectionData(Entity node, RoadScene scene)
    {
        Entities.Buffer<SegmentPedestrianNodeData>(Entities.Read<PedestrianNodeBakingData>(node).CrossroadEntity)
            .Add(new SegmentPedestrianNodeData { Entity = node });
        Entities.Add(node, new PedestrianSectionData { NodeHash = HashOf(node, scene) });
        Entities.Add<DynamicBuffer<NodeSectionConnectionDataElement>>(node);
        var hashes = Entities.Buffer<NodeSectionConnectionDataElement>(node);
        foreach (var link in LinksOf(node))
            hashes.Add(new NodeSectionConnectionDataElement
            { ConnectedHash = SectionOf(link.ConnectedEntity) == SectionOf(node) ? -1 : HashOf(link.ConnectedEntity, scene) });
    }

    /// <summary>Merged nodes have the same position, so one of them gets the next higher number.</summary>
    int HashOf(Entity node, RoadScene scene) =>
        scene.GetNodeHash(Entities.Read<PedestrianNodeBakingData>(node).Position)
        + (GetPartner(node) is { } partner && GetPriorityNode(node, partner) != node ? 1 : 0);

    Entity? GetPartner(Entity node) =>
        Entities.TryRead(node, out PedestrianNodeMergeBakingData merge) && Entities.GetEntity(merge.MergeEntity) is var partner
        && Entities.Has<PedestrianNodeBakingData>(partner) ? partner : null;

    DynamicBuffer<NodeConnectionDataElement> LinksOf(Entity node) => Entities.Read<DynamicBuffer<NodeConnectionDataElement>>(node);

    int SectionOf(Entity node) => Entities.TryRead(node, out SceneSection section) ? section.Index : 0;
}
