using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Sends an API call in the first frame of its scene.</summary>
public sealed class APICallOnStart : SceneComponent
{
    public BaseAPICall apiCallOnEnd = null!;

    protected override void FirstFrame() => apiCallOnEnd.FireAPICall();
}

/// <summary>Sends an API call a short time after its scene has started.</summary>
public sealed class FireAPICallWithDelay : SceneComponent
{
    public BaseAPICall apiCallOnEnd = null!;

    /// <summary>Delay in seconds of game time.</summary>
    public float delay = 0.2f;

    protected override void FirstFrame() => StartRoutine(Fire());

    IEnumerator Fire()
    {
        yield return new WaitSeconds(delay);
        apiCallOnEnd.FireAPICall();
    }
}
