using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Pedestrians;

/// <summary>Ends the planned paths of pedestrians who don't get on.</summary>
static class PlannedPath
{
    /// <summary>Sends the pedestrian back to the node from which he comes.</summary>
    public static void TurnBack(Chunk chunk, int i)
    {
        ref var destination = ref chunk.Write<DestinationComponent>()[i];
        destination = destination.SwapBack();
        Drop(chunk, i);
    }

    /// <summary>Lets the pedestrian walk straight to his node, until a new path is planned.</summary>
    public static void Drop(Chunk chunk, int i)
    {
        if (!chunk.Has<EnabledNavigationTag>())
            return;
        chunk.Write<NavAgentSteeringComponent>()[i] = default;
        chunk.SetEnabled<EnabledNavigationTag>(i, false);
    }
}
