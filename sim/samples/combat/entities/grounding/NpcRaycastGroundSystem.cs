/*
 * Casts one ray straight down from every caster entity and stores hit and distance in its
 * GroundCasterComponent, which NpcGroundStateSystem reads through the character's reference.
 * OnUpdate puts the physics world and cast length into fields first, because the parallel Execute
 * calls share them.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Measures the distance from each character down to the ground.</summary>
[CreatedOnRequest]
[RunsIn<RaycastGroup>]
public sealed class NpcRaycastGroundSystem : EntitySystem, IChunkJob
{
    Query casters = null!;
    PhysicsWorld physics = null!;
    float castDistance;

    protected override void OnCreate()
    {
        casters = Entities.Query().All<GroundCasterComponent, LocalToWorld>();
        RunsOnlyWith(casters);
        RunsOnlyWith<NpcGroundConfigReference>();
    }

    protected override void OnUpdate()
    {
        // Without a host there is no physics world to query, so the casters keep their last
        // results.
        if (World.Host is not { } host)
            return;
        physics = PhysicsWorld.Of(host);
        castDistance = Entities.Singleton<NpcGroundConfigReference>().Config.CastDistance;
        casters.RunParallel(this);
    }

    public void Execute(Chunk chunk)
    {
        var matrices = chunk.Read<LocalToWorld>();
        var casts = chunk.Write<GroundCasterComponent>();
        foreach (var i in chunk)
        {
            casts[i].Hit = physics.Raycast(matrices[i].Position, -Vector3.UnitY, castDistance, out var hit, (int)casts[i].CastingLayer);
            // A miss counts as endlessly far, so it fails every "nearer than" test of
            // NpcGroundStateSystem.
            casts[i].Distance = casts[i].Hit ? hit.Distance : float.MaxValue;
        }
    }
}
