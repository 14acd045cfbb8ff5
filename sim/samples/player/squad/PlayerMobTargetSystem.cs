namespace Streethaul.Sim.Samples;

/// <summary>Keeps the player's squad near the player, and makes it shoot where the player shoots.</summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
public sealed class PlayerMobTargetSystem : EntitySystem
{
    // How far from the player a member of the squad stands, in metres.
    const float minumumRandomDistanceForTarget = 1;
    const float maximumRandomDistanceForTarget = 1.9f;

    const float maxPreviousPlayerPositionOffset = 0.2f; // metres that the player walks before the squad follows

    // In radians, so both are more than a full turn: the fixed angle points in the same direction as 132 degrees, and a random angle can
    // point in any direction.
    const float FIXED_ANGLE = 40;
    const float RANDOM_ANGLE = 15;

    const float lockRandomTime = 2; // seconds between two random positions

    Query crossHairQuery = null!, playerQuery = null!, playerMobQuery = null!;

    protected override void OnCreate()
    {
        crossHairQuery = Entities.Query().All<CrossHairComponent, LocalToWorld>();
        playerQuery = Entities.Query().All<PlayerTag, InputComponent, LocalToWorld>();
        playerMobQuery = Entities.Query().All<PlayerMobNpcComponent, NpcTargetComponent, LocalTransform>().None<PlayerTag>();
        RunsOnlyWith(playerQuery);
        RunsOnlyWith(playerMobQuery);
    }

    protected override void OnUpdate()
    {
        if (playerQuery.Count != 1 || FindCrosshair() is not { } crosshairPos)
            return;
        var player = playerQuery.Single();
        var playerPosition = Entities.Read<LocalToWorld>(player).Position;
        var playerIsShooting = Entities.Read<InputComponent>(player).ShootInput != Vector3.Zero;
        var time = (float)World.Time.ElapsedTime;
        // One seed is used for the whole squad in a frame.
        var seed = XorShift.DrawSeed(World.Host!.Random);
        foreach (var chunk in playerMobQuery)
        {
            var poses = chunk.Read<LocalTransform>();
            var targets = chunk.Write<NpcTargetComponent>();
            var members = chunk.Write<PlayerMobNpcComponent>();
            foreach (var i in chunk)
            {
                var position = poses[i].Position;
                Follow(ref members[i], ref targets[i], position, playerPosition, time, seed);
                targets[i].ShootingTargetPosition = crosshairPos;
                targets[i].ShootingTargetDistance = Vector3.Distance(crosshairPos, position);
                targets[i].HasShootingTarget = playerIsShooting;
            }
        }
    }

    Vector3? FindCrosshair()
    {
        foreach (var chunk in crossHairQuery)
            foreach (var i in chunk)
                return chunk.Read<LocalToWorld>()[i].Position;
        return null;
    }

    static void Follow(
        ref PlayerMobNpcComponent member,
        ref NpcTargetComponent target,
        Vector3 position,
        Vector3 playerPosition,
        float time,
        uint seed)
    {
        var groundPosition = position.Flat();
        var playerHasMoved = Vector3.Distance(member.PreviousPlayerPosition, playerPosition) > maxPreviousPlayerPositionOffset;
        target.HasMovementTarget = playerHasMoved || Vector3.Distance(groundPosition, playerPosition) > maximumRandomDistanceForTarget;
        if (!target.HasMovementTarget)
            return;
        target.MovementTargetPosition = GetRandomTargetPosition(ref member, playerPosition, groundPosition, member.SideIndex, time, seed);
        target.MovementTargetDistance = Vector3.Distance(target.MovementTargetPosition, position);
    }

    /// <summary>
    /// A position beside the player: for one frame every few seconds a random one, and otherwise one at a fixed distance and angle.
    /// </summary>
    public static Vector3 GetRandomTargetPosition(
        ref PlayerMobNpcComponent mobNpcComponent, Vector3 playerPosition, Vector3 npcPosition, int sideIndex, float time, uint seed)
    {
        float distance = (minumumRandomDistanceForTarget + maximumRandomDistanceForTarget) / 2, offset = 0;
        if (time > mobNpcComponent.NextUnlockTime)
        {
            var random = new XorShift(seed);
            distance = random.NextFloat(minumumRandomDistanceForTarget, maximumRandomDistanceForTarget);
            offset = random.NextFloat(-RANDOM_ANGLE, RANDOM_ANGLE);
            mobNpcComponent.PreviousPlayerPosition = playerPosition;
            mobNpcComponent.NextUnlockTime = time + lockRandomTime;
        }
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, sideIndex * FIXED_ANGLE + offset);
        return playerPosition - Vector3.Transform((playerPosition - npcPosition).Normalized() * distance, turn);
    }
}
