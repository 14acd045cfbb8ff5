namespace Streethaul.Sim.Samples;

/// <summary>The target of a chase, with its direction and velocity.</summary>
public interface IAIShotTargetProvider : IShootTargetProvider
{
    Vector3 TargetForward { get; }

    /// <summary>Metres per second.</summary>
    Vector3 TargetVelocity { get; }
}

/// <summary>Makes the officers in a police car shoot when the player is near and can see the car.</summary>
public sealed class AiNpcCarBehaviour : NpcCarBehaviour
{
    IAIShotTargetProvider? shootTargetProvider;
    Camera? mainCamera;

    public float shootDistance = 10; // metres

    public bool IsCombatState { get; set; }

    public void Initialize(IAIShotTargetProvider shootTargetProvider, Camera? mainCamera)
    {
        this.shootTargetProvider = shootTargetProvider;
        this.mainCamera = mainCamera;
    }

    protected override void EachFrame()
    {
        if (CarSlots.TakenSeatsCount == 0)
            return;
        base.EachFrame();
        if (!IsCombatState)
            return;
        if (IsNearEnough() && ShootAll())
            return;
        for (var i = 0; i < CarSlots.SlotCount; i++)
            Shoot(CarSlots.GetSlot(i)!, Vector3.Zero);
    }

    bool IsNearEnough() =>
        mainCamera.Exists() && mainCamera.InViewOfCamera(Transform.Position) && shootTargetProvider is { HasTarget: true } target
        && Vector3.Distance(Transform.Position, target.GetTarget()) < shootDistance;

    /// <returns>Whether at least one officer shot.</returns>
    bool ShootAll()
    {
        var hasShot = false;
        for (var i = 0; i < CarSlots.SlotCount; i++)
        {
            var seat = CarSlots.GetSlot(i)!;
            if (seat.NpcInCarActor is not { IsDestroyed: false } shooter
                || !shootTargetProvider!.GetShootDirection(shooter.Transform.Position, out var direction))
                continue;
            Shoot(seat, direction);
            hasShot = true;
        }
        if (hasShot)
            ResetIdleTime();
        return hasShot;
    }
}
