namespace Streethaul.Sim.Roads;

/// <summary>Finds the neighbours of a walkway's node by searching along the node's axes.</summary>
public static class PedestrianSearch
{
    public const float CONNECTION_RAY_LENGTH = 500; // metres
    const float TrafficNodeReach = 0.5f;

    static readonly int pedestrianLayers = Layers.Mask(Layers.PedestrianNode);
    static readonly int trafficLayers = Layers.Mask(Layers.TrafficNode);

    /// <summary>The directions in the world in which a node searches; zero instead of those in which it doesn't.</summary>
    public struct ConnectionDirectionSettings
    {
        public Vector3 LeftHorizontal, RightHorizontal, LeftVertical, RightVertical;
    }

    public static ConnectionDirectionSettings GetConnectionDirectionSettings(this PedestrianNode node)
    {
        return new ConnectionDirectionSettings
        {
            LeftHorizontal = Direction(node.leftHorizontal, -Vector3.UnitX),
            RightHorizontal = Direction(node.rightHorizontal, Vector3.UnitX),
            LeftVertical = Direction(node.leftVertical, -Vector3.UnitZ),
            RightVertical = Direction(node.rightVertical, Vector3.UnitZ),
        };

        Vector3 Direction(bool isOn, Vector3 axis) => isOn ? Vector3.Transform(axis, node.Transform.Rotation) : Vector3.Zero;
    }

    /// <summary>
    /// Searches for neighbours, and replaces the links that the last search has found. If nodes were created or moved in the same frame,
    /// call <see cref="PhysicsWorld.Sync"/> first.
    /// </summary>
    public static void ConnectButton(this PedestrianNode node)
    {
        node.ClearAutoConnection();
        ConnectAll(node, editorConnection: true, autoConnect: true, list: null);
    }

    /// <summary>
    /// Searches in all directions that are enabled on the node. Adds what it finds to the list, and links it only if requested.
    /// </summary>
    public static void ConnectDirections(this PedestrianNode node, List<PedestrianNode> list, bool autoConnect) =>
        ConnectAll(node, editorConnection: false, autoConnect, list);

    static void ConnectAll(PedestrianNode node, bool editorConnection, bool autoConnect, List<PedestrianNode>? list)
    {
        var directions = node.GetConnectionDirectionSettings();
        node.Connect(directions.LeftHorizontal, editorConnection, autoConnect, list);
        node.Connect(directions.RightHorizontal, editorConnection, autoConnect, list);
        node.Connect(directions.LeftVertical, editorConnection, autoConnect, list);
        node.Connect(directions.RightVertical, editorConnection, autoConnect, list);
    }

    /// <summary>
    /// Finds the nearest node in a direction. A link is added only from this node; the other node adds the link back in its own search.
    /// `editorConnection` also links the nodes that overlap this one.
    /// </summary>
    public static void Connect(
        this PedestrianNode node,
        Vector3 direction,
        bool editorConnection,
        bool autoConnect,
        List<PedestrianNode>? list)
    {
        if (direction == Vector3.Zero)
            return;
        var physics = PhysicsWorld.Of(node.Host);
        var origin = node.Transform.Position;
        var radius = node.Get<CapsuleCollider>()?.Radius ?? 0;
        if (editorConnection)
            ConnectOverlapping(node, physics, origin, radius);

        // The ray starts outside the node's own capsule, which it would hit first.
        var start = origin + direction * (radius + 0.01f);
        if (!physics.Raycast(start, direction, CONNECTION_RAY_LENGTH, out var hit, pedestrianLayers))
            return;
        if (hit.Collider.Get<PedestrianNode>() is not { } found || found == node || node.ConnectedTo(found))
            return;
        if (autoConnect)
            node.AddAutoNode(found);
        list.TryToAdd(found);
    }

    static void ConnectOverlapping(PedestrianNode node, PhysicsWorld physics, Vector3 origin, float radius)
    {
        List<Collider> near = [];
        physics.FindInBall(origin, radius, near, pedestrianLayers);
        foreach (var collider in near)
            if (collider.Get<PedestrianNode>() is { } found)
                node.AddAutoNode(found);
    }

    public static void AttachToTrafficNode(this PedestrianNode node)
    {
        List<Collider> near = [];
        PhysicsWorld.Of(node.Host).FindInBall(node.Transform.Position, TrafficNodeReach, near, trafficLayers);
        if (near.Select(collider => collider.Get<TrafficNode>()).FirstOrDefault(found => found is not null) is { } trafficNode)
            node.ConnectedTrafficNode = trafficNode;
    }
}
