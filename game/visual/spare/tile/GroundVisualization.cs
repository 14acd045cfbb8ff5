/*
 * Builds the ground of a tile as one flat quad from the mesh pool, adds a box collider, lets the
 * configuration style it and hands the renderer to the caller's list.
 */
using System.Collections;
using System.Numerics;

namespace Streethaul.Visual;

using static StringHelper;

/// <summary>Shows a square of ground under a tile.</summary>
public sealed class GroundVisualization(MyMeshPool meshPool, bool blockVisualization)
    : TileMeshFactory(meshPool, blockVisualization, objectsPerFrame: 1)
{
    static readonly Vector3 groundColliderSize =
        new((float)MappingConstants.APPROXIMATE_TILE_SIZE, 0.5f, (float)MappingConstants.APPROXIMATE_TILE_SIZE);

    public override IEnumerator Create(
        Tile tile,
        string tileID,
        Transform parent,
        VisualizationConfiguration configuration,
        List<MeshRenderer> referenceList)
    {
        IsBusy = true;
        var mesh = MeshPool.Get();
        Meshing.FlatQuad(2 * MappingConstants.HalfTileSize, mesh, tile.SceneTileCenter);
        var ground = NewObject(TILE_GROUND_OBJECT_NAME, parent, mesh);
        ground.Object.Layer = Layers.Ground;
        // Slightly below zero, so surfaces lying exactly at height 0 don't coincide with the
        // ground.
        ground.Transform.Position = new(0, -0.01f, 0);
        ground.Object.Add<BoxCollider>(c =>
        {
            // Half the thickness down: the box reaches from -0.5 to 0 in the object's space, so
            // its top is level with the quad.
            c.Center = tile.SceneTileCenter with { Y = -groundColliderSize.Y / 2 };
            c.Size = groundColliderSize;
        });
        configuration.ConfigureGround(ground);
        referenceList.Add(ground);
        yield return null;
        Finish();
    }
}
