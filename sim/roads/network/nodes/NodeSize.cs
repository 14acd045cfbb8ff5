namespace Streethaul.Sim.Roads;

/// <summary>Makes the box by which other nodes find this one as wide as its road.</summary>
public static class NodeSize
{
    /// <summary>Call this after the lanes have changed. It also moves the crosswalk to the new edges of the road.</summary>
    public static void Resize(this TrafficNode node)
    {
        var size = node.GetColliderSize() with { X = 2 * node.CalculatedRouteWidth };
        if (size != node.GetColliderSize())
            node.SetColliderSize(size);
        if (node.TrafficNodeCrosswalk.Exists())
            node.TrafficNodeCrosswalk.SetCrosswalkPosition(node);
    }

    public static void SetColliderSize(this TrafficNode node, Vector3 size)
    {
        if (node.Get<BoxCollider>() is { } box)
            box.Size = size;
    }

    /// <summary>Zero for a node without a box.</summary>
    public static Vector3 GetColliderSize(this TrafficNode node) => node.Get<BoxCollider>()?.Size ?? default;
}
