using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A street exactly as the map draws it. Routes follow these lines, also where the built street is rounded or merged with another.
/// </summary>
public sealed class StreetTrace(Vector3[] points) : Feature(points)
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<StreetTrace>();

    public override FeatureType GetFeatureType => FeatureType.Line;
    public override Edge[]? GetFeatureEdges() => null;
}
