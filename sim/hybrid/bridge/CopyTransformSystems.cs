namespace Streethaul.Sim.Hybrid;

/// <summary>Copies position and rotation from scene objects to their entities. The entity keeps its own scale.</summary>
[RunsIn<EarlySceneSyncGroup>(OrderLast = true)]
public sealed class CopyTransformFromSceneObjectSystem : EntitySystem
{
    Query followers = null!;

    protected override void OnCreate()
    {
        followers = Entities.Query().All<CopyTransformFromSceneObject, TransformRef, LocalTransform>();
        RunsOnlyWith(followers);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in followers)
        {
            var sources = chunk.Read<TransformRef>();
            var transforms = chunk.Write<LocalTransform>();
            foreach (var i in chunk)
            {
                if (sources[i].GetValue() is not { } source)
                    continue;
                transforms[i].Position = source.Position;
                transforms[i].Rotation = source.Rotation;
            }
        }
    }
}

/// <summary>Moves scene objects to where their entities were at the end of the last frame.</summary>
[RunsIn<InitGroup>(OrderFirst = true)]
[RunsBefore<BeforeDestroyGroup>]
public sealed class CopyTransformToSceneObjectSystem : EntitySystem
{
    Query followed = null!;

    protected override void OnCreate()
    {
        followed = Entities.Query().All<CopyTransformToSceneObject, TransformRef, LocalToWorld>();
        RunsOnlyWith(followed);
    }

    protected override void OnUpdate()
    {
        foreach (var chunk in followed)
        {
            var targets = chunk.Read<TransformRef>();
            var poses = chunk.Read<LocalToWorld>();
            var keepsHeight = chunk.Has<HybridPhysicsObjectTag>();
            foreach (var i in chunk)
            {
                if (targets[i].GetValue() is not { } target)
                    continue;
                var position = poses[i].Position;
                if (keepsHeight)
                    position.Y = target.Position.Y;
                target.Place(position, poses[i].Rotation);
            }
        }
    }
}
