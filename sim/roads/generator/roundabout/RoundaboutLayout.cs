namespace Streethaul.Sim.Roads;

/// <summary>Calculates the positions of a roundabout's entrances, and of the nodes of its ring.</summary>
public static class RoundaboutLayout
{
    internal static void SpreadEntrances(this Roundabout roundabout)
    {
        var half = roundabout.BaseCircularOffset * 0.5f;
        for (var i = 0; i < roundabout.EntranceNodeCount; i++)
        {
            var entrance = roundabout.EntranceNodes[i];
            var position = half + Roundabout.Clamp(half + roundabout.StepOffset * i);
            entrance.InitialCircuralPosition = position >= 1 ? position - 1 : position;
            roundabout.SetRingPositions(i, entrance.InitialCircuralPosition + entrance.AdditiveCircuralPosition);
        }
    }

    /// <summary>Places the nodes of the ring on both sides of an entrance, or a single one halfway to the next entrance.</summary>
    internal static void SetRingPositions(this Roundabout roundabout, int entranceIndex, float position)
    {
        var ring = roundabout.InnerNodes;
        if (roundabout.Type == Roundabout.RoundaboutType.SingleInnerNode)
        {
            ring[entranceIndex].InitialCircuralPosition = Roundabout.Clamp(position + roundabout.StepOffset / 2);
            return;
        }
        var after = entranceIndex * 2;
        var before = (after - 1 + ring.Count) % ring.Count;
        ring[after].InitialCircuralPosition = Roundabout.Clamp(position + roundabout.InnerBaseOffset);
        ring[before].InitialCircuralPosition = Roundabout.Clamp(position - roundabout.InnerBaseOffset);
    }

    /// <summary>
    /// Moves the ring's two nodes between an entrance and the previous one to the same place, if they are close together.
    /// </summary>
    internal static void JoinCloseRingNodes(this Roundabout roundabout, int entranceIndex)
    {
        if (roundabout.Type != Roundabout.RoundaboutType.DoubleInnerNodes)
            return;
        var count = roundabout.InnerNodes.Count;
        var second = (entranceIndex * 2 - 1 + count) % count;
        var node2 = roundabout.InnerNodes[second];
        var node1 = roundabout.InnerNodes[(second - 1 + count) % count];
        var start = node1.InitialCircuralPosition;
        var end = node2.InitialCircuralPosition;
        var haveSwapped = end < start && start - end < 0.4f;
        if (end < start && !haveSwapped)
            end += 1;
        if (!haveSwapped && (end - start) * roundabout.CircleLength >= roundabout.MinArcLength)
            return;
        node1.InitialCircuralPosition = node2.InitialCircuralPosition = Roundabout.Clamp((start + end) / 2);
    }

    // ---- changes by hand ----

    public static void UpdateEntrancePosition(this Roundabout roundabout, int index, float newNormalizedPos)
    {
        if (index < 0 || index >= roundabout.EntranceNodes.Count)
            return;
        var entrance = roundabout.EntranceNodes[index];
        entrance.InitialCircuralPosition = newNormalizedPos;
        roundabout.CurrentGenerationType = Roundabout.GenerationType.Custom;
        if (roundabout.MoveInnerNodes)
        {
            roundabout.SetRingPositions(index, newNormalizedPos + entrance.AdditiveCircuralPosition);
            roundabout.JoinCloseRingNodes(index);
            roundabout.JoinCloseRingNodes(index + 1);
        }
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
