namespace Streethaul.Content;

/// <summary>Shorthand for the pieces that vehicles are put together from.</summary>
static class Parts
{
    public static SceneObject Under(SceneObject parent, string name, Vector3 position = default)
    {
        var o = parent.Scene.Create(name, parent);
        o.Transform.LocalPosition = position;
        return o;
    }

    public static SceneObject Shown(SceneObject parent, Mesh mesh, Material material, Vector3 position = default)
    {
        var o = Under(parent, mesh.Name, position);
        o.Add<MeshRenderer>(r =>
        {
            r.Mesh = mesh;
            r.Material = material;
        });
        return o;
    }

    /// <summary>Light or shade: it throws no shadow.</summary>
    public static SceneObject Bodiless(SceneObject parent, Mesh mesh, Material material)
    {
        var o = Shown(parent, mesh, material);
        o.Get<MeshRenderer>()!.CastsShadow = false;
        return o;
    }

    /// <summary>
    /// What headlights throw onto the road. Light that only multiplied what is there would burn a junction white
    /// where lamps shine already, and light that is only added would wash out the markings.
    /// </summary>
    public static SceneObject Beam(SceneObject truck, Mesh beam)
    {
        var o = Bodiless(truck, beam, CityMaterials.LightPool);
        Bodiless(o, beam, CityMaterials.Beam);
        return o;
    }

    /// <summary>Lamps that shine, with their glow in the dark.</summary>
    public static SceneObject Lamps(SceneObject parent, Mesh lamps, Mesh? halo = null)
    {
        var o = Shown(parent, lamps, TruckMaterials.Lamp);
        if (halo is not null)
            Bodiless(o, halo, CityMaterials.Halo);
        return o;
    }

    public static void Box(SceneObject o, Bounds box) => o.Add<BoxCollider>(c =>
    {
        c.Center = box.Center;
        c.Size = box.Size;
    });

    /// <summary>A wheel that carries the given load when its vehicle stands, and the transform that shows it.</summary>
    public static (SuspensionWheel Wheel, Transform Mesh) Wheel(
        SceneObject vehicle,
        Vector3 center,
        float kilograms,
        float radius,
        Mesh mesh)
    {
        var wheel = Under(vehicle, "Wheel", Springs.Mount(center)).Add<SuspensionWheel>(w =>
        {
            w.Radius = radius;
            w.Travel = Springs.Travel;
            w.Spring = Springs.For(kilograms);
            w.GroundMask = 1 << Layers.Ground; // or it would climb the cars beside it
        });
        return (wheel, Shown(vehicle, mesh, TruckMaterials.Plain, center).Transform);
    }
}
