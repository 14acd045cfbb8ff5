using System.Collections;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Shows how many frames per second are drawn: now, on average, at least and at most. It measures while it is enabled.</summary>
public class FPSDisplay : SceneComponent
{
    const float MaxFPS = 999.9f;
    const string NanText = "NaN", NothingYet = "-";

    public SceneObject fpsPanel = null!;
    public Label currentFPSText = null!, avgFPSText = null!, maxFSPText = null!;
    public Label? minFPSText, minOnePercFPSText, minZeroOnePercFPSText;
    public Button? resetButton;

    public float updateInterval = 0.05f; // seconds between two measurements
    public float uiUpdateInterval = 0.25f; // seconds between two updates of the labels

    /// <summary>The measurement starts anew this many seconds after the display was enabled. With 0, it doesn't.</summary>
    public float resetDelayAtStart;

    readonly FrameRates rates = new();

    /// <summary>The texts of all rates. They are created once, so that an update of the labels allocates nothing.</summary>
    string[]? fpsStrings;
    float currentFPS, averageFPS, minimumFPS, maximumFPS, minOnePerc, minZeroOnePerc;
    int totalFrameCount, tempFrameCount, tickCount;
    double tStamp, tStampTemp, uiTStampTemp;
    bool waitForReset;

    double Now => Host.Time.Real;

    protected override void Wake()
    {
        if (resetButton is not null)
            resetButton.Clicked += () => ResetCounter(false);
    }

    protected override void TurnedOn()
    {
        PrepareTexts();
        fpsPanel.SetActive(true);
        Begin();
    }

    public void Enable()
    {
        if (IsActiveAndEnabled)
            Begin();
        Enabled = true;
        fpsPanel.SetActive(true);
    }

    /// <summary>Stops the measurement. The panel stays visible.</summary>
    public void Stop() => Enabled = false;

    /// <summary>
    /// Waits until the condition is false, then waits for the delay in seconds of game time, and restarts the measurement.
    /// </summary>
    public void ResetWithDelay(float delay, bool enableAfterReset, Func<bool>? waitCondition) =>
        StartRoutine(ResetLater(delay, enableAfterReset, waitCondition));

    public void ResetCounter(bool enableAfterReset)
    {
        PrepareTexts();
        waitForReset = false;
        tStamp = tStampTemp = uiTStampTemp = Now;
        minimumFPS = MaxFPS;
        currentFPS = averageFPS = maximumFPS = minOnePerc = minZeroOnePerc = 0;
        totalFrameCount = tempFrameCount = tickCount = 0;
        rates.Clear();
        if (enableAfterReset)
            Enable();
    }

    protected override void EachFrame()
    {
        if (waitForReset)
            return;
        totalFrameCount++;
        tempFrameCount++;
        if (Now - tStampTemp > updateInterval)
            Measure();
        if (Now - uiTStampTemp > uiUpdateInterval)
            Show();
    }

    void Begin()
    {
        tStampTemp = uiTStampTemp = Now;
        if (resetDelayAtStart > 0)
            ResetWithDelay(resetDelayAtStart, false, null);
    }

    void Measure()
    {
        tickCount++;
        currentFPS = (float)(tempFrameCount / (Now - tStampTemp));
        averageFPS = (float)(totalFrameCount / (Now - tStamp));
        minimumFPS = MathF.Min(minimumFPS, currentFPS);
        maximumFPS = MathF.Max(maximumFPS, currentFPS);
        rates.Add(currentFPS);
        minOnePerc = rates.MeanOfLowest((int)MathF.Round(tickCount * 0.01f));
        minZeroOnePerc = rates.MeanOfLowest((int)MathF.Round(tickCount * 0.001f));
        tStampTemp = Now;
        tempFrameCount = 0;
    }

    void Show()
    {
        uiTStampTemp = Now;
        currentFPSText.Text = TextOf(currentFPS);
        avgFPSText.Text = TextOf(averageFPS);
        maxFSPText.Text = TextOf(maximumFPS);
        minFPSText?.SetText(TextOf(minimumFPS));
        minOnePercFPSText?.SetText(minOnePerc > 0 ? TextOf(minOnePerc) : NanText);
        minZeroOnePercFPSText?.SetText(minZeroOnePerc > 0 ? TextOf(minZeroOnePerc) : NanText);
    }

    IEnumerator ResetLater(float delay, bool enableAfterReset, Func<bool>? waitCondition)
    {
        waitForReset = true;
        foreach (var label in (ReadOnlySpan<Label?>)
        [
            currentFPSText, avgFPSText, maxFSPText, minFPSText, minOnePercFPSText, minZeroOnePercFPSText
        ])
            label?.SetText(NothingYet);
        if (waitCondition is not null)
            yield return new WaitWhile(waitCondition);
        if (delay > 0)
            yield return new WaitSeconds(delay);
        ResetCounter(enableAfterReset);
    }

    void PrepareTexts() => fpsStrings ??= [.. Enumerable.Range(0, FrameRates.Buckets).Select(i => (i / 10f).ToString("0.0"))];

    string TextOf(float rate) => fpsStrings![FrameRates.BucketOf(rate)];
}
