using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Makes entities draw the meshes of their authored objects.</summary>
sealed class MeshRendererBaker : Baker<MeshRenderer>
{
    protected override void Bake(MeshRenderer authored)
    {
        if (authored.Mesh is not { } mesh || authored.Material is not { } material)
            return;
        AddComponent(GetEntityFor(authored), new MeshInstance
        {
            Mesh = mesh,
            Material = material,
            Layer = authored.Object.Layer,
            Tint = RenderTable.TintOf(authored.Properties),
            Seed = RenderTable.SeedOf(authored.VariantPlace ?? authored.Transform.Position),
        });
    }

    /// <summary>
    /// An entity can draw only one mesh. If an object has more, each of the others gets an entity that moves with the first.
    /// </summary>
    Entity GetEntityFor(MeshRenderer authored)
    {
        var entity = GetEntity();
        if (authored.Object.Get<MeshRenderer>() == authored)
            return entity;
        var further = CreateAdditionalEntity();
        AddComponent(further, LocalTransform.At(default, System.Numerics.Quaternion.Identity));
        AddComponent(further, new LocalToWorld { Value = authored.Transform.World });
        AddComponent(further, new Parent(entity));
        return further;
    }
}
