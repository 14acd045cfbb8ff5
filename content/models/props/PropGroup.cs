namespace Streethaul.Content;

/// <summary>Several props that always stand together: one mesh for all of them, and a collider for each.</summary>
public sealed class PropGroup
{
    readonly Mesh mesh;
    readonly (Vector3 Center, Vector3 Size)[] boxes;
    readonly Mesh? light;

    /// <summary>Light comes from the first one only.</summary>
    public PropGroup(string name, params ReadOnlySpan<(Prop Prop, Vector3 Position, float Yaw)> members)
    {
        var m = new MeshBuilder();
        var solid = new List<(Vector3, Vector3)>();
        foreach (var (prop, position, yaw) in members)
        {
            m.Add(prop.Mesh, position, yaw);
            if (prop.Size != default) solid.Add((position + new Vector3(0, prop.Size.Y / 2, 0), prop.Size));
        }
        (mesh, boxes, light) = (m.ToMesh(name), [.. solid], members[0].Prop.Light);
    }

    public void Fill(SceneObject o)
    {
        o.Layer = Layers.Props;
        o.Add<MeshRenderer>(r => (r.Mesh, r.Material) = (mesh, CityMaterials.Plain));
        foreach (var (center, size) in boxes) o.Add<BoxCollider>(c => (c.Center, c.Size) = (center, size));
        if (light is not null) o.Add<MeshRenderer>(r => (r.Mesh, r.Material, r.CastsShadow) = (light, CityMaterials.LightPool, false));
    }
}
