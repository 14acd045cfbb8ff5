namespace Streethaul.Sim.Culling;

/// <summary>Tells the start-up code when there are enough nodes round the player to spawn something there.</summary>
public abstract class NearNodesSystem : SimpleSystemBase
{
    const int LeastNodes = 2;

    public bool IsInitialized { get; private set; }

    public void Launch() => Enabled = true;

    private protected Query FindNearNodes() => Entities.Query().None<CulledEventTag>().Any<InViewOfCameraTag, InPermittedRangeTag>();

    private protected void WaitFor(Query nodes)
    {
        RunsOnlyWith(nodes);
        Enabled = false;
    }

    private protected void Check(Query nodes)
    {
        if (nodes.Count < LeastNodes)
            return;
        IsInitialized = true;
        Enabled = false;
    }
}
