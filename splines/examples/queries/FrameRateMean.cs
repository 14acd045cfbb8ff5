namespace Streethaul.Splines.Examples;

/// <summary>Measures the frame rate: the average of several samples of the smoothed frame time.</summary>
sealed class FrameRateMean(int samples, float interval)
{
    const float smoothing = 0.1f, shortest = 0.0001f, lowest = 0.001f;

    readonly float[] fpsContainer = new float[samples];
    float deltaTime, fpsUpdateIntervalTimer;
    int fpsContainerIndex;

    public float AverageFps { get; private set; }

    /// <summary>Must be called once a frame, with the real time since the last call in seconds.</summary>
    public void Advance(float seconds)
    {
        deltaTime += (seconds - deltaTime) * smoothing;
        fpsUpdateIntervalTimer += deltaTime;
        if (fpsUpdateIntervalTimer <= interval)
            return;
        fpsUpdateIntervalTimer = 0;
        fpsContainer[fpsContainerIndex] = deltaTime > shortest ? 1 / deltaTime : 0;
        fpsContainerIndex = (fpsContainerIndex + 1) % fpsContainer.Length;
        AverageFps = Mean();
    }

    /// <summary>Leaves out entries that aren't filled yet.</summary>
    float Mean()
    {
        var sum = 0f;
        var count = 0;
        foreach (var sample in fpsContainer)
        {
            if (sample <= lowest)
                continue;
            sum += sample;
            count++;
        }
        return count > 0 ? sum / count : 0;
    }
}
