using System.Numerics;

namespace Streethaul.Features;

/// <summary>
/// A street exactly as the map has it. Routes of the directions service follow these lines, even where the game's road is rounded or merged
/// with another.
/// </summary>
public sealed class StreetTrace(Vector3[] points) : Feature(points)
{
    public static readonly FeatureSlot Slot = FeatureSlot.Of<StreetTrace>();

    public override FeatureType GetFeatureType => FeatureType.Line;
    public override Edge[]? GetFeatureEdges() => null;
}
