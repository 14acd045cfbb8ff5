using System.Collections;
using Streethaul.Sim;

namespace Streethaul.Content;

/// <summary>
/// Starts a city whose roads are built while it runs. The first cars and pedestrians spawn only when all roads are there, so that they are
/// spread over all of them.
/// </summary>
sealed class LateRoadsBootstrap : SimulationBootstrap
{
    public Func<bool> areRoadsThere = null!;

    protected override void InitCommands()
    {
        base.InitCommands();
        Commands.Insert(0, new WaitForRoadsCommand(this));
    }

    sealed class WaitForRoadsCommand(LateRoadsBootstrap bootstrap) : BootstrapRoutineCommandBase(bootstrap)
    {
        protected override IEnumerator InternalRoutine()
        {
            while (!bootstrap.areRoadsThere())
                yield return null;
        }
    }
}
