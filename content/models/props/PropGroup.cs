/*
 * Merges the fixed props into one mesh in the constructor and sets the loose ones aside. Fill can
 * then run for several scene objects, which share that mesh, while colliders and loose children
 * are made anew for each. Members' positions and yaws are relative to the object that is filled.
 */
using Streethaul.Driving;

namespace Streethaul.Content;

/// <summary>
/// Several props that always stand together. Fixed props share one mesh, but each keeps its own collider if it has one. Props that a truck
/// can knock over are child objects.
/// </summary>
public sealed class PropGroup
{
    readonly Mesh mesh;
    readonly List<(Vector3 Center, Vector3 Size)> boxes = [];
    readonly (Prop Prop, Vector3 Position, float Yaw)[] loose;

    public PropGroup(string name, params (Prop Prop, Vector3 Position, float Yaw)[] members)
    {
        loose = Array.FindAll(members, static member => member.Prop.IsLoose);
        var m = new MeshBuilder();
        foreach (var (prop, position, yaw) in members)
        {
            if (prop.IsLoose)
                continue;
            m.Add(prop.Mesh, position, yaw);
            // A size of 0 means no collider. Positions lie at the prop's foot, so the box is
            // raised by half its height: a planter 0.6 high gets its centre at 0.3.
            if (prop.Size != default)
                boxes.Add((position + new Vector3(0, prop.Size.Y / 2, 0), prop.Size));
        }
        mesh = m.ToMesh(name);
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
        foreach (var (prop, position, yaw) in loose)
            AddLoose(o, prop, position, yaw);
    }

    static void AddLoose(SceneObject o, Prop prop, Vector3 position, float yaw)
    {
        var child = o.Scene.Create(prop.Mesh.Name, o);
        child.Layer = Layers.Props;
        child.Transform.LocalPosition = position;
        child.Transform.LocalRotation = Rotations.Yaw(yaw);
        prop.Fill(child);
        // Added last, when prop.Fill has already given the child its renderer and any collider.
        child.Add<BreakableProp>();
    }
}
