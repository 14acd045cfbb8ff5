using Streethaul.Sim.Roads;

namespace Streethaul.Sim.Pedestrians;

public static class DestinationNodeUtils
{
    /// <summary>Returns a random point in the node's area, so that pedestrians don't all walk on the same line.</summary>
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

    /// <summary>Returns a random offset within a square, although the shape is called a circle.</summary>
    static Vector3 GetOffset(XorShift random, float width)
    {
        var x = random.NextFloat(-width, width);
        random.NextFloat(); // skips the draw for the height, which is always 0
        var z = random.NextFloat(-width, width);
        return new Vector3(x, 0, z);
    }
}
