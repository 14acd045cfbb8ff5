using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples;

/// <summary>Keeps characters upright. Collisions can turn them only about the vertical axis.</summary>
[CreatedOnRequest]
[RunsIn<BeginSimulationGroup>]
public sealed class NpcFreezeVerticalRotationSystem : EntitySystem, IChunkJob
{
    Query characters = null!;

    protected override void OnCreate()
    {
        characters = Entities.Query().All<NpcTypeComponent, PhysicsMass, LocalTransform>();
        RunsOnlyWith(characters);
    }

    protected override void OnUpdate() => characters.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var masses = chunk.Write<PhysicsMass>();
        var poses = chunk.Write<LocalTransform>();
        foreach (var i in chunk)
        {
            masses[i].InverseInertia = masses[i].InverseInertia with { X = 0, Z = 0 };
            ref var rotation = ref poses[i].Rotation;
            if (rotation is { X: 0, Z: 0 })
                continue;
            var upright = new Quaternion(0, rotation.Y, 0, rotation.W);
            // A character that is upside down has no such rotation, and gets the identity.
            rotation = upright.LengthSquared() < 1e-10f ? Quaternion.Identity : Quaternion.Normalize(upright);
        }
    }
}
