using System.Numerics;
using Streethaul.Engine;

namespace Streethaul.Entities;

/// <summary>Adds every visible <see cref="MeshInstance"/> to the picture.</summary>
[RunsIn<PresentationSystemGroup>]
public sealed class DrawMeshesSystem : EntitySystem
{
    Query instances = null!;

    protected internal override void OnCreate() => instances = Entities.Query().All<MeshInstance>().Present<LocalToWorld>();

    /// <summary>Removes the meshes. Otherwise the last ones of this world would stay in all later pictures.</summary>
    protected internal override void OnDestroy() => World.Host?.Service<VisibleWorld>()?.Table.Loose.Clear();

    protected override void OnUpdate()
    {
        if (World.Host is not { } host)
            return;
        var rows = VisibleWorld.Of(host).Table.Loose;
        rows.Clear();
        var fraction = host.FixedStepFraction;
        foreach (var chunk in instances)
        {
            var shown = chunk.Read<MeshInstance>();
            var places = chunk.Read<LocalToWorld>();
            var poses = chunk.Read<FigurePose>();
            var before = chunk.Read<PoseBefore>();
            var now = chunk.Read<LocalTransform>();
            var stretches = chunk.Read<MeshStretch>();
            var parents = chunk.Read<Parent>();
            // PERF: entities with the same parent, such as the wheels of a car, mostly follow each other.
            var parent = Entity.Null;
            var placeOfParent = Matrix4x4.Identity;
            foreach (var i in chunk)
            {
                if (!poses.IsEmpty && poses[i].IsNone)
                    continue;
                ref readonly var one = ref shown[i];
                if (!parents.IsEmpty && parents[i].Value != parent)
                {
                    parent = parents[i].Value;
                    placeOfParent = PlaceBetweenSteps(parent, fraction);
                }
                var matrix = !before.IsEmpty ? before[i].Towards(now[i], fraction).ToMatrix()
                    : parents.IsEmpty ? places[i].Value
                    : now[i].ToMatrix();
                if (!parents.IsEmpty)
                    matrix *= placeOfParent;
                if (!stretches.IsEmpty)
                    matrix = Matrix4x4.CreateScale(stretches[i].Scale) * matrix;
                if (poses.IsEmpty)
                    rows.Add(one.Mesh, one.Material, matrix, one.Layer, one.Tint, one.Value, one.Seed, one.Flags);
                else
                    rows.Add(one.Mesh, one.Material, matrix, poses[i], one.Layer, one.Tint);
            }
        }
    }

    /// <summary>The position between two fixed steps, also for an entity whose own parent moves in fixed steps.</summary>
    Matrix4x4 PlaceBetweenSteps(Entity entity, float fraction)
    {
        var matrix = Matrix4x4.Identity;
        while (Entities.TryRead(entity, out LocalTransform local))
        {
            if (Entities.TryRead(entity, out PoseBefore before))
                local = before.Towards(local, fraction);
            matrix *= local.ToMatrix();
            entity = Entities.TryRead(entity, out Parent parent) ? parent.Value : Entity.Null;
        }
        return matrix;
    }
}
