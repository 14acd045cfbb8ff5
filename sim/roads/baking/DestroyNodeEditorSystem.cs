/*
 * Destroys each entity tagged with DestroyNodeEditorTag, last in its group, so that systems before
 * it can still read them.
 */
namespace Streethaul.Sim.Roads;

/// <summary>Destroys the nodes that were needed only for baking.</summary>
[RunsIn<PostBakingSystemGroup>(OrderLast = true)]
public sealed class DestroyNodeEditorSystem : BakingSystem
{
    Query unneeded = null!;

    protected override void OnCreate()
    {
        unneeded = Entities.Query().All<DestroyNodeEditorTag>();
        RunsOnlyWith(unneeded);
    }

    protected override void OnUpdate()
    {
        // Loops over a copy, because destroying entities changes the query's result.
        foreach (var node in unneeded.ToArray())
            Entities.Destroy(node);
    }
}
