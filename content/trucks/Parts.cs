namespace Streethaul.Content;

/// <summary>Short methods that add the parts of a vehicle or of another object: child objects, meshes, colliders and wheels.</summary>
static class Parts
{
    public static SceneObject AddChild(SceneObject parent, string name, Vector3 position = default)
    {
        var o = parent.Scene.Create(name, parent);
        o.Transform.LocalPosition = position;
        return o;
    }

    public static SceneObject AddMesh(SceneObject parent, Mesh mesh, Material material, Vector3 position = default)
    {
        var o = AddChild(parent, mesh.Name, position);
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = material;
        });
        return o;
    }

    /// <summary>Adds a mesh that casts no shadow, such as a halo or a light beam.</summary>
    public static SceneObject AddShadowless(SceneObject parent, Mesh mesh, Material material)
    {
        var o = AddMesh(parent, mesh, material);
        o.Get<MeshRenderer>()!.CastsShadow = false;
        return o;
    }

    /// <summary>
    /// Adds the light of the headlamps on the road, half of it as multiplied and half as added light. Multiplied light alone would make a
    /// junction white if lamps light it already, and added light alone would make the markings pale.
    /// </summary>
    public static SceneObject AddBeam(SceneObject truck, Mesh beam)
    {
        var o = AddShadowless(truck, beam, CityMaterials.LightPool);
        AddShadowless(o, beam, CityMaterials.Beam);
        return o;
    }

    /// <summary>Adds lit lamps, with a halo if one is given.</summary>
    public static SceneObject AddLamps(SceneObject parent, Mesh lamps, Mesh? halo = null)
    {
        var o = AddMesh(parent, lamps, TruckMaterials.Lamp);
        if (halo is not null)
            AddShadowless(o, halo, CityMaterials.Halo);
        return o;
    }

    public static void AddBox(SceneObject o, Bounds box) => o.Add<BoxCollider>(c =>
    {
        c.Center = box.Center;
        c.Size = box.Size;
    });

    /// <summary>Adds a wheel whose spring suits the given load.</summary>
    public static ShownWheel AddWheel(
        SceneObject vehicle,
        Vector3 center,
        float kilograms,
        float radius,
        Mesh mesh,
        Material material)
    {
        var wheel = AddChild(vehicle, "Wheel", Springs.Mount(center)).Add<SuspensionWheel>(w =>
        {
            w.Radius = radius;
            w.Travel = Springs.Travel;
            w.Spring = Springs.For(kilograms);
            w.GroundMask = 1 << Layers.Ground; // otherwise the wheel would climb the cars beside it
        });
        return new(wheel, AddMesh(vehicle, mesh, material, center).Transform);
    }
}
