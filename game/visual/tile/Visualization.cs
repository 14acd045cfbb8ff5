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

/// <summary>Base of the factories whose objects each show one mesh from a pool.</summary>
public abstract class TileMeshFactory(MyMeshPool meshPool, bool blockVisualization, int objectsPerFrame)
    : Visualization(blockVisualization), IVisualizationFactory<MeshRenderer>
{
    public int ObjectsPerFrame => objectsPerFrame;
    protected MyMeshPool MeshPool => meshPool;

    public abstract IEnumerator Create(
        Tile tile,
        string tileID,
        Transform parent,
        VisualizationConfiguration configuration,
        List<MeshRenderer> referenceList);

    public void Release(List<MeshRenderer> releasedObjectList, bool destroyImmediate)
    {
        foreach (var shown in releasedObjectList)
        {
            var mesh = shown.Mesh!;
            shown.Mesh = null;
            meshPool.Release(mesh);
            if (destroyImmediate)
                shown.Object.DestroyNow();
            else
                shown.Object.Destroy();
        }
        releasedObjectList.Clear();
    }

    protected static MeshRenderer NewObject(string name, Transform parent, Mesh mesh)
    {
        var o = parent.Object.Scene.Create(name, parent.Object);
        o.Transform.Position = default;
        return o.Add<MeshRenderer>(r => r.Mesh = mesh);
    }
}
