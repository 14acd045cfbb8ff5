/*
 * Keeps the links between pedestrian nodes of different sections current as
 * TrafficNodeResolverSystem reports nodes coming and going. Arrive and Leave update the shared
 * border table with a node's own hash and the hashes it links to, then Link rewrites the connected
 * entities of the nodes affected. Nodes without PedestrianSectionData are passed over.
 */
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.Roads;

/// <summary>Links pedestrian nodes across the borders of sections.</summary>
sealed class PedestrianLinks(EntityManager entities)
{
    readonly BorderNodes border = new();

    public void Arrive(Entity node)
    {
        if (!entities.TryRead(node, out PedestrianSectionData section))
            return;
        foreach (var link in entities.Read<DynamicBuffer<NodeSectionConnectionDataElement>>(node))
            if (link.ConnectedHash != -1)
                border.AddLink(link.ConnectedHash, node);
        Link(node);
        border.Add(section.NodeHash, node);
        foreach (var other in border.LinkedTo(section.NodeHash))
            Link(other);
    }

    public void Leave(Entity node)
    {
        if (!entities.TryRead(node, out PedestrianSectionData section))
            return;
        foreach (var link in entities.Read<DynamicBuffer<NodeSectionConnectionDataElement>>(node))
            border.RemoveLink(link.ConnectedHash, node);
        // Must come before the relinking below, or Link could look up the leaving node again.
        border.Remove(section.NodeHash, node);
        foreach (var other in border.LinkedTo(section.NodeHash))
            Link(other);
    }

    void Link(Entity node)
    {
        var links = entities.Buffer<NodeConnectionDataElement>(node);
        var hashes = entities.Read<DynamicBuffer<NodeSectionConnectionDataElement>>(node);
        // The two buffers are matched by index: with the hashes -1, 57, -1, only links[1] is
        // written.
        for (var i = 0; i < links.Length && i < hashes.Length; i++)
            if (hashes[i].ConnectedHash != -1)
                links[i].ConnectedEntity = border[hashes[i].ConnectedHash];
    }
}
