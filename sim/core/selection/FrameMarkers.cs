/*
 * Keeps a list of entities that grows to the largest number of meshes added in one pass. A pass is
 * Begin, one Add per mesh, then End; Begin followed directly by End hides them all.
 */
namespace Streethaul.Sim;

/// <summary>Draws meshes that are listed anew in every frame. It reuses their entities.</summary>
sealed class FrameMarkers(EntityManager entities)
{
    readonly List<Entity> markers = [];
    int count;

    public void Begin() => count = 0;

    public void Add(Mesh mesh, Material material, Vector3 position, Quaternion rotation, int layer)
    {
        if (count == markers.Count)
            markers.Add(entities.Create(ComponentType.Of<MeshInstance>(), ComponentType.Of<LocalToWorld>()));
        var marker = markers[count++];
        entities.Write<MeshInstance>(marker) = new MeshInstance { Mesh = mesh, Material = material, Layer = layer };
        entities.Write<LocalToWorld>(marker).Value = Matrix4x4.CreateFromQuaternion(rotation) * Matrix4x4.CreateTranslation(position);
        entities.SetEnabled<MeshInstance>(marker, true);
    }

    public void End()
    {
        // After a pass with 5 meshes, a pass with 3 disables indexes 3 and 4, which stay listed
        // for later passes.
        for (var i = count; i < markers.Count; i++)
            if (entities.Exists(markers[i]))
                entities.SetEnabled<MeshInstance>(markers[i], false);
    }
}
