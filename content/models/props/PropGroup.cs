namespace Streethaul.Content;

/// <summary>Several props that always stand together: one mesh for all of them, and a collider for each.</summary>
public sealed class PropGroup
{
    readonly Mesh mesh;
    readonly (Vector3 Center, Vector3 Size)[] boxes;
    readonly Mesh? light, halo;
    readonly (Prop Prop, Vector3 Position, float Yaw)[] members;
    PropGroup? rest;

    /// <summary>Light comes from the first one only.</summary>
    public PropGroup(string name, params (Prop Prop, Vector3 Position, float Yaw)[] members)
    {
        this.members = members;
        var m = new MeshBuilder();
        var solid = new List<(Vector3, Vector3)>();
        foreach (var (prop, position, yaw) in members)
        {
            m.Add(prop.Mesh, position, yaw);
            if (prop.Size != default)
                solid.Add((position + new Vector3(0, prop.Size.Y / 2, 0), prop.Size));
        }
        mesh = m.ToMesh(name);
        boxes = [.. solid];
        light = members[0].Prop.Light;
        if (members[0].Prop.Halo is { } glow)
            halo = HaloModel.Moved(glow, members[0].Position);
    }

    /// <summary>The first one is a child of its own that a truck can knock over.</summary>
    public void FillBreakable(SceneObject o)
    {
        (rest ??= new(mesh.Name, members[1..])).Fill(o);
        var (prop, position, yaw) = members[0];
        var child = o.Scene.Create(prop.Mesh.Name, o);
        child.Layer = Layers.Props;
        child.Transform.LocalPosition = position;
        child.Transform.LocalRotation = Rotations.Yaw(yaw);
        prop.Fill(child);
        child.Add<BreakableProp>();
    }

    public void Fill(SceneObject o)
    {
        o.Layer = Layers.Props;
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = CityMaterials.Plain;
        });
        foreach (var (center, size) in boxes)
            o.Add<BoxCollider>(c =>
            {
                c.Center = center;
                c.Size = size;
            });
        if (light is not null)
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = light;
                r.Material = CityMaterials.LightPool;
                r.CastsShadow = false;
            });
        if (halo is not null)
            o.Add<MeshRenderer>(r =>
            {
                r.Mesh = halo;
                r.Material = CityMaterials.Halo;
                r.CastsShadow = false;
            });
    }
}
