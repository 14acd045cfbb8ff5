using System.Collections;
using Streethaul.Sim;

namespace Streethaul.Content;

/// <summary>Holds the first cars and people back until all quarters stand, so that they spread over them.</summary>
sealed class QuartersBootstrap : SimulationBootstrap
{
    public QuartersOnRequest quarters = null!;

    protected override void InitCommands()
    {
        base.InitCommands();
        Commands.Insert(0, new WaitForQuartersCommand(this));
    }

    sealed class WaitForQuartersCommand(QuartersBootstrap start) : BootstrapRoutineCommandBase(start)
    {
        protected override IEnumerator InternalRoutine()
        {
            while (!start.quarters.IsDone) yield return null;
        }
    }
}
