namespace Streethaul.Sim.Samples.Demos;

/// <summary>What a click on the grid does.</summary>
public enum PlacingType
{
    None = 0,
    Add = 1,
    Remove = 2,
    VariantSelection = 3,
    Custom = 4,
}
