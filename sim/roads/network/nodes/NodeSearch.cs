namespace Streethaul.Sim.Roads;

/// <summary>Finds the node that a road end faces, by the box collider of each node.</summary>
public static class NodeSearch
{
    const float AnyDistance = 9999;
    const float EyeHeight = 0.5f; // metres

    /// <summary>To find a node at the same position, the ray starts this far behind, in metres.</summary>
    const float StepBack = 2.1f;
    const int SteepestAngle = 10; // degrees
    const float OneSpot = 0.01f; // metres

    /// <summary>If the direction is flipped, searches towards the node's own road piece.</summary>
    public static TrafficNode? CastConnectedNode(this TrafficNode node, bool flipDirection, bool multiRaycast, float maxConnectionLength) =>
        node.CastConnectedNode(new() { MultiAngleRaycast = multiRaycast, MaxConnectionLength = maxConnectionLength }, flipDirection);

    public static TrafficNode? CastConnectedNode(this TrafficNode node, bool flipDirection) =>
        node.CastConnectedNode(default, flipDirection);

    public static TrafficNode? CastConnectedNode(
        this TrafficNode node,
        TrafficNode.AutoConnectionSettings settings,
        bool flipDirection = false)
    {
        var found = Look(settings.Angle);
        for (var angle = -SteepestAngle; settings.MultiAngleRaycast && found is null && angle < SteepestAngle; angle++)
            found = Look(angle);
        return found;

        TrafficNode? Look(float angle) =>
            FirstOf(node, [.. node.CastConnectedNodes(node.GetLeftSidePoint(0), settings with { Angle = angle }, flipDirection)]);
    }

    /// <summary>
    /// If several ends are equally far ahead, the one that lies most exactly ahead counts. Among ends on one spot, it is the first one in
    /// the scene's hierarchy, no matter which was created first.
    /// </summary>
    static TrafficNode? FirstOf(TrafficNode node, TrafficNode[] found)
    {
        var nearest = found.TakeWhile(other => MathF.Abs(OffsetOf(other).Z - OffsetOf(found[0]).Z) < OneSpot).ToArray();
        return nearest.Length < 2
            ? nearest.FirstOrDefault()
            : nearest.MinBy(other => (
                MathF.Round(MathF.Abs(OffsetOf(other).X), 1),
                other.Object.GetInParents<RoadSegment>()?.Transform.SiblingIndex,
                other.Transform.SiblingIndex));

        Vector3 OffsetOf(TrafficNode other) => node.Transform.ToLocal(other.Transform.Position);
    }

    /// <summary>All nodes on the ray, the nearest first.</summary>
    internal static IEnumerable<TrafficNode> CastConnectedNodes(
        this TrafficNode node,
        Vector3 from,
        TrafficNode.AutoConnectionSettings settings,
        bool flipDirection)
    {
        var ahead = node.Transform.Forward * (flipDirection ? -1 : 1);
        var eye = from + Vector3.UnitY * EyeHeight;
        var length = settings.MaxConnectionLength == 0 ? AnyDistance : settings.MaxConnectionLength;
        if (settings.CloseRaycast || settings.AllowMerge)
        {
            eye -= ahead * StepBack;
            length += StepBack;
        }
        var direction = Vector3.Transform(
            ahead,
            Quaternion.CreateFromAxisAngle(node.Transform.Right, float.DegreesToRadians(settings.Angle)));
        return PhysicsWorld.Of(node.Host).FindAlong(eye, direction, length, Layers.Mask(Layers.TrafficNode))
            .Select(collider => collider.Get<TrafficNode>()).OfType<TrafficNode>().Where(found => found != node);
    }
}
