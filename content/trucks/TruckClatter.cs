/*
 * Turns what happens to a truck into one-shot sounds and the horn. The horn follows its key
 * through a listener that lives from TurnedOn to TurnedOff. Each frame, the relay and the air
 * brake compare the truck's state with that of the frame before and play on a change. Hits arrive
 * through CollisionBegan.
 */
using Streethaul.Ui;

namespace Streethaul.Content;

/// <summary>Horn, turn signals, brakes and hits of a truck.</summary>
public sealed class TruckClatter : SceneComponent
{
    /// <summary>Newton seconds: a touch that is just heard, and one that is as loud as any.</summary>
    const float SoftHit = 2000, HardHit = 30000;
    const float SecondsBetweenHits = 0.25f;

    public PalloweCarController Truck = null!;
    public AudioSource Horn = null!, AirBrake = null!, Relay = null!, Crash = null!;

    bool wasBlinking, wasHeldByBrake;
    double quietUntil;

    protected override void TurnedOn() => DriveControls.Of(Host).Actions.Listen(DriveAction.Horn, Blow);

    protected override void TurnedOff()
    {
        DriveControls.Of(Host).Actions.Forget(DriveAction.Horn, Blow);
        // Once the listener is gone, letting go of the key no longer reaches Blow, so the horn
        // would sound on.
        Horn.Stop();
    }

    void Blow(float pressed)
    {
        if (pressed > 0) Horn.Play();
        else Horn.Stop();
    }

    protected override void EachFrame()
    {
        FollowTurnSignals();
        FollowBrake();
    }

    void FollowTurnSignals()
    {
        if (Truck.palloweLightController is not { } lights) return;
        var blinks = IsLit(lights.leftTurnLights) || IsLit(lights.rightTurnLights);
        if (blinks == wasBlinking) return;
        wasBlinking = blinks;
        Relay.Clip = blinks ? Sounds.RelayOn : Sounds.RelayOff;
        Relay.Play();
    }

    /// <summary>
    /// The first lamp stands for its side. TruckCockpit appends its arrow at the end, so the first
    /// stays the same.
    /// </summary>
    static bool IsLit(SceneObject[] lamps) => lamps.Length > 0 && lamps[0].IsActive;

    /// <summary>Air escapes when the brake that held the truck is let go.</summary>
    void FollowBrake()
    {
        // Ends when both brake values are 0 or when the truck starts to move.
        var isHeld = Truck.stationary && (Truck.currentBrakeValue > 0 || Truck.currentHandbrakeValue > 0);
        if (wasHeldByBrake && !isHeld) AirBrake.Play();
        wasHeldByBrake = isHeld;
    }

    protected override void CollisionBegan(Contact contact)
    {
        if (contact.Impulse < SoftHit || contact.Other.Object.Layer == Layers.Ground || Host.Time.Now < quietUntil) return;
        // Dropped hits don't prolong the pause: after one at 10.0 s, the next can sound from 10.25
        // s.
        quietUntil = Host.Time.Now + SecondsBetweenHits;
        // An impulse of 15000 gives 0.6; from 30000 on it stays at 0.9.
        Crash.Volume = 0.3f + 0.6f * Math.Clamp(contact.Impulse / HardHit, 0, 1);
        Crash.Play();
    }
}
