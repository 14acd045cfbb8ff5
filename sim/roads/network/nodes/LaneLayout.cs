namespace Streethaul.Sim.Roads;

/// <summary>
/// Where the lanes of one road end lie beside its centre line, seen from a node that looks out of its own road piece.
/// Own lanes lead into the piece and lie to the node's left, external lanes lead out of it and lie to the node's right.
/// Offsets are metres to the node's right. Lane 0 of each side is next to the centre.
/// </summary>
public readonly record struct LaneLayout(int Own, int External, float LaneWidth, float DividerWidth, bool IsOneWay, bool IsEndOfOneWay)
{
    public int Total
    {
        get
        {
            if (!IsOneWay)
                return Own + External;
            return IsEndOfOneWay ? External : Own;
        }
    }

    public float HalfWidth => (LaneWidth * Total + (IsOneWay ? 0 : DividerWidth)) * 0.5f;

    public float OwnOffset(int lane)
    {
        if (IsOneWay)
            return AcrossRoad(lane, IsEndOfOneWay);
        return Own == External
            ? -BesideCentre(lane, LaneWidth, DividerWidth)
            : AcrossRoad(lane + External, flipped: false) - DividerWidth * 0.5f;
    }

    public float ExternalOffset(int lane)
    {
        if (IsOneWay)
            return AcrossRoad(lane, IsEndOfOneWay);
        return Own == External
            ? BesideCentre(lane, LaneWidth, DividerWidth)
            : AcrossRoad(External - 1 - lane, flipped: false) + DividerWidth * 0.5f;
    }

    /// <summary>Offset of a lane if those of both sides are counted together, from the node's right, or from its left if flipped.</summary>
    public float AcrossRoad(int lane, bool flipped)
    {
        var offset = Centred(lane, Total, LaneWidth);
        return flipped ? offset : -offset;
    }

    /// <summary>Distance of a lane from the centre line of a two-way road.</summary>
    public static float BesideCentre(int lane, float laneWidth, float dividerWidth) =>
        laneWidth * 0.5f + laneWidth * lane + dividerWidth * 0.5f;

    /// <summary>Offset of one of several lanes that lie evenly about a line.</summary>
    public static float Centred(int lane, int count, float laneWidth) => laneWidth * (lane - (count - 1) * 0.5f);
}
