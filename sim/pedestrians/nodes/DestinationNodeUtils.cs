using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

public static class DestinationNodeUtils
{
    /// <summary>A point in the node's area, so that people don't all walk the same line.</summary>
    public static Vector3 GetDestination(XorShift random, in NodeSettingsComponent node, in LocalToWorld place)
    {
        if (!node.HasMovementRandomOffset)
            return place.Position;
        return node.NodeShapeType switch
        {
            NodeShapeType.Circle => place.Position + GetOffset(random, node.MaxPathWidth),
            NodeShapeType.Square or NodeShapeType.Rectangle =>
                VantrelMathematicsExtension.GetRandomPointInRectangle(
                    random,
                    place.Position,
                    place.Rotation,
                    node.MaxPathWidth,
                    node.Height),
            _ => place.Position,
        };
    }

    /// <summary>Within a square, whatever the shape is called.</summary>
    static Vector3 GetOffset(XorShift random, float width)
    {
        float x = random.NextFloat(-width, width);
        random.NextFloat(); // the height's, which is always 0
        float z = random.NextFloat(-width, width);
        return new Vector3(x, 0, z);
    }
}
