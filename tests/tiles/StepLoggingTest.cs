/*
 * Follows the switch for one step's log from the configuration to the steps that do the work. The
 * step is found by its name and switched on, and UpdateLogging then carries the change into the
 * statuses that are read by group number. Afterwards the configuration is applied to a routine,
 * and a clone of it must have that one step logging.
 */
using Streethaul.Tiles;
using Xunit;

namespace Streethaul.Tests.Tiles;

public class StepLoggingTest
{
    [Fact]
    public void The_log_of_a_single_step_is_switched_on_by_its_name_and_stays_on()
    {
        var logging = new ProcessLoggingConfiguration();
        logging.UpdateLogging();
        var standard = logging.routineConfigs.Find(config => config.routine == eTileRoutine.StandardVisualization)!;
        var group = standard.preprocessingLogging.Find(g => g.substepLoggingStatus.Any(s => s.substepName == "Split unprocessed lines"))!;
        var place = Array.FindIndex(group.substepLoggingStatus, s => s.substepName == "Split unprocessed lines");
        group.substepLoggingStatus[place].substepLoggingStatus = true;
        logging.UpdateLogging();
        var heard = logging.GetPreprocessingStepLoggingStatus(eTileRoutine.StandardVisualization, group.stepNumber);
        // The statuses have the same order as the group's steps, so the only one that is on must
        // be at the index found by name.
        Assert.Equal(place, Assert.Single(Enumerable.Range(0, heard.Length), i => heard[i]));
        Assert.False(logging.GetMappingStepLoggingStatus(eTileRoutine.StandardVisualization, 0));

        using var routine = TileRoutineOperations.GetRoutineDataInstance(eTileRoutine.StandardVisualization);
        // This must happen before the routine is cloned, as the test checks that the clone takes
        // over the switch.
        TileRoutineOperations.UpdateLogging(logging, routine);
        // Each tile is built by a clone of the routine.
        using var clone = routine.Clone();
        var steps = clone.singlePassProcessingStepsLookup.Values.SelectMany(steps => steps);
        Assert.Equal("Split unprocessed lines", Assert.Single(steps, step => step.loggingStatus).StepTitle);
    }
}
