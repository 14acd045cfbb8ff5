using System.Numerics;

namespace Streethaul.Ui;

/// <summary>
/// Shows how to reverse if a pedal is held and the truck doesn't move. The player is then stuck, or expects the brake to make a truck with
/// gears reverse. Once he has driven backwards he knows how, and only a throttle that doesn't move the truck brings the hint.
/// </summary>
/// <param name="hasTwoPedals">Whether the hint is for trucks that shift by themselves. Each gearbox has a hint of its own.</param>
sealed class ReverseHint(SceneObject tag, bool hasTwoPedals)
{
    const float SecondsUntilHint = 2;

    /// <summary>
    /// Speed in km/h below which the truck counts as standing. The speed of the wheels is no
    /// use for this: after a crash, a wheel in the air can spin for 15 seconds.
    /// </summary>
    const float StandingSpeed = 1;

    /// <summary>Metres that a standing truck moves from one frame to the next if it is towed back. It isn't stuck any more then.</summary>
    const float TowedDistance = 1;

    float secondsHeld;
    bool hasReleasedBrake, hasReversed;
    Vector3 place;

    public void Update(PalloweCarController? truck, float seconds)
    {
        var isTowed = truck is not null && Vector3.Distance(truck.Transform.Position, place) > TowedDistance;
        place = truck?.Transform.Position ?? place;
        hasReversed |= truck is { currentGear: AutomaticGears.Reverse, currentSpeed: < -StandingSpeed }
            && truck.UseSimpleControlls == hasTwoPedals;
        if (!isTowed
            && truck is { currentSpeed: > -StandingSpeed and < StandingSpeed }
            && truck.UseSimpleControlls == hasTwoPedals
            && truck.currentGear != AutomaticGears.Reverse)
        {
            // A brake that is held since the truck stopped doesn't count: the player may be waiting for a green light.
            if (truck.currentBrakeValue <= 0)
                hasReleasedBrake = true;
            if (truck.currentAccelerationValue > 0 || (truck.currentBrakeValue > 0 && hasReleasedBrake && !hasReversed))
                secondsHeld += seconds;
        }
        else
        {
            secondsHeld = 0;
            hasReleasedBrake = false;
        }
        tag.SetActive(secondsHeld > SecondsUntilHint);
    }
}
