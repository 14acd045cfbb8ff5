using System.Collections;
using Streethaul.Sim;

namespace Streethaul.Content;

/// <summary>
/// For a city whose roads come once it runs. Holds the first cars and people back until all roads are there, so that they spread over them.
/// </summary>
sealed class LateRoadsBootstrap : SimulationBootstrap
{
    public Func<bool> areRoadsThere = null!;

    protected override void InitCommands()
    {
        base.InitCommands();
        Commands.Insert(0, new WaitForRoadsCommand(this));
    }

    sealed class WaitForRoadsCommand(LateRoadsBootstrap start) : BootstrapRoutineCommandBase(start)
    {
        protected override IEnumerator InternalRoutine()
        {
            while (!start.areRoadsThere())
                yield return null;
        }
    }
}
