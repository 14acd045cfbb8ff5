using System.Collections;
using static Dravelin.TrafficLightBase;

namespace Dravelin;

/// <summary>Lets the phases of a junction have green one after the other, or lets all lights blink yellow.</summary>
public sealed class TrafficLightManager : SceneComponent
{
    public enum Program
    {
        None,
        Main,
        Malfunction,
    }

    const float NeverBlinks = 1000; // seconds between two changes

    /// <summary>Seconds after each phase in which all lights are red.</summary>
    public float PhaseDelay = 1;

    /// <summary>How many times a second the blinking lamps go on or off.</summary>
    public float YellowBlinkFreq = 1;
    public List<TrafficLightPhase> PhaseList = [];
    public Program InitialProgram = Program.Main;
    Program mCurrentProgram;

    protected override void FirstFrame() => ChangeProgram(InitialProgram);

    public Program GetProgram() => mCurrentProgram;

    /// <summary>Starts the program from its beginning, even if it is already running.</summary>
    public void ChangeProgram(Program program)
    {
        StopAllRoutines();
        mCurrentProgram = program;
        StartRoutine(program == Program.Main ? RunPhases() : BlinkYellow());
    }

    IEnumerator RunPhases()
    {
        foreach (var phase in PhaseList)
            phase.SetState(State.Stop);
        for (var i = 0; PhaseList.Count > 0; i = (i + 1) % PhaseList.Count)
        {
            var phase = PhaseList[i];
            foreach (var state in (State[])[State.PrepareToGo, State.Go, State.PrepareToStop])
            {
                phase.SetState(state);
                yield return new WaitSeconds(phase.GetCurrentStateDuration());
            }
            phase.SetState(State.Stop);
            yield return new WaitSeconds(PhaseDelay);
        }
    }

    IEnumerator BlinkYellow()
    {
        foreach (var phase in PhaseList)
            phase.SetState(State.YellowBlink);
        var delay = YellowBlinkFreq > 0 ? 1 / YellowBlinkFreq : NeverBlinks;
        for (var isOn = true; ; isOn = !isOn)
        {
            foreach (var phase in PhaseList)
                phase.YellowBlink(isOn);
            yield return new WaitSeconds(delay);
        }
    }
}
