namespace Streethaul.Sim.Hybrid;

/// <summary>Smooths the movement of scene objects that follow their entities, by interpolating between two fixed steps.</summary>
[RunsIn<BeginPresentationGroup>]
public sealed class InterpolateTransformToSceneObjectSystem : EntitySystem
{
    Query followed = null!;

    protected override void OnCreate()
    {
        followed = Entities.Query().All<CopyTransformToSceneObject, TransformRef, LocalTransform, PoseBefore>().Absent<Parent>();
        RunsOnlyWith(followed);
    }

    protected override void OnUpdate()
    {
        if (World.Host is not { } host)
            return;
        foreach (var chunk in followed)
        {
            var targets = chunk.Read<TransformRef>();
            var now = chunk.Read<LocalTransform>();
            var before = chunk.Read<PoseBefore>();
            var keepsHeight = chunk.Has<HybridPhysicsObjectTag>();
            foreach (var i in chunk)
            {
                if (targets[i].GetValue() is not { } target)
                    continue;
                var shown = before[i].Towards(now[i], host.FixedStepFraction);
                target.Place(keepsHeight ? shown.Position with { Y = target.Position.Y } : shown.Position, shown.Rotation);
            }
        }
    }
}
