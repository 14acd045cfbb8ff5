namespace Streethaul.Ui;

/// <summary>Tells how to back out when a pedal is held and the truck with gears doesn't move: its driver is stuck, or expects the brake to reverse.</summary>
sealed class ReverseHint(SceneObject tag)
{
    const float Patience = 2;

    float held;

    public void Update(PalloweCarController? truck, float seconds)
    {
        if (truck is not { UseSimpleControlls: false, stationary: true, currentGear: not AutomaticGears.Reverse }) held = 0;
        else if (truck.currentAccelerationValue > 0 || truck.currentBrakeValue > 0) held += seconds;
        tag.SetActive(held > Patience);
    }
}
