namespace Streethaul.Tiles;

/// <summary>A colour for each cell of the grid in which a tile's features find their neighbours.</summary>
public sealed class TileFeatureNeighborsDebug : SceneComponent
{
    public TileConfiguration tileConfiguration = new();
    public Color[] debugColors = [];

    protected override void Wake()
    {
        debugColors = new Color[tileConfiguration.tileSubdivisions * tileConfiguration.tileSubdivisions];
        foreach (ref var color in debugColors.AsSpan())
            color = new Color(Host.Random.NextSingle(), Host.Random.NextSingle(), Host.Random.NextSingle());
    }
}
