namespace Streethaul.Sim;

/// <summary>
/// Releases what an entity has reserved, such as a seat, once the entity is destroyed or has lost its claim. The reservation is
/// a component that remains when the entity is destroyed; this system removes it.
/// </summary>
public abstract class CleanupSystem<THeld> : BeginSimulationSystemBase where THeld : struct, IOutlivesEntity
{
    Query left = null!;

    /// <summary>Selects the holders that are destroyed or may have lost their claim.</summary>
    protected abstract Query Choose(Query holders);

    /// <summary>
    /// Whether a selected holder keeps its reservation after all. Checked in every frame, so code that changes
    /// the holder's destination needn't release anything.
    /// </summary>
    protected virtual bool IsEntitled(Entity holder, THeld held) => false;

    protected abstract void Release(Entity holder, THeld held);

    protected override void OnCreate()
    {
        base.OnCreate();
        left = Choose(Entities.Query().All<THeld>());
        RunsOnlyWith(left);
    }

    /// <summary><see cref="Release"/> may change entities, so the loop runs over a copy.</summary>
    protected override void OnUpdate()
    {
        foreach (var holder in left.ToArray())
        {
            var held = Entities.Read<THeld>(holder);
            if (IsEntitled(holder, held))
                continue;
            Release(holder, held);
            GetCommandBuffer().Remove<THeld>(holder);
        }
    }
}
