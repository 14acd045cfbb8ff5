namespace Streethaul.Sim;

/// <summary>
/// Gives back what an entity held, such as a seat, once the entity is gone or no longer entitled to it. What it held stands in a component
/// that outlives the entity, and is taken off here.
/// </summary>
public abstract class CleanupSystem<THeld> : BeginSimulationSystemBase where THeld : struct, IOutlivesEntity
{
    Query left = null!;

    /// <summary>Picks those of all holders who are gone, or have no more use for what they hold.</summary>
    protected abstract Query Choose(Query holders);

    /// <summary>
    /// The rule by which one of those picked may keep what he holds. It is asked in
    /// every frame, so nobody who sends him elsewhere has to think of it.
    /// </summary>
    protected virtual bool IsEntitled(Entity holder, THeld held) => false;

    protected abstract void GiveBack(Entity holder, THeld held);

    protected override void OnCreate()
    {
        base.OnCreate();
        left = Choose(Entities.Query().All<THeld>());
        RunsOnlyWith(left);
    }

    /// <summary>Whoever is told of it may change entities, so nothing is walked through meanwhile.</summary>
    protected override void OnUpdate()
    {
        foreach (Entity holder in left.ToArray())
        {
            THeld held = Entities.Read<THeld>(holder);
            if (IsEntitled(holder, held))
                continue;
            GiveBack(holder, held);
            GetCommandBuffer().Remove<THeld>(holder);
        }
    }
}
