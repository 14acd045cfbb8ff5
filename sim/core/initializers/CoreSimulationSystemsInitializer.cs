namespace Streethaul.Sim;

/// <summary>Puts the frame in order before anybody adds systems to it.</summary>
public sealed class CoreSimulationSystemsInitializer : InitializerBase
{
    public override void Initialize()
    {
        Initialize(NetworkStatus!.ServerWorld);
        if (!NetworkStatus.Singleplayer) Initialize(NetworkStatus.ClientWorld);
    }

    void Initialize(EntityWorld world)
    {
        world.GetOrCreate<BeforeRigvoFixedStepGroup>().Rate = new FixedRateCatchUp(Host.Time.FixedDelta);
        ReorderBeginSimulation(world);
    }

    /// <summary>What others have put before the begin-simulation point runs together, after the simulation's own first steps.</summary>
    static void ReorderBeginSimulation(EntityWorld world)
    {
        var simulation = world.GetOrCreate<SimulationSystemGroup>();
        var post = world.GetOrCreate<BeginPostSimulationGroup>();
        EntitySystem[] strays = [.. simulation.Members.TakeWhile(static member => member is not BeginSimulation)
            .Where(member => member is not BeginSimulationGroup && member != post)];
        foreach (var stray in strays)
        {
            simulation.Remove(stray);
            post.Add(stray);
        }
        if (post.Members.Count > 0) simulation.Add(post);
        else post.Enabled = false;
    }
}
