namespace Streethaul.Shell;

/// <summary>The job's deadline: counts down once a second and tells when it has run out.</summary>
public sealed class MissionTimer
{
    const float timerCheckTime = 1;
    const int LongestShown = 3600, MinutesAt = 3, SecondsAt = 6;

    /// <summary>Seconds left from which the time is written in red.</summary>
    const int Hurry = 60;
    static readonly Color calmColor = Color.Hex("#F0F0EB"), hurryColor = Color.Hex("#FF5C61");

    readonly Label? timerText;
    readonly char[] text = "<b>19:49<br><size=22>Deadline</size></b>".ToCharArray();
    readonly Timer missionTimer = new();
    float t;

    /// <summary>Raised once for each start.</summary>
    public event Action? onTimerFinished;

    public MissionTimer(Label? timerText)
    {
        this.timerText = timerText;
        timerText?.Object.SetActive(false);
    }

    public void Start(int seconds)
    {
        t = 0;
        Write(seconds);
        missionTimer.Start(seconds);
        timerText?.Object.SetActive(true);
    }

    /// <summary>Ten seconds, for trying out what happens at the deadline.</summary>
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
        t += seconds;
        if (t <= timerCheckTime)
            return;
        t -= timerCheckTime;
        missionTimer.Value -= 1;
        Write((int)missionTimer.Value);
        if (missionTimer.Value <= 0)
            Finish();
    }

    /// <summary>Whoever listens still reads how long the job took.</summary>
    void Finish()
    {
        missionTimer.State = eTimerState.Complete;
        var finished = onTimerFinished;
        onTimerFinished = null;
        finished?.Invoke();
        missionTimer.Stop();
    }

    /// <summary>Replaces the two pairs of digits where they stand.</summary>
    void Write(int seconds)
    {
        seconds = Math.Clamp(seconds, 0, LongestShown);
        WriteTwoDigits(MinutesAt, seconds / 60);
        WriteTwoDigits(SecondsAt, seconds % 60);
        if (timerText is null)
            return;
        timerText.SetText(text);
        timerText.Color = seconds <= Hurry ? hurryColor : calmColor;
    }

    void WriteTwoDigits(int at, int value)
    {
        text[at] = (char)('0' + value / 10);
        text[at + 1] = (char)('0' + value % 10);
    }
}
