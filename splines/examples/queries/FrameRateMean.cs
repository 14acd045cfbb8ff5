namespace Streethaul.Splines.Examples;

/// <summary>Frames a second, as the mean of samples that are taken now and then from smoothed frame times.</summary>
sealed class FrameRateMean(int samples, float interval)
{
    const float smoothing = 0.1f, shortest = 0.0001f, lowest = 0.001f;

    readonly float[] fpsContainer = new float[samples];
    float deltaTime, fpsUpdateIntervalTimer = float.MaxValue; // the first sample is taken at once
    int fpsContainerIndex;

    public float AverageFps { get; private set; }

    /// <summary>Once a frame, with its real seconds.</summary>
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

    /// <summary>Places that were never filled don't count.</summary>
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
