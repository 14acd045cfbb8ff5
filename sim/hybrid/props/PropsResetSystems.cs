using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Hybrid;

/// <summary>Requests that damaged props are put back once they are out of view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class PropsCullSystem : EntitySystem
{
    Query unseen = null!;

    protected override void OnCreate()
    {
        unseen = Entities.Query().All<CulledEventTag, PropsDamagedTag>().Off<PropsResetTag>().None<PropsCustomResetTag>();
        RunsOnlyWith(unseen);
    }

    protected override void OnUpdate() => unseen.SetEnabled<PropsResetTag>(true);
}

/// <summary>Puts damaged props back where they stood. Lights and hydrants stay damaged until lamps or water are restored.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class PropsResetSystem : BeginSimulationSystemBase
{
    /// <summary>If the forward axis is steeper than this, it gives no heading, and the prop keeps its rotation.</summary>
    const float Vertical = 0.9999f;

    Query due = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        due = Entities.Query().All<PropsComponent, LocalTransform, PropsResetTag, PropsDamagedTag>();
        RunsOnlyWith(due);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in due)
        {
            var placed = chunk.Read<PropsComponent>();
            var transforms = chunk.Read<LocalTransform>();
            var isDue = chunk.Enabled<PropsResetTag>();
            var isDamaged = chunk.Enabled<PropsDamagedTag>();
            var hasMore = chunk.Enabled<PropsCustomResetTag>();
            foreach (var i in chunk)
            {
                var forward = placed[i].InitialForward;
                var rotation = MathF.Abs(forward.Y) > Vertical ? transforms[i].Rotation : Rotations.Look(forward);
                GetCommandBuffer().Set(chunk.Entities[i], LocalTransform.At(placed[i].InitialPosition, rotation));
                isDue[i] = false;
                if (chunk.Has<PropsCustomResetTag>())
                    hasMore[i] = true;
                else
                    isDamaged[i] = false;
            }
        }
    }
}

/// <summary>Returns props to the physics simulation when they come into view.</summary>
[CreatedOnRequest]
[RunsIn<MainThreadEventGroup>]
public sealed class RevertCulledPropsPhysicsSystem : EntitySystem
{
    Query seen = null!;

    protected override void OnCreate()
    {
        seen = Entities.Query().All<CullPhysicsTag, CustomCullPhysicsTag, PropsComponent>()
            .Any<InViewOfCameraTag, PreInitInCameraTag>().None<InPermittedRangeTag, CulledEventTag>()
            .Valued(PhysicsWorldIndex.Parked);
        RunsOnlyWith(seen);
    }

    protected override void OnUpdate() => RevertPhysicsJob.Run(seen);
}
