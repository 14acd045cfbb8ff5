namespace Streethaul.Sim.Roads;

/// <summary>Calculates the positions of a roundabout's entrances, and of the nodes of its ring.</summary>
public static class RoundaboutLayout
{
    internal static void SpreadEntrances(this Roundabout roundabout)
    {
        var half = roundabout.BaseCircularOffset * 0.5f;
        for (var i = 0; i < roundabout.EntranceNodeCount; i++)
        {
            var position = half + Roundabout.Clamp(half + roundabout.StepOffset * i);
            roundabout.EntranceNodes[i].InitialCircuralPosition = position >= 1 ? position - 1 : position;
        }
        roundabout.PlaceRing();
    }

    /// <summary>Adds entrances where there is most room, or removes the last ones. All others stay where they are.</summary>
    internal static void ChangeNodeCount(this Roundabout roundabout)
    {
        var (entrances, ring) = (roundabout.EntranceNodes, roundabout.InnerNodes);
        if (entrances.Count > 0 && ring.Count > 0)
            roundabout.Creator.SpreadSwitches(ring.Count / entrances.Count + 1, roundabout.CircleInnerNodeCount + 1);
        while (entrances.Count < roundabout.EntranceNodeCount)
            entrances.Add(new() { InitialCircuralPosition = GetMiddleOfWidestGap(roundabout) });
        entrances.RemoveRange(roundabout.EntranceNodeCount, entrances.Count - roundabout.EntranceNodeCount);
        while (ring.Count < roundabout.InnerNodeCount)
            ring.Add(new());
        ring.RemoveRange(roundabout.InnerNodeCount, ring.Count - roundabout.InnerNodeCount);
        roundabout.PlaceRing();
    }

    static float GetMiddleOfWidestGap(Roundabout roundabout)
    {
        if (roundabout.EntranceNodes.Count == 0)
            return 0;
        var (gap, entrance) = roundabout.GetNeighbours().Max(pair => (GetGap(roundabout, pair.Entrance, pair.Next), pair.Entrance));
        return Roundabout.Clamp(roundabout.EntranceNodes[entrance].CircularPosition + gap / 2);
    }

    /// <summary>Places the nodes of the ring on both sides of each entrance, or a single one halfway to the next entrance.</summary>
    internal static void PlaceRing(this Roundabout roundabout)
    {
        var ring = roundabout.InnerNodes;
        foreach (var (entrance, next) in roundabout.GetNeighbours())
        {
            var position = roundabout.EntranceNodes[entrance].CircularPosition;
            if (roundabout.Type == Roundabout.RoundaboutType.SingleInnerNode)
            {
                ring[entrance].InitialCircuralPosition = Roundabout.Clamp(position + GetGap(roundabout, entrance, next) / 2);
                continue;
            }
            var nextPosition = roundabout.EntranceNodes[next].CircularPosition;
            ring[entrance * 2].InitialCircuralPosition = Roundabout.Clamp(position + roundabout.InnerBaseOffset);
            ring[entrance * 2 + 1].InitialCircuralPosition = Roundabout.Clamp(nextPosition - roundabout.InnerBaseOffset);
        }
    }

    /// <summary>
    /// Joins nodes of the ring that are close together. If some no longer lie between their entrances, for example because one of these was
    /// moved past them, all are placed again. Otherwise cars would drive against the traffic there.
    /// </summary>
    internal static void CorrectRing(this Roundabout roundabout)
    {
        roundabout.JoinCloseRingNodes();
        if (Array.TrueForAll(roundabout.GetNeighbours(), pair => IsRingBetween(roundabout, pair.Entrance, pair.Next)))
            return;
        roundabout.InnerNodes.ForEach(static node => node.AdditiveCircuralPosition = 0);
        roundabout.PlaceRing();
        roundabout.JoinCloseRingNodes();
    }

    /// <summary>Whether the ring's nodes between two entrances lie there, one after the other in the direction of traffic.</summary>
    static bool IsRingBetween(Roundabout roundabout, int entrance, int next)
    {
        var count = roundabout.CircleInnerNodeCount;
        var first = GetDistance(roundabout.InnerNodes[entrance * count]);
        var last = GetDistance(roundabout.InnerNodes[entrance * count + count - 1]);
        return first <= last && last <= GetGap(roundabout, entrance, next);

        float GetDistance(Roundabout.NodeData node) =>
            Roundabout.Clamp(node.CircularPosition - roundabout.EntranceNodes[entrance].CircularPosition);
    }

