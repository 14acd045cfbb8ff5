namespace Streethaul.Sim.Roads;

/// <summary>A position on the walkway between two nodes.</summary>
public readonly record struct PointOnWalkway(PedestrianNode A, PedestrianNode B, Vector3 Place);

/// <summary>Places the nodes of walkways, and moves and links them.</summary>
public static class PedestrianNodePlacing
{
    /// <summary>How close a node has to be to a walkway to be inserted into it, in metres.</summary>
    const float ConnectionReach = 1;

    // ---- the node at the pointer ----

    /// <summary>Creates a node that follows the pointer.</summary>
    public static void Create(this PedestrianNodeCreator creator, Ray cursor)
    {
        creator.Unselect();
        var position = AtHeight(cursor, 0) ?? Vector3.Zero;
        // It has no parent, because it isn't part of the walkways yet.
        creator.TempPedestrianNode =
            PedestrianNodeUtils.InstantiateTemplate(creator.Object.Scene, creator.pedestrianNodeTemplate, position);
        creator.TempPedestrianNode.MaxPathWidth = creator.TemplatePathWidth;
        if (creator.autoSnapPosition)
            creator.SnapToClosestGridPoint(creator.TempPedestrianNode);
    }

    public static void ClearTempNode(this PedestrianNodeCreator creator)
    {
        creator.TempPedestrianNode?.Object.DestroyNow();
        creator.TempPedestrianNode = null;
    }

    /// <summary>Moves the node to the pointer in steps of the grid. If the pointer is in the sky, the node stays where it is.</summary>
    public static void HandleCursor(this PedestrianNodeCreator creator, Ray cursor)
    {
        if (creator.TempPedestrianNode is not { } node || creator.GetCursorPosition(cursor) is not { } place)
            return;
        creator.SetNodeNewPosition(node, node.Transform.Position, place - node.Transform.Position);
    }

    /// <summary>Null if the pointer is in the sky.</summary>
    public static Vector3? GetCursorPosition(this PedestrianNodeCreator creator, Ray cursor)
    {
        if (!creator.autoAttachToSurface)
            return AtHeight(cursor, 0);
        var surfaces = creator.surfaceMask & ~Layers.Mask(Layers.PedestrianNode, Layers.TrafficNode);
        if (creator.attachType == PedestrianNodeCreator.AttachType.Mesh)
            return ShownSurface.Under(creator.Host, cursor, surfaces);
        return PhysicsWorld.Of(creator.Host).Raycast(cursor.Origin, cursor.Direction, SnapUtils.Unlimited, out var hit, surfaces)
            ? hit.Point
            : null;
    }

    static Vector3? AtHeight(Ray cursor, float height)
    {
        var distance = (height - cursor.Origin.Y) / cursor.Direction.Y;
        return float.IsFinite(distance) && distance >= 0 ? cursor.At(distance) : null;
    }

    /// <summary>
    /// Places the node that follows the pointer. If there is none, links the selected node with the one below the pointer.
    /// </summary>
    public static void Spawn(this PedestrianNodeCreator creator, Ray cursor)
    {
        if (creator.TempPedestrianNode is not { } node)
        {
            creator.ConnectWithSelected(cursor);
            return;
        }
        creator.TempPedestrianNode = null;
        node.Transform.SetParent(creator.Root);
        if (creator.SplitAngle > 0 && creator.FindConnectionAt(node.Transform.Position) is { } connection)
        {
            node.Transform.Position = connection.Place;
            creator.TryToSplitConnection(connection.A, connection.B, node);
        }
        creator.AddCreated(node);
        if (creator.AutoSelectFromNode)
            creator.Select([node]);
    }

    public static void ConnectWithSelected(this PedestrianNodeCreator creator, Ray cursor)
    {
        var connected = creator.SelectedNode?.HandleConnection(cursor, creator.allowConnectTrafficNode, creator.PointerRadius);
        if (creator.autoSelectConnectedNode && connected is not null)
            creator.SelectedNode = connected;
    }

    // ---- at a given position ----

    /// <summary>Creates a node at a position on the ground, and links it according to the settings.</summary>
    public static PedestrianNode Create(this PedestrianNodeCreator creator, Vector3 position)
    {
        var node =
            PedestrianNodeUtils.InstantiateTemplate(creator.Object.Scene, creator.pedestrianNodeTemplate, position, creator.Root);
        node.MaxPathWidth = creator.TemplatePathWidth;
        if (creator.autoSnapPosition)
            creator.SnapToClosestGridPoint(node);
        if (creator.SplitAngle > 0)
            SplitConnectionBelow(creator, node);
        creator.AddCreated(node);
        return node;
    }

