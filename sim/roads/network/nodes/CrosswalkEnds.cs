/*
 * Treats the two ends of a crosswalk as one thing. Setters write to both ends through GetEnds,
 * which leaves out missing ones, so a crosswalk with one end or none is accepted. Getters read a
 * single end and rely on the setters having kept the two alike, so an end changed on its own goes
 * unnoticed. The overloads on a traffic node forward to its crosswalk and answer null or -1 if it
 * has none.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Properties that both ends of a crosswalk share: their shape and their light.</summary>
public static class CrosswalkEnds
{
    /// <summary>End 0 lies beside the inner lanes, end 1 beside the external ones.</summary>
    public static PedestrianNode? GetCrosswalkNode(this TrafficNodeCrosswalk crosswalk, int index) => index switch
    {
        0 => crosswalk.pedestrianNode1,
        1 => crosswalk.pedestrianNode2,
        _ => null,
    };

    /// <summary>-1 for a node that is no end of this crosswalk.</summary>
    public static int GetCrosswalkNodeIndex(this TrafficNodeCrosswalk crosswalk, PedestrianNode node)
    {
        if (node == crosswalk.pedestrianNode1)
            return 0;
        return node == crosswalk.pedestrianNode2 ? 1 : -1;
    }

    public static PedestrianNode? GetCrosswalkNode(this TrafficNode node, int index) => node.TrafficNodeCrosswalk?.GetCrosswalkNode(index);

    public static int GetCrosswalkNodeIndex(this TrafficNode node, PedestrianNode end) =>
        node.TrafficNodeCrosswalk?.GetCrosswalkNodeIndex(end) ?? -1;

    /// <summary>A height of 0 keeps the current one.</summary>
    public static void SetCustomWidth(this TrafficNodeCrosswalk crosswalk, float width, float height)
    {
        foreach (var end in crosswalk.GetEnds())
        {
            end.MaxPathWidth = width;
            // Lay passes the height of its form on to here, so 0 lets a crosswalk be laid anew
            // without losing its height, whereas the width is overwritten in any case.
            if (height != 0)
                end.Height = height;
        }
    }

    /// <summary>
    /// Width and height are both 0 without a first end; the second end is not tried.
    /// </summary>
    public static (float Width, float Height) GetSize(this TrafficNodeCrosswalk crosswalk) =>
        crosswalk.pedestrianNode1 is { } end ? (end.MaxPathWidth, end.Height) : default;

    public static NodeShapeType GetShapeType(this TrafficNodeCrosswalk crosswalk) =>
        crosswalk.pedestrianNode1?.PedestrianNodeShapeType ?? default;

    public static void SetType(this TrafficNodeCrosswalk crosswalk, NodeShapeType type)
    {
        foreach (var end in crosswalk.GetEnds())
            end.PedestrianNodeShapeType = type;
    }

    /// <summary>
    /// Takes the first end that exists, so unlike GetSize it still answers from the second end if
    /// the first is missing.
    /// </summary>
    public static TrafficLightHandler? GetLight(this TrafficNodeCrosswalk crosswalk) =>
        crosswalk.GetEnds().FirstOrDefault()?.RelatedTrafficLightHandler;

    public static void SetLight(this TrafficNodeCrosswalk crosswalk, TrafficLightHandler? lightHandler)
    {
        foreach (var end in crosswalk.GetEnds())
            end.RelatedTrafficLightHandler = lightHandler;
    }

    static IEnumerable<PedestrianNode> GetEnds(this TrafficNodeCrosswalk crosswalk)
    {
        if (crosswalk.pedestrianNode1.Exists())
            yield return crosswalk.pedestrianNode1;
        if (crosswalk.pedestrianNode2.Exists())
            yield return crosswalk.pedestrianNode2;
    }
}
