/*
 * Holds what the tile factories have in common: TileVisualizationManager runs Create as a routine
 * with a list to fill, and later hands that list to Release, which gives the meshes back to the
 * pool.
 */
using System.Collections;

namespace Streethaul.Visual;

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
            // The mesh leaves the renderer before the object is destroyed, because it goes back to
            // the pool and may soon be shown by another object.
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
