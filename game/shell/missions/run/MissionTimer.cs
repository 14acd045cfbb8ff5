namespace Streethaul.Shell;

/// <summary>The job's deadline. It counts down every second, and raises an event when the time is over.</summary>
public sealed class MissionTimer
{
    const float UpdateSeconds = 1;
    const int MaxShownSeconds = 3600, MinutesIndex = 3, SecondsIndex = 6;

    /// <summary>Number of seconds left from which the time is written in red.</summary>
    const int HurrySeconds = 60;
    static readonly Color calmColor = Color.Hex("#F0F0EB"), hurryColor = Color.Hex("#FF5C61");

    readonly Label? timerText;
    readonly char[] text = "<b>19:49<br><size=22>Deadline</size></b>".ToCharArray();
    readonly Timer missionTimer = new();
    float sinceUpdate;

    /// <summary>Raised when the time is over. All listeners are removed then.</summary>
    public event Action? onTimerFinished;

    public MissionTimer(Label? timerText)
    {
        this.timerText = timerText;
        timerText?.Object.SetActive(false);
    }

    public void Start(int seconds)
    {
        sinceUpdate = 0;
        Write(seconds);
        missionTimer.Start(seconds);
        timerText?.Object.SetActive(true);
    }

    /// <summary>Sets the timer to ten seconds, to test by hand what happens at the deadline.</summary>
    public void SetExampleTimer()
    {
        Write(10);
        missionTimer.Start(10);
    }

    public int GetCurrentTimerValue() => (int)missionTimer.Value;
    public int GetCurrentTimerElapsed() => (int)(missionTimer.StartingValue - missionTimer.Value);

    public void Update(float seconds)
    {
        if (!missionTimer.IsTicking)
            return;
        sinceUpdate += seconds;
        if (sinceUpdate <= UpdateSeconds)
            return;
        sinceUpdate -= UpdateSeconds;
        missionTimer.Value -= 1;
        Write((int)missionTimer.Value);
        if (missionTimer.Value <= 0)
            Finish();
    }

    /// <summary>Stops the timer after raising the event, because the listeners still need the time that has passed.</summary>
    void Finish()
    {
        missionTimer.State = eTimerState.Complete;
        var finished = onTimerFinished;
        onTimerFinished = null;
        finished?.Invoke();
        missionTimer.Stop();
    }

    /// <summary>Replaces the digits in the text.</summary>
    void Write(int seconds)
    {
        seconds = Math.Clamp(seconds, 0, MaxShownSeconds);
        WriteTwoDigits(MinutesIndex, seconds / 60);
        WriteTwoDigits(SecondsIndex, seconds % 60);
        if (timerText is null)
            return;
        timerText.SetText(text);
        timerText.Color = seconds <= HurrySeconds ? hurryColor : calmColor;
    }

    void WriteTwoDigits(int at, int value)
    {
        text[at] = (char)('0' + value / 10);
        text[at + 1] = (char)('0' + value % 10);
    }
}
