using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Has entities show what their authored objects show.</summary>
sealed class MeshRendererBaker : Baker<MeshRenderer>
{
    protected override void Bake(MeshRenderer authored)
    {
        if (authored.Mesh is not { } mesh || authored.Material is not { } material) return;
        AddComponent(GetEntity(), new MeshInstance
        {
            Mesh = mesh,
            Material = material,
            Layer = authored.Object.Layer,
            Tint = authored.Properties is { } paint && paint.Has("_Color") ? paint.GetColor("_Color") : null,
        });
    }
}
