using Streethaul.Sim.Npc;

namespace Streethaul.Sim;

/// <summary>Creates the spatial hash map of pedestrians. Traffic and pedestrians both need it, so it may exist already.</summary>
static class PeopleMap
{
    public static void Create(EntityWorld world)
    {
        if (world.TryToGetConfig(out NpcCommonConfigReference npcs, logException: true) && npcs.Config.HashEnabled)
            world.CreateAndAddSystemUnmanaged<NpcHashMapSystem>(ignoreDuplicate: true);
    }
}
