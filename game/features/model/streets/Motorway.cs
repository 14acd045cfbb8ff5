namespace Streethaul.Features;

/// <summary>A road of the class "motorway": wider, with its own spacing of what stands beside it.</summary>
public sealed class Motorway(Line line, float roadWidth) : Road(line, roadWidth)
{
    public new static readonly FeatureSlot Slot = FeatureSlot.Of<Motorway>();

    private protected override SpawnSpacing SideSpacing => SpawnSpacing.Motorway;
}
