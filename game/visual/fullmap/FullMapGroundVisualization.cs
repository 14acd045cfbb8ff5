/*
 * Turns ground and bridge polygons into pooled objects that have both a visible mesh and a
 * collider. The two visualizers hand each feature to a SolidDisplay and keep the result in the
 * feature's CollisionObject, because Hide needs it to give the object and its mesh back.
 */
using System.Numerics;

namespace Streethaul.Visual;

/// <summary>Like <see cref="MeshDisplay"/>, for surfaces on which the truck can drive.</summary>
public sealed record SolidDisplay(MyMeshPool MeshPool, MyProceduralCollisionObjectPool ObjectPool, Transform Parent,
    VisualizationConfiguration Configuration, string Name)
{
    /// <summary>Surfaces lie slightly below the streets, which would otherwise be hidden.</summary>
    static readonly Vector3 yOffset = new(0, -0.01f, 0);

    public ProceduralCollisionObject? Show(Polygon surface)
    {
        // Checked before anything is taken from a pool, so a null result leaves nothing to return.
        if (surface.polygonMeshInfo is not { success: true } info)
            return null;
        var mesh = MeshPool.Get();
        Meshing.PolygonMeshV1(info, mesh, VertexAttributesUsed.Tangents, false, true, true);
        var shown = ObjectPool.Get();
        shown.Show(mesh, Name, Parent, surface.featureCenter + yOffset);
        // Renderer and collider share one mesh, which is why Return releases a single mesh.
        shown.meshCollider.Mesh = mesh;
        shown.meshTransform.Object.Layer = Layers.Ground;
        Configuration.ConfigureGround(shown.meshRenderer);
        return shown;
    }

    public void Return(ProceduralCollisionObject shown)
    {
        // Read first, since the object mustn't be relied on once its pool has it back.
        var mesh = shown.mesh!;
        // Undoes the layer set in Show, or the next user of the pooled object would inherit it.
        shown.meshTransform.Object.Layer = Layers.Default;
        ObjectPool.Release(shown);
        MeshPool.Release(mesh);
    }
}

/// <summary>Shows the solid ground between areas of water.</summary>
public sealed class FullMapGroundVisualization(int frameLimit, SolidDisplay display) : FullMapFeatures<GroundPolygon>(frameLimit)
{
    /// <summary>
    /// False means that CollisionObject is null. Hide must not follow then, as Return reads the
    /// object's mesh at once.
    /// </summary>
    protected override bool Show(GroundPolygon feature)
    {
        feature.CollisionObject = display.Show(feature);
        return feature.CollisionObject is not null;
    }

    protected override void Hide(GroundPolygon feature)
    {
        display.Return(feature.CollisionObject!);
        feature.CollisionObject = null;
    }
}

public sealed class FullMapBridgeVisualization(int frameLimit, SolidDisplay display) : FullMapFeatures<BridgePolygon>(frameLimit)
{
    protected override bool Show(BridgePolygon feature)
    {
        feature.CollisionObject = display.Show(feature);
        return feature.CollisionObject is not null;
    }

    protected override void Hide(BridgePolygon feature)
    {
        display.Return(feature.CollisionObject!);
        feature.CollisionObject = null;
    }
}
