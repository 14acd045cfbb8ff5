namespace Streethaul.Sim.Roads;

/// <summary>Builds a roundabout between the ends of existing roads.</summary>
public static class RoundaboutFromNodes
{
    const float LeastInnerRadius = 5;
    const float LeastRoadLength = 5; // metres from an entrance to the ring

    /// <summary>How much the roads' directions have to differ. Two roads at an angle of 4 degrees reach this value.</summary>
    const float LeastSpread = 0.001f;

    /// <summary>Creates an entrance for each of the nodes, and merges the two if <see cref="Roundabout.MergeNodes"/> is set.</summary>
    public static void BuildFromSelectedNodes(this Roundabout roundabout, IReadOnlyList<TrafficNode> selectedNodes)
    {
        if (selectedNodes.Count == 0)
            return;
        roundabout.CurrentGenerationType = Roundabout.GenerationType.Custom;
        roundabout.Type = Roundabout.RoundaboutType.DoubleInnerNodes;
        if (roundabout.CurrentCenterType == Roundabout.CenterType.Calculate)
            roundabout.Transform.Position = roundabout.CalculateCenterByPerpendiculars(selectedNodes);
        if (roundabout.CalculateRadius)
            FitRadius(roundabout, selectedNodes);

        TrafficNode[] nodes = [.. selectedNodes.OrderBy(node => GetAngle(roundabout, node))];
        var creator = roundabout.Creator;
        var sameWidth = nodes.All(node => node.LaneWidth == nodes[0].LaneWidth);
        if (sameWidth)
            creator.customLaneWidth = nodes[0].LaneWidth;
        roundabout.EntranceNodeCount = nodes.Length;
        roundabout.Clear();
        for (var i = 0; i < nodes.Length; i++)
        {
            var entrance = roundabout.EntranceNodes[i];
            var angle = GetAngle(roundabout, nodes[i]);
            entrance.InitialCircuralPosition = (angle < 0 ? angle + 360 : angle) / 360;
            // Merged nodes must have the same position.
            var distance = Vector3.Distance(nodes[i].Transform.Position, roundabout.Transform.Position);
            entrance.AdditiveOffset = roundabout.MergeNodes ? distance - roundabout.OuterRadius : 0;
            CopyRoad(creator, nodes[i], entrance);
        }
        roundabout.PlaceRing();
        roundabout.BuildNodesAndPaths();
        if (roundabout.MergeNodes)
            Merge(roundabout, nodes);
        creator.UpdateCrosswalk(includeConnection: true);
    }

    /// <summary>The node's direction from the middle, from -180 to 180 degrees.</summary>
    static float GetAngle(Roundabout roundabout, TrafficNode node)
    {
        var position = roundabout.Transform.ToLocal(node.Transform.Position);
        return Rotations.Degrees(MathF.Atan2(position.Z, position.X));
    }

    static void FitRadius(Roundabout roundabout, IReadOnlyList<TrafficNode> nodes)
    {
        var distance = nodes.Min(node => Vector3.Distance(node.Transform.Position, roundabout.Transform.Position));
        if (MathF.Abs(roundabout.OuterRadius - distance) < 0.1f)
            return;
        roundabout.OuterRadius = distance;
        var inner = distance - Math.Max(LeastRoadLength, roundabout.InnerLaneWidth * roundabout.InnerLaneCount);
        roundabout.InnerRadius = Math.Max(inner, LeastInnerRadius);
    }

    static void CopyRoad(RoadSegmentCreator creator, TrafficNode node, Roundabout.EntranceNodeData entrance)
    {
        entrance.CustomLaneCount = node.LaneCount == creator.laneCount ? 0 : node.LaneCount;
        entrance.CustomLaneWidth = node.LaneWidth == creator.customLaneWidth ? 0 : node.LaneWidth;
        entrance.DividerWidth = node.DividerWidth;
        if (!node.IsOneWay)
            entrance.RoadType = Roundabout.RoadType.Default;
        // Cars arrive where a one-way road ends, so there they enter the roundabout.
        else
            entrance.RoadType = node.IsEndOfOneWay ? Roundabout.RoadType.OnewayIn : Roundabout.RoadType.OnewayOut;
    }

    static void Merge(Roundabout roundabout, TrafficNode[] nodes)
    {
        for (var i = 0; i < nodes.Length; i++)
        {
            var entrance = roundabout.GetEntranceNode(i)!;
            entrance.SetMerge(nodes[i], auto: false);
            roundabout.Creator.SetCrosswalkEnabledState(entrance, nodes[i].HasCrosswalk);
        }
    }

    /// <summary>The point nearest to the centre lines of all roads.</summary>
    internal static Vector3 CalculateCenterByPerpendiculars(this Roundabout roundabout, IReadOnlyList<TrafficNode> nodes)
    {
        if (nodes.Count < 2)
            return roundabout.Transform.Position;
        Matrix4x4 sum = default;
        sum.M44 = 1;
        var target = Vector3.Zero;
        foreach (var node in nodes)
        {
            // This matrix keeps only the part of a vector that lies across the road.
            var d = node.Transform.Forward;
            var across = new Matrix4x4(
                1 - d.X * d.X, -d.X * d.Y, -d.X * d.Z, 0,
                -d.Y * d.X, 1 - d.Y * d.Y, -d.Y * d.Z, 0,
                -d.Z * d.X, -d.Z * d.Y, 1 - d.Z * d.Z, 0,
                0, 0, 0, 0);
            sum += across;
            target += Vector3.Transform(node.Transform.Position, across);
        }
        // The centre lines of opposite roads coincide, so there is no single nearest point.
        var areParallel = sum.GetDeterminant() < LeastSpread * MathF.Pow(nodes.Count, 3);
        if (!areParallel && Matrix4x4.Invert(sum, out var inverse))
            return Vector3.Transform(target, inverse);
        var mean = Vector3.Zero;
        foreach (var node in nodes)
            mean += node.Transform.Position / nodes.Count;
        return mean;
    }
}
