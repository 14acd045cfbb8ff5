namespace Streethaul.Tiles;

/// <summary>Holds a random colour for each cell of <see cref="NeighborGrid"/>, to draw the grid while debugging.</summary>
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
