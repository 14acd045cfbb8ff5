using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Has entities show what their authored objects show.</summary>
sealed class MeshRendererBaker : Baker<MeshRenderer>
{
    protected override void Bake(MeshRenderer authored)
    {
        if (authored.Mesh is not { } mesh || authored.Material is not { } material)
            return;
        AddComponent(OneOf(authored), new MeshInstance
        {
            Mesh = mesh,
            Material = material,
            Layer = authored.Object.Layer,
            Tint = RenderTable.TintOf(authored.Properties),
            Seed = RenderTable.SeedOf(authored.VariantPlace ?? authored.Transform.Position),
        });
    }

    /// <summary>An entity shows one mesh, so further ones of its object get entities that move with it.</summary>
    Entity OneOf(MeshRenderer authored)
    {
        Entity entity = GetEntity();
        if (authored.Object.Get<MeshRenderer>() == authored)
            return entity;
        Entity further = CreateAdditionalEntity();
        AddComponent(further, LocalTransform.At(default, System.Numerics.Quaternion.Identity));
        AddComponent(further, new LocalToWorld { Value = authored.Transform.World });
        AddComponent(further, new Parent(entity));
        return further;
    }
}
