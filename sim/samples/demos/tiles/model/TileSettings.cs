namespace Streethaul.Sim.Samples.Demos;

/// <summary>What all tiles of a grid share with it.</summary>
public sealed class TileSettings : AssetRecord
{
    /// <summary>The edge of a cell, in metres.</summary>
    public float tileSize = 10;
}
