namespace Streethaul.Sim;

/// <summary>
/// Gives back what an entity held, such as a seat, once the entity is gone or has no more use for it. What it held stands in a component
/// that outlives the entity, and is taken off here.
/// </summary>
public abstract class CleanupSystem<THeld> : BeginSimulationSystemBase where THeld : struct, IOutlivesEntity
{
    Query left = null!;

    /// <summary>Picks those of all holders who are gone, or have no more use for what they hold.</summary>
    protected abstract Query Choose(Query holders);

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
            GiveBack(holder, Entities.Read<THeld>(holder));
            GetCommandBuffer().Remove<THeld>(holder);
        }
    }
}
