namespace Streethaul.Content;

/// <summary>The relay of a truck's turn signals and the air of its brakes.</summary>
public sealed class TruckClatter : SceneComponent
{
    /// <summary>A shorter touch of the pedal has built up no pressure worth hearing.</summary>
    const float SecondsToBuildPressure = 0.6f;

    public PalloweCarController Truck = null!;
    public AudioSource AirBrake = null!, Relay = null!;

    bool wasBlinking;
    float brakedSeconds;

    protected override void EachFrame()
    {
        FollowTurnSignals();
        FollowBrake();
    }

    void FollowTurnSignals()
    {
        if (Truck.palloweLightController is not { } lights)
            return;
        var blinks = IsLit(lights.leftTurnLights) || IsLit(lights.rightTurnLights);
        if (blinks == wasBlinking)
            return;
        wasBlinking = blinks;
        Relay.Clip = blinks ? Sounds.RelayOn : Sounds.RelayOff;
        Relay.Play();
    }

    static bool IsLit(SceneObject[] lamps) => lamps.Length > 0 && lamps[0].IsActive;

    /// <summary>Air escapes when a brake is let go: all of it from one that held the truck, a little on the way.</summary>
    void FollowBrake()
    {
        if (Truck.currentBrakeValue > 0 || Truck.currentHandbrakeValue > 0)
        {
            brakedSeconds += Host.Time.Delta;
            return;
        }
        if (brakedSeconds > SecondsToBuildPressure)
        {
            (AirBrake.Volume, AirBrake.Pitch) = Truck.stationary ? (0.5f, 1) : (0.22f, 1.25f);
            AirBrake.Play();
        }
        brakedSeconds = 0;
    }
}
