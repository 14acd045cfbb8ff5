namespace Streethaul.Sim.Samples.Demos;

/// <summary>The settings that a grid and its tiles have in common.</summary>
public sealed class TileSettings : AssetRecord
{
    /// <summary>Side length of a cell in metres.</summary>
    public float tileSize = 10;
}
