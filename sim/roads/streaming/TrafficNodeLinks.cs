/*
 * Fills in the entities at the ends of paths as traffic nodes come and go, both in the nodes' path
 * buffers and in the path map shared with TrafficNodeResolverSystem. Arrive registers a node's
 * open ends and its hash, Leave withdraws them, and both then run Link on the nodes whose paths
 * lead to that hash. Link has to follow these changes, because it reads the border table.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Stores the traffic nodes at both ends of each path, also for paths across the border of a section.</summary>
sealed class TrafficNodeLinks(EntityManager entities, TrafficNodeResolverSystem.RuntimePathDataRef paths)
{
    readonly BorderNodes border = new();

    public void Arrive(Entity node)
    {
        if (!entities.Has<DynamicBuffer<PathConnectionElement>>(node))
            return;
        // Links to nodes in other sections are empty after loading.
        foreach (ref var path in entities.Buffer<PathConnectionElement>(node))
        {
            // An end that already has its entity isn't registered, so Link has no reason to
            // replace it.
            if (path.ConnectedHash != -1 && path.ConnectedNodeEntity == Entity.Null)
                border.AddLink(path.ConnectedHash, node);
            if (path.HasSubNode && path.ConnectedSubNodeEntity == Entity.Null)
                border.AddLink(path.ConnectedSubHash, node);
        }
        Link(node);
        if (HashOf(node) is not { } hash)
            return;
        border.Add(hash, node);
        foreach (var source in border.LinkedTo(hash))
            Link(source);
    }

    public void Leave(Entity node)
    {
        if (!entities.Has<DynamicBuffer<PathConnectionElement>>(node))
            return;
        foreach (ref var path in entities.Buffer<PathConnectionElement>(node))
        {
            border.RemoveLink(path.ConnectedHash, node);
            border.RemoveLink(path.ConnectedSubHash, node);
            // The entry may belong to another source node, which must keep it. Emptying it leaves
            // the key, so HasPath stays true.
            if (paths.TryToGetSourceNode(path.GlobalPathIndex) == node)
                paths.AddPath(path.GlobalPathIndex, Entity.Null, Entity.Null);
        }
        if (HashOf(node) is not { } hash)
            return;
        // The node's own links are gone by now, so a path back to its own hash can't make Link
        // store the node as a source again.
        border.Remove(hash, node);
        foreach (var source in border.LinkedTo(hash))
            Link(source);
    }

    /// <summary>The position hash, or null if no paths from other sections lead to the node.</summary>
    int? HashOf(Entity node) =>
        entities.TryRead(node, out TrafficNodeDynamicConnection connection)
            && connection.ConnectionType.HasFlag(DynamicConnectionType.ExternalStreamingConnection)
            ? connection.PositionHash : null;

    void Link(Entity node)
    {
        foreach (ref var path in entities.Buffer<PathConnectionElement>(node))
        {
            if (border.HasLink(path.ConnectedHash, node))
                path.ConnectedNodeEntity = border[path.ConnectedHash];
            if (border.HasLink(path.ConnectedSubHash, node))
                path.ConnectedSubNodeEntity = border[path.ConnectedSubHash];
            var startsHere = path.StartLocalNodeIndex == 0;
            if (startsHere)
                paths.AddPath(path.GlobalPathIndex, node, path.ConnectedNodeEntity);
        }
    }
}
