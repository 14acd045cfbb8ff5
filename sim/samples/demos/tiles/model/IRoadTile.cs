namespace Streethaul.Sim.Samples.Demos;

/// <summary>What neighbours ask a tile, or the preview of one.</summary>
public interface IRoadTile
{
    ConnectDirection CurrentFlags { get; }
    RecalculationType Type { get; }

    /// <summary>Of the templates. Only tiles of one page fit their shapes to each other.</summary>
    int Page { get; }
}
