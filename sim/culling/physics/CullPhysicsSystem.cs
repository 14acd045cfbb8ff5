/*
 * Parks bodies that are in range or culled but not in view, by setting their world to
 * PhysicsWorldIndex.Parked. One system handles bodies with a velocity by looping in OnUpdate, the
 * other handles static ones in a parallel job after CalcCullingSystem. Both queries match only
 * bodies in the Simulated world, so a parked body drops out, and neither system switches it on
 * again.
 */
namespace Streethaul.Sim.Culling;

/// <summary>Switches off the physics of entities that are out of view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class CullPhysicsSystem : EntitySystem
{
    Query unseen = null!;

    protected override void OnCreate()
    {
        unseen = Entities.Query()
            .All<CullPhysicsTag, PhysicsVelocity>()
            .Any<InPermittedRangeTag, CulledEventTag>()
            .None<InViewOfCameraTag>()
            .Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(unseen);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in unseen)
        {
            var worlds = chunk.Write<PhysicsWorldIndex>();
            foreach (var i in chunk)
                worlds[i] = PhysicsWorldIndex.Parked;
        }
    }
}

/// <summary>Like <see cref="CullPhysicsSystem"/>, for static bodies.</summary>
[CreatedOnRequest]
[RunsIn<CullSimulationGroup>]
[RunsAfter<CalcCullingSystem>]
public sealed class CullStaticPhysicsSystem : EntitySystem, IChunkJob
{
    Query unseen = null!;

    protected override void OnCreate()
    {
        // PreInitInCameraTag is excluded too, so a static body being prepared for view keeps its
        // physics.
        unseen = Entities.Query()
            .All<CullPhysicsTag, Static>()
            .Any<InPermittedRangeTag, CulledEventTag>()
            .None<InViewOfCameraTag, PreInitInCameraTag>()
            .Valued(PhysicsWorldIndex.Simulated);
        RunsOnlyWith(unseen);
    }

    protected override void OnUpdate() => unseen.RunParallel(this);

    public void Execute(Chunk chunk)
    {
        var worlds = chunk.Write<PhysicsWorldIndex>();
        foreach (var i in chunk)
            worlds[i] = PhysicsWorldIndex.Parked;
    }
}
