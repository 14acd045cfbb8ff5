using Streethaul.Sim.Roads;

namespace Streethaul.Content;

/// <summary>
/// A traffic light post. It shows the lights that cars obey at its junction: one to those who stop beside it, and one to those who see it
/// across the junction. Whoever stands first at a red light has his own post beside his shoulder, and needs the other. If there are none,
/// the post's amber lamp blinks.
/// </summary>
sealed class SignalPost : SceneComponent
{
    /// <summary>The amber lamp, which is active while the post has no light to show.</summary>
    public SceneObject blinking = null!;

    /// <summary>Created only for posts that show lights, because few do.</summary>
    (SignalHead Beside, SignalHead Across)? heads;

    PostLights shown;

    protected override void TurnedOn() => Host.Service<SignalLights>()?.Add(this);

    protected override void TurnedOff() => Host.Service<SignalLights>()?.Remove(this);

    public void Show(PostLights lights, TrafficLightHybridService service)
    {
        if (lights == shown)
            return;
        shown = lights;
        var blinks = lights == default;
        blinking.SetActive(blinks);
        var (beside, across) = heads ??= AddHeads();
        beside.Show(lights.Beside, service);
        across.Show(lights.Across, service);
        across.Object.SetActive(!blinks);
    }

    (SignalHead Beside, SignalHead Across) AddHeads()
    {
        var side = Parts.AddShadowless(Object, TrafficLightModel.OnBrackets, CityMaterials.Plain);
        side.Transform.LocalPosition = new(TrafficLightModel.BracketLength, 0, 0);
        side.Transform.LocalRotation = Rotations.Yaw(90);
        return (SignalHead.AddTo(Object), SignalHead.AddTo(side));
    }
}

/// <summary>The ids of the lights that a post shows, or 0 for none.</summary>
/// <param name="Beside">The light of the drivers who stop beside the post.</param>
/// <param name="Across">The light of the drivers who see the post on the right behind the junction.</param>
readonly record struct PostLights(int Beside, int Across);
