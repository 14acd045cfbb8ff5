namespace Streethaul.Sim.Roads;

/// <param name="HasNodes">Whether people can stand at its ends.</param>
/// <param name="IsCrossed">Whether they may cross.</param>
/// <param name="Height">Length of rectangular ends; 0 keeps the present one.</param>
/// <param name="Offset">See <see cref="TrafficNodeCrosswalk.CrossWalkOffset"/>.</param>
readonly record struct CrosswalkForm(bool HasNodes, bool IsCrossed, NodeShapeType Shape, float Width, float Height, Vector3 Offset);

/// <summary>Places the two ends of a crosswalk on the edges of its road.</summary>
public static class CrosswalkPlacing
{
    const float SamePlaceSquared = 1e-10f;

    /// <summary>All kinds of pieces lay their crosswalks by this method, so none forgets a part of the settings.</summary>
    internal static void Lay(this TrafficNodeCrosswalk crosswalk, TrafficNode trafficNode, in CrosswalkForm form)
    {
        crosswalk.SwitchConnectionState(form.IsCrossed);
        crosswalk.SwitchEnabledState(form.HasNodes);
        crosswalk.SetType(form.Shape);
        crosswalk.SetCustomWidth(form.Width, form.Height);
        crosswalk.CrossWalkOffset = form.Offset;
        crosswalk.SetCrosswalkPosition(trafficNode);
    }

    /// <summary>
    /// Offset from the node to one end of the crosswalk, along the node's axes. Side -1 is that of the inner lanes, +1 that of the external
    /// ones.
    /// </summary>
    public static Vector3 GetOffset(this TrafficNodeCrosswalk crosswalk, TrafficNode trafficNode, int side) =>
        crosswalk.CrossWalkOffset with { X = (crosswalk.CrossWalkOffset.X + trafficNode.CalculatedRouteWidth) * side };

    public static void SetCrosswalkPosition(this TrafficNodeCrosswalk crosswalk, TrafficNode trafficNode)
    {
        Place(crosswalk.pedestrianNode1, side: -1);
        Place(crosswalk.pedestrianNode2, side: 1);

        void Place(PedestrianNode? end, int side)
        {
            if (!end.Exists())
                return;
            var target =
                trafficNode.Transform.Position + Vector3.Transform(crosswalk.GetOffset(trafficNode, side), trafficNode.Transform.Rotation);
            if (Vector3.DistanceSquared(end.Transform.Position, target) >= SamePlaceSquared)
                end.Transform.Position = target;
        }
    }

    public static void SetCrosswalkPosition(this TrafficNodeCrosswalk crosswalk)
    {
        if (crosswalk.TrafficNode is { } trafficNode)
            crosswalk.SetCrosswalkPosition(trafficNode);
    }

    public static void UpdateCrosswalkPosition(this TrafficNodeCrosswalk crosswalk) => crosswalk.SetCrosswalkPosition();

    /// <summary>Inverse means that the offset was measured from a node that looks in the opposite direction.</summary>
    public static void SetCrosswalkOffset(this TrafficNodeCrosswalk crosswalk, Vector3 offset, bool inverse) =>
        crosswalk.CrossWalkOffset = inverse ? Mirrored(offset) : offset;

    public static void SyncPositionToMerge(this TrafficNodeCrosswalk crosswalk)
    {
        if (crosswalk.MergeCrosswalk is not { } partner)
            return;
        partner.CrossWalkOffset = Mirrored(crosswalk.CrossWalkOffset);
        partner.SetCrosswalkPosition();
    }

    public static void SyncPositionFromMerge(this TrafficNodeCrosswalk crosswalk)
    {
        if (crosswalk.MergeCrosswalk is not { } partner)
            return;
        crosswalk.CrossWalkOffset = Mirrored(partner.CrossWalkOffset);
        crosswalk.SetCrosswalkPosition();
    }

    static Vector3 Mirrored(Vector3 offset) => offset with { Z = -offset.Z };
}
