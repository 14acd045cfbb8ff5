using Streethaul.Sim.Npc;

namespace Streethaul.Sim;

/// <summary>The map of where people are. Traffic and people both look them up in it, so whoever starts first creates it.</summary>
static class PeopleMap
{
    public static void Create(EntityWorld world)
    {
        if (world.TryToGetConfig(out NpcCommonConfigReference npcs, logException: true) && npcs.Config.HashEnabled)
            world.CreateAndAddSystemUnmanaged<NpcHashMapSystem>(ignoreDuplicate: true);
    }
}
