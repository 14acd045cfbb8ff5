namespace Streethaul.Content;

/// <summary>Plays the sounds of the turn signals' relay and of the air brakes.</summary>
public sealed class RelayAndBrakeSound : SceneComponent
{
    /// <summary>After a shorter use of the brakes there is no sound, as hardly any pressure has built up.</summary>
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

    /// <summary>Plays the escaping air when the brake is released: loud if the truck stands, quiet while it moves.</summary>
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
