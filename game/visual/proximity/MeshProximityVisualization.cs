using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Shows the meshes of one kind of feature, by objects from a pool that all get the same parent and name.</summary>
public sealed record MeshDisplay(MyMeshPool MeshPool, MyProceduralMeshObjectPool ObjectPool, Transform Parent,
    VisualizationConfiguration Configuration, string Name)
{
    /// <summary>Returns null if there is no mesh, or if it couldn't be calculated.</summary>
    public ProceduralMeshObject? Show(PolygonMeshInfo? info, Vector3 position)
    {
        if (info is not { success: true })
            return null;
        var mesh = MeshPool.Get();
        Meshing.WriteColoured(info, mesh);
        return Show(mesh, position);
    }

    public ProceduralMeshObject Show(Mesh mesh, Vector3 position)
    {
        var shown = ObjectPool.Get();
        shown.Show(mesh, Name, Parent, position);
        return shown;
    }

    public void Return(ProceduralMeshObject shown)
    {
        var mesh = shown.mesh!;
        ObjectPool.Release(shown);
        MeshPool.Release(mesh);
    }
}

/// <summary>Base of the visualizers that show one pooled mesh for each feature.</summary>
public abstract class MeshProximityVisualization<T>(float processDistanceSquared, int objectsProcessedPerFrame, MeshDisplay display)
    : MemoryVisualizingProximityProcessor<T>(processDistanceSquared, objectsProcessedPerFrame)
    where T : Feature, IProximityActor, ILODActor, MeshedObject
{
    protected MeshDisplay Display => display;

    /// <summary>Returns null if there is nothing to show.</summary>
    protected abstract ProceduralMeshObject? Build(T feature);

    protected override bool Show(T feature)
    {
        feature.MeshObject = Build(feature);
        return feature.MeshObject is not null;
    }

    protected override bool Hide(T feature)
    {
        if (feature.MeshObject is not { } shown)
            return false;
        display.Return(shown);
        feature.MeshObject = null;
        return true;
    }
}
