using System.Collections;

namespace Streethaul.Shell;

/// <summary>Loads every tile of the job before the drive, in two groups of steps.</summary>
public sealed class PreloadedSimulation : Simulation
{
    protected override IEnumerator Prepare()
    {
        yield return RunPreparationStep(StepOne);
        yield return RunPreparationStep(StepTwo);
    }

    public static IEnumerator RunPreparationStep(PreSimulationBehavior[]? steps)
    {
        if (steps is { Length: > 0 })
            yield return RunAll(steps);
    }

    public override void EndSimulation()
    {
        base.EndSimulation();
        foreach (var step in StepTwo)
            step.Terminate();
    }
}
