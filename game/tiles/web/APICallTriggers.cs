using System.Collections;

namespace Streethaul.Tiles;

/// <summary>Makes a call as soon as its scene runs.</summary>
public sealed class APICallOnStart : SceneComponent
{
    public BaseAPICall apiCallOnEnd = null!;

    protected override void FirstFrame() => apiCallOnEnd.FireAPICall();
}

/// <summary>Makes a call a little after its scene has started.</summary>
public sealed class FireAPICallWithDelay : SceneComponent
{
    public BaseAPICall apiCallOnEnd = null!;

    /// <summary>Seconds of game time.</summary>
    public float delay = 0.2f;

    protected override void FirstFrame() => StartRoutine(Fire());

    IEnumerator Fire()
    {
        yield return new WaitSeconds(delay);
        apiCallOnEnd.FireAPICall();
    }
}