    static void AddCreated(this PedestrianNodeCreator creator, PedestrianNode node)
    {
        if (creator.connectWithPreviousNode && creator.PreviousCreatedPedestrianNode is { } previous)
            previous.AddConnection(node);
        creator.PreviousCreatedPedestrianNode = node;
        creator.Add(node);
    }

    // ---- links between two nodes ----

    static void SplitConnectionBelow(PedestrianNodeCreator creator, PedestrianNode node)
    {
        var position = node.Transform.Position;
        foreach (var a in creator.allPedestrianNodes)
            foreach (var b in a.GetConnectedNodes())
            {
                var toNode = position - a.Transform.Position;
                var onwards = b.Transform.Position - position;
                if (Angles.Between(toNode, onwards) <= creator.SplitAngle && Vector3.Dot(toNode, onwards) > 0
                    && creator.TryToSplitConnection(a, b, node))
                {
                    return;
                }
            }
    }

    /// <summary>
    /// The nearest walkway within reach, and the position on it. Crosswalks are left out: with a node in the middle of a crosswalk,
    /// pedestrians would ignore its lights.
    /// </summary>
    public static PointOnWalkway? FindConnectionAt(this PedestrianNodeCreator creator, Vector3 place)
    {
        PointOnWalkway? nearest = null;
        var least = ConnectionReach;
        foreach (var a in creator.allPedestrianNodes)
            foreach (var b in a.GetConnectedNodes())
            {
                if (!a.HasDoubleConnection(b) || a.ConnectedTrafficNode is { } road && road == b.ConnectedTrafficNode)
                    continue;
                var point = Math3d.ProjectPointOnLineSegment(a.Transform.Position, b.Transform.Position, place);
                if (Vector3.Distance(point, place) >= least || point == a.Transform.Position || point == b.Transform.Position)
                    continue;
                least = Vector3.Distance(point, place);
                nearest = new(a, b, point);
            }
        return nearest;
    }

    /// <summary>Leads a walkway through the new node. A link in only one direction isn't changed.</summary>
    public static bool TryToSplitConnection(this PedestrianNodeCreator creator, PedestrianNode a, PedestrianNode b, PedestrianNode newNode)
    {
        if (!a.HasDoubleConnection(b))
            return false;
        a.RemoveConnection(b);
        a.AddConnection(newNode);
        b.AddConnection(newNode);
        return true;
    }

    /// <summary>Removes links that exist in only one direction.</summary>
    public static void ClearPartialConnection(this PedestrianNodeCreator creator)
    {
        var cleaned = 0;
        foreach (var node in creator.allPedestrianNodes)
            foreach (var connected in node.GetConnectedNodes().Where(node.CanConnectBeOneway))
            {
                node.RemoveConnection(connected);
                cleaned++;
            }
        Log.Info($"{cleaned} partial connections have been cleaned.");
    }

    // ---- moving ----

    /// <summary>Moves the node by whole steps of the grid, but up or down by any distance.</summary>
    public static void SetNodeNewPosition(this PedestrianNodeCreator creator, PedestrianNode node, Vector3 oldPosition, Vector3 offset)
    {
        var step = creator.autoSnapPosition ? creator.snapValue : 0;
        MathUtilMethods.CustomRoundOffsetVectorValue(ref oldPosition, offset, step, includeYAxis: false);
        node.Transform.Position = oldPosition;
    }

    public static void MoveMultipleSelectedNodesPosition(this PedestrianNodeCreator creator, Vector3 offset)
    {
        foreach (var node in creator.SelectedPedestrianNodes)
            creator.SetNodeNewPosition(node, node.Transform.Position, offset);
    }

    public static void SnapToClosestGridPoint(this PedestrianNodeCreator creator, PedestrianNode node)
    {
        var position = node.Transform.Position;
        MathUtilMethods.CustomRoundVectorValue(ref position, creator.snapValue);
        node.Transform.Position = position;
    }

    public static void SnapSelectedToClosestGridPoint(this PedestrianNodeCreator creator)
    {
        foreach (var node in creator.GetSelected())
            creator.SnapToClosestGridPoint(node);
    }
}