    /// <summary>Moves the ring's two nodes between two entrances to the same place, if they are close together.</summary>
    static void JoinCloseRingNodes(this Roundabout roundabout)
    {
        if (roundabout.Type != Roundabout.RoundaboutType.DoubleInnerNodes)
            return;
        foreach (var (entrance, next) in roundabout.GetNeighbours())
        {
            var first = roundabout.InnerNodes[entrance * 2];
            var second = roundabout.InnerNodes[entrance * 2 + 1];
            // Negative if the entrances are so close that each node lies behind the other.
            var apart = GetGap(roundabout, entrance, next)
                - GetOffset(roundabout.EntranceNodes[entrance].CircularPosition, first.InitialCircuralPosition)
                - GetOffset(second.InitialCircuralPosition, roundabout.EntranceNodes[next].CircularPosition);
            if (apart * roundabout.CircleLength < roundabout.MinArcLength)
                first.InitialCircuralPosition = second.InitialCircuralPosition =
                    Roundabout.Clamp(first.InitialCircuralPosition + apart / 2);
        }
    }

    /// <summary>
    /// Pairs each entrance with the next one in the direction of traffic. Their order in the list is another one if one of them was moved
    /// past others.
    /// </summary>
    internal static (int Entrance, int Next)[] GetNeighbours(this Roundabout roundabout)
    {
        int[] order = [.. Enumerable.Range(0, roundabout.EntranceNodes.Count).OrderBy(i => roundabout.EntranceNodes[i].CircularPosition)];
        return [.. order.Zip(order.Skip(1).Concat(order))];
    }

    /// <summary>From an entrance to the next one, as part of a full turn.</summary>
    static float GetGap(Roundabout roundabout, int entrance, int next) => entrance == next ? 1
        : Roundabout.Clamp(roundabout.EntranceNodes[next].CircularPosition - roundabout.EntranceNodes[entrance].CircularPosition);

    /// <summary>The short way from one position to another. It is negative against the traffic.</summary>
    static float GetOffset(float from, float to) => MathF.IEEERemainder(to - from, 1);

    // ---- changes by hand ----

    /// <summary>Whether an entrance can be moved there. Between its road and the next ones has to be room for crosswalks.</summary>
    public static bool HasRoom(this Roundabout roundabout, int index, float newNormalizedPos) =>
        Enumerable.Range(0, roundabout.EntranceNodeCount).All(i => i == index
            || MathF.Abs(GetOffset(roundabout.EntranceNodes[i].CircularPosition, newNormalizedPos)) * MathF.Tau * roundabout.OuterRadius
                > GetHalfWidth(roundabout, i) + GetHalfWidth(roundabout, index));

    static float GetHalfWidth(Roundabout roundabout, int index) =>
        roundabout.GetEntranceNode(index)!.CalculatedRouteWidth + roundabout.Creator.Crosswalks.customCrossWalkOffset.X;

    public static void UpdateEntrancePosition(this Roundabout roundabout, int index, float newNormalizedPos)
    {
        if (index < 0 || index >= roundabout.EntranceNodes.Count)
            return;
        roundabout.EntranceNodes[index].InitialCircuralPosition = newNormalizedPos;
        roundabout.CurrentGenerationType = Roundabout.GenerationType.Custom;
        if (roundabout.MoveInnerNodes)
            roundabout.PlaceRing();
        roundabout.UpdateNodes(clear: true);
    }

    public static void SetEntranceRotationY(this Roundabout roundabout, int index, float yRotation)
    {
        if (index < 0 || index >= roundabout.EntranceNodes.Count)
            return;
        roundabout.CurrentGenerationType = Roundabout.GenerationType.Custom;
        roundabout.EntranceNodes[index].AdditiveRotation = yRotation;
        roundabout.UpdateNodes(clear: true);
    }

    /// <summary>Widens the gap between the ring's nodes at every entrance. The nodes move at the next update.</summary>
    public static void ChangeInnerOffset(this Roundabout roundabout, float delta)
    {
        if (roundabout.Type != Roundabout.RoundaboutType.DoubleInnerNodes)
            return;
        for (var i = 0; i < roundabout.InnerNodes.Count; i++)
        {
            var node = roundabout.InnerNodes[i];
            node.InitialCircuralPosition = Roundabout.Clamp(node.InitialCircuralPosition + (i % 2 == 0 ? delta : -delta));
        }
    }

    public static void ClearOffsets(this Roundabout roundabout)
    {
        foreach (var node in roundabout.InnerNodes)
            node.AdditiveCircuralPosition = 0;
        foreach (var entrance in roundabout.EntranceNodes)
        {
            entrance.AdditiveCircuralPosition = 0;
            entrance.AdditiveOffset = 0;
            entrance.AdditiveRotation = 0;
        }
        roundabout.UpdateNodes(clear: true);
    }
}
