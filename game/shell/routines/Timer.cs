namespace Streethaul.Shell;

public enum eTimerState
{
    Idle,
    Ticking,
    Complete,
}

/// <summary>A countdown that can be saved. It doesn't count by itself: its owner must lower <see cref="Value"/>.</summary>
public sealed class Timer
{
    public float StartingValue, Value;
    public eTimerState State;

    public bool IsTicking => State == eTimerState.Ticking;
    public bool IsComplete => State == eTimerState.Complete;
    public bool IsIdle => State == eTimerState.Idle;

    public void Start(float TimeLeft)
    {
        StartingValue = Value = TimeLeft;
        State = eTimerState.Ticking;
    }

    public void Stop()
    {
        State = eTimerState.Idle;
        StartingValue = Value = 0;
    }
}
