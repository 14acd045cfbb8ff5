using Streethaul.Sim.Culling;
using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Pedestrians;

namespace Streethaul.Sim.CrowdAnim;

/// <summary>Takes the scene objects of pedestrians away.</summary>
public abstract class HybridUnloader : BeginSimulationSystemBase
{
    readonly List<Entity> leaving = [];
    Query people = null!;

    /// <summary>Least number of seconds since the last change of a pedestrian's scene object.</summary>
    protected virtual float LeastSeconds => 0;

    protected abstract Query Choose(Query people);
    protected abstract void Unload(Entity person);

    protected override void OnCreate()
    {
        base.OnCreate();
        people = Choose(Entities.Query().Present<SceneObjectRef, TransformRef>().Present<PedestrianCommonSettings>());
        RunsOnlyWith(people);
    }

    protected override void OnUpdate()
    {
        DueChanges.Collect(people, (float)World.Time.ElapsedTime, LeastSeconds, leaving);
        foreach (var person in leaving)
            Unload(person);
    }
}

public abstract class HybridSkinUnloader : HybridUnloader
{
    protected override void Unload(Entity person)
    {
        PedestrianSceneObject.Remove(GetCommandBuffer(), Entities, person);
        GetCommandBuffer().SetEnabled<HasSkinTag>(person, false);
    }
}

public abstract class HybridShapeUnloader : HybridUnloader
{
    protected override void Unload(Entity person)
    {
        PedestrianSceneObject.Remove(GetCommandBuffer(), Entities, person);
        GetCommandBuffer().SetEnabled<HybridShapeTag>(person, false);
    }
}

/// <summary>Takes scene objects away from pedestrians who have left the view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class UnloadHybridSkinSystem : HybridSkinUnloader
{
    protected override Query Choose(Query people) =>
        people.All<HasSkinTag, HybridLegacySkinTag>().Present<AnimatorRef>().None<InViewOfCameraTag>().Absent<DisableUnloadSkinTag>();
}

/// <summary>Takes scene objects away from the dead, unless the scene object is its own ragdoll.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>(OrderLast = true)]
public sealed class UnloadHybridSkinOnDeathSystem : HybridSkinUnloader
{
    protected override Query Choose(Query people) =>
        people.Off<AliveTag>().All<HasSkinTag>().Any<HybridLegacySkinTag, AnimatorRef>().Absent<CustomRagdollTag>();
}

/// <summary>Takes plain scene objects away from pedestrians who have left the view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class UnloadHybridShapeSystem : HybridShapeUnloader
{
    protected override Query Choose(Query people) => people.All<HybridShapeTag>().None<InViewOfCameraTag>().Absent<DisableUnloadSkinTag>();
}

/// <summary>Takes plain scene objects away from the dead.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventPlaybackGroup>]
public sealed class UnloadHybridShapeOnDeathSystem : HybridShapeUnloader
{
    protected override Query Choose(Query people) => people.All<HybridShapeTag>().None<AliveTag>();
}
