using Streethaul.Sim.Culling;

namespace Streethaul.Sim;

/// <summary>
/// Removes the entities of one world type that are marked for removal, at the start of each frame. Where the city is simulated, it also
/// removes culled ones.
/// </summary>
[CreatedOnRequest]
[RunsIn<DestroyGroup>(OrderFirst = true)]
public abstract class PoolSystemBase(EntityWorldType worldType, bool takesCulled = true) : BeginInitSystemBase
{
    /// <summary>
    /// A copy of the marked entities: scene objects that return to their pool may change entities while they are released.
    /// </summary>
    readonly List<Entity> leaving = [];

    protected Query Marked { get; private set; } = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        Marked = Entities.Query().Valued(new WorldEntitySharedType(worldType)).Present<PoolableTag>();
        if (takesCulled)
            Marked.Any<PooledEventTag, CulledEventTag>();
        else
            Marked.All<PooledEventTag>();
        RunsOnlyWith(Marked);
    }

    protected override void OnUpdate()
    {
        Marked.CopyTo(leaving);
        foreach (var entity in leaving)
        {
            Release(entity);
            GetCommandBuffer().Destroy(entity);
        }
    }

    protected virtual void Release(Entity entity) { }
}

/// <summary>Removes entities that have a scene object, and returns the object to its pool.</summary>
public abstract class HybridPoolSystemBase(EntityWorldType worldType, bool takesCulled = true) : PoolSystemBase(worldType, takesCulled)
{
    protected override void OnCreate()
    {
        base.OnCreate();
        Marked.Present<SceneObjectRef>();
    }

    protected override void Release(Entity entity)
    {
        if (Entities.Read<SceneObjectRef>(entity).GetValue() is not { } o)
            return;
        try
        {
            Release(o);
        }
        catch (Exception e)
        {
            // Its entity would otherwise be the first one in each frame, and keep all others from being removed.
            Log.Error($"'{o.Name}' can't return to its pool and is destroyed: {e}");
            o.Destroy();
        }
    }

    protected virtual void Release(SceneObject o) => ObjectPoolHelper.ReturnToPool(o);
}
