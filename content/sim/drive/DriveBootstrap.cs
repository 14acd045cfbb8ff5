using System.Collections;
using Streethaul.Sim;
using Streethaul.Sim.Culling;
using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>Holds the first cars back until there are streets for them.</summary>
sealed class DriveBootstrap : SimulationBootstrap
{
    protected override void InitCommands()
    {
        base.InitCommands();
        var spawning = Commands.FindIndex(command => command is TrafficSpawnCommand);
        Commands.Insert(spawning, new WaitForStreetsCommand(DefaultWorldUtils.EntityManager, this));
    }
}

/// <summary>Waits until the culling has looked at the nodes of the first streets.</summary>
sealed class WaitForStreetsCommand(EntityManager entities, SceneComponent source) : BootstrapRoutineCommandBase(source)
{
    const float MostSeconds = 10;

    readonly Query nodes = entities.Query().All<TrafficNodeComponent, InPermittedRangeTag>().None<CulledEventTag>();
    readonly GameTime time = source.Host.Time;

    protected override IEnumerator InternalRoutine()
    {
        var end = time.Now + MostSeconds;
        while (nodes.IsEmpty && time.Now < end) yield return null;
    }
}
