using System.Numerics;

namespace Streethaul.Ui;

/// <summary>
/// Tells how to back out when a pedal is held and the truck with gears doesn't move: its driver is stuck, or expects the brake to reverse.
/// </summary>
sealed class ReverseHint(SceneObject tag)
{
    const float Patience = 2;

    /// <summary>Km/h of the truck itself: in a crash a wheel can lose the ground, and then spins on for a quarter of a minute.</summary>
    const float Stands = 1;

    /// <summary>Metres. A truck that stands and yet is that far from where it stood was towed back, and is free.</summary>
    const float Towed = 1;

    float held;
    bool brakesAnew;
    Vector3 place;

    public void Update(PalloweCarController? truck, float seconds)
    {
        var isTowed = truck is not null && Vector3.Distance(truck.Transform.Position, place) > Towed;
        place = truck?.Transform.Position ?? place;
        if (!isTowed
            && truck is { UseSimpleControlls: false, currentSpeed: > -Stands and < Stands, currentGear: not AutomaticGears.Reverse })
        {
            // Whoever keeps the brake down since he stopped only waits, say for a green light.
            if (truck.currentBrakeValue <= 0)
                brakesAnew = true;
            if (truck.currentAccelerationValue > 0 || (truck.currentBrakeValue > 0 && brakesAnew))
                held += seconds;
        }
        else
        {
            held = 0;
            brakesAnew = false;
        }
        tag.SetActive(held > Patience);
    }
}
