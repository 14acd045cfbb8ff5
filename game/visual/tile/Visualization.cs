using System.Collections;

namespace Streethaul.Visual;

/// <summary>Base of the classes that show one kind of feature of a whole tile, and of the route on the minimap.</summary>
public abstract class Visualization(bool blockVisualization)
{
    /// <summary>Index of this object in its manager's list.</summary>
    public int index;

    /// <summary>If true, this kind of feature isn't shown in any tile.</summary>
    public readonly bool blockVisualization = blockVisualization;

    /// <summary>Called with <see cref="index"/> when a tile is finished.</summary>
    public Action<int>? onVisualizationDone;

    public bool IsBusy { get; protected set; }

    protected void Finish()
    {
        onVisualizationDone?.Invoke(index);
        IsBusy = false;
    }
}

/// <summary>Creates the objects that show a tile's features, and releases them.</summary>
public interface IVisualizationFactory<T>
{
    int ObjectsPerFrame { get; }

    /// <summary>Returns a routine that creates the objects. Those that belong to the tile are added to the list.</summary>
    IEnumerator Create(Tile tile, string tileID, Transform parent, VisualizationConfiguration configuration, List<T> referenceList);

    void Release(List<T> releasedObjectList, bool destroyImmediate);
}
