namespace Streethaul.Sim.Culling;

/// <summary>Tells the start-up code when there are enough nodes round the player to spawn something there.</summary>
public abstract class NearNodesSystem : SimpleSystemBase
{
    const int MIN_INIT_COUNT = 2;

    Query nodes = null!;

    public bool IsInitialized { get; private set; }

    protected abstract Query Choose(Query nodes);

    protected override void OnCreate()
    {
        nodes = Choose(Entities.Query().None<CulledEventTag>().Any<InViewOfCameraTag, InPermittedRangeTag>());
        RunsOnlyWith(nodes);
        Enabled = false;
    }

    public void Launch() => Enabled = true;

    protected override void OnUpdate()
    {
        if (nodes.Count < MIN_INIT_COUNT)
            return;
        IsInitialized = true;
        Enabled = false;
    }
}
