namespace Streethaul.Sim.Samples;

/// <summary>Makes the characters in a car lean out of the windows to shoot, and duck when none of them has shot for a while.</summary>
public class NpcCarBehaviour : SceneComponent
{
    public const float MaxIdleTime = 5; // seconds without a shot after which the characters duck

    bool isHided = true;
    double nextHideTime;

    protected CarSlots CarSlots { get; private set; } = null!;

    public void ForceHide()
    {
        nextHideTime = 0;
        isHided = true;
    }

    protected override void Wake() => CarSlots = Object.GetOrAdd<CarSlots>();

    protected override void EachFrame()
    {
        if (isHided || Host.Time.Now <= nextHideTime)
            return;
        isHided = true;
        Show(false);
    }

    protected override void TurnedOff() => ForceHide();

    protected void Show(bool isShowing)
    {
        foreach (var seat in CarSlots.carSlots)
            if (CanShoot(seat))
                seat.NpcInCar!.Show(isShowing);
    }

    protected void Shoot(CarSlot carSlot, Vector3 direction)
    {
        if (CanShoot(carSlot))
            carSlot.NpcInCar!.Shoot(direction);
    }

    protected bool CanShoot(CarSlot carSlot) => carSlot.NpcInCar is not null && carSlot.ShootingSlot;

    /// <summary>
    /// Has to be called while somebody in the car shoots. All who can shoot lean out. They duck <see cref="MaxIdleTime"/> after the last
    /// call.
    /// </summary>
    protected void ResetIdleTime()
    {
        foreach (var seat in CarSlots.carSlots)
            if (CanShoot(seat) && (isHided || !seat.NpcInCarActor!.IsActive)) // the others may have got in since the first shot
                seat.NpcInCar!.Show(true);
        isHided = false;
        nextHideTime = Host.Time.Now + MaxIdleTime;
    }
}

/// <summary>Makes the characters in the player's car shoot where the player aims, if they are on seats from which one can shoot.</summary>
public sealed class PlayerNpcCarBehaviour : NpcCarBehaviour
{
    public IShootTargetProvider targetProvider = new EmptyTargetProvider();

    public void Initialize(IShootTargetProvider targetProvider) => this.targetProvider = targetProvider;

    protected override void EachFrame()
    {
        base.EachFrame();
        if (CarSlots.TakenSeatsCount == 0)
            return;
        var direction = Vector3.Zero;
        foreach (var seat in CarSlots.carSlots)
        {
            if (!CanShoot(seat))
                continue;
            var shoots = targetProvider.GetShootDirection(seat.NpcInCarActor!.Transform.Position, out direction);
            Shoot(seat, shoots ? direction : Vector3.Zero);
        }
        if (!direction.IsZero())
            ResetIdleTime();
    }
}
