/*
 * Places the crosshairs on each update from the single player's position and input, in one of
 * three ways chosen by the settings. CatchTarget serves the crosshair source: it asks
 * TryFindTarget for a target and falls back to Ahead when there is none. The joystick source uses
 * Ahead directly, and the mouse source takes the input as a world position. Visible positions get
 * their height from DefaultAimPointYPosition, so the crosshair stays in one horizontal plane.
 */
using Streethaul.Sim.Culling;

namespace Streethaul.Sim.Samples;

/// <summary>
/// Moves the crosshair to where the player aims. Depending on the settings, this is the nearest target in his direction, a point at a fixed
/// distance in his direction, or the point under the mouse.
/// </summary>
[CreatedOnRequest]
[RunsIn<LateSimulationGroup>]
public sealed class PlayerTargetSystem : EntitySystem
{
    const float DefaultTargetScale = 1;

    // Below the ground, where the crosshair can't be seen.
    static readonly Vector3 hidden = new(0, -100, 0);
    static readonly Vector3 hiddenWithoutTargets = new(-1000, -100, 0);

    Query targets = null!, playerInputQuery = null!, crossHairQuery = null!;

    protected override void OnCreate()
    {
        targets = Entities.Query().All<PlayerTargetComponent, LocalToWorld>().Present<InViewOfCameraTag>();
        playerInputQuery = Entities.Query().All<PlayerTag, InputComponent, LocalTransform>();
        crossHairQuery = Entities.Query().All<CrossHairComponent, LocalTransform>();
        RunsOnlyWith(playerInputQuery);
        RunsOnlyWith(crossHairQuery);
    }

    protected override void OnUpdate()
    {
        // Single needs exactly one match. While the player's character and his car both match, the
        // crosshairs keep their last place.
        if (playerInputQuery.Count != 1)
            return;
        var player = playerInputQuery.Single();
        var settings = Entities.Singleton<PlayerTargetSettingsReference>().Config;
        var input = Entities.Read<InputComponent>(player);
        var position = Entities.Read<LocalTransform>(player).Position;
        foreach (var crossHair in crossHairQuery.ToArray())
        {
            ref var transform = ref Entities.Write<LocalTransform>(crossHair);
            ref var size = ref Entities.Write<CrossHairComponent>(crossHair);
            switch (settings.PlayerShootDirectionSource)
            {
                case ShootDirectionSource.CrossHair:
                    CatchTarget(crossHair, ref transform, ref size, position, input.ShootDirection, settings);
                    break;
                case ShootDirectionSource.Joystick:
                    transform.Position = input.ShootDirection == Vector3.Zero
                        ? hiddenWithoutTargets
                        : Ahead(position, input.ShootDirection, settings);
                    size.TargetScale = DefaultTargetScale;
                    break;
                case ShootDirectionSource.Mouse:
                    transform.Position = input.ShootInput == Vector3.Zero
                        ? hiddenWithoutTargets
                        : input.ShootInput with { Y = settings.DefaultAimPointYPosition };
                    size.TargetScale = DefaultTargetScale;
                    break;
            }
        }
    }

    void CatchTarget(
        Entity crossHair,
        ref LocalTransform transform,
        ref CrossHairComponent size,
        Vector3 player,
        Vector3 direction,
        PlayerTargetSettings settings)
    {
        // Only the horizontal part counts, so a direction straight up or down hides the crosshair
        // too.
        if (direction.Flat() == Vector3.Zero)
        {
            transform = LocalTransform.At(hidden, Quaternion.Identity);
            return;
        }
        var scale = DefaultTargetScale;
        if (TryFindTarget(player, direction, settings, out var target, out var radius))
        {
            transform.Position = target with { Y = settings.DefaultAimPointYPosition };
            scale = radius;
        }
        else
            transform.Position = Ahead(player, direction, settings);
        // The tag is enabled only when the wanted scale changes. Going from no target to one with
        // radius 2.5 changes 1 to 2.5 and enables it; the next update finds 2.5 and returns.
        if (size.TargetScale == scale)
            return;
        size.TargetScale = scale;
        Entities.SetEnabled<CrossHairUpdateScaleTag>(crossHair, true);
    }

    /// <summary>Finds the nearest target within range that lies roughly in the player's direction.</summary>
    bool TryFindTarget(Vector3 player, Vector3 direction, PlayerTargetSettings settings, out Vector3 target, out float radius)
    {
        // Holds the squared distance to beat, which shrinks with each hit. With a limit of 100,
        // targets 6, 4 and 5 away give 36, 16 and a rejected 25. A target exactly at the limit is
        // rejected, and of two equally near ones the first stays.
        var best = settings.MaxTargetDistanceSQ;
        var isFound = false;
        target = default;
        radius = 0;
        foreach (var chunk in targets)
        {
            var matrices = chunk.Read<LocalToWorld>();
            // Entities of a chunk have the same component types, so one check is enough. Targets
            // without AliveTag are not filtered here; others count only while it is enabled.
            var canDie = chunk.Has<AliveTag>();
            foreach (var i in chunk)
            {
                if (canDie && !chunk.Enabled<AliveTag>()[i])
                    continue;
                var offset = (matrices[i].Position - player).Flat();
                // A zero offset has no angle to the direction, so it is ruled out before
                // Angles.Between.
                if (offset.LengthSquared() >= best
                    || offset == Vector3.Zero
                    || Angles.Between(offset, direction) >= settings.MaxCaptureAngle)
                    continue;
                best = offset.LengthSquared();
                isFound = true;
                target = matrices[i].Position;
                radius = chunk.Read<PlayerTargetComponent>()[i].ScaleRadius;
            }
        }
        return isFound;
    }

    /// <summary>
    /// The direction must not be zero, which both callers check first. From (2, 0, 3) with
    /// direction (0, 0, 5), distance 10 and height 1, the result is (2, 1, 13).
    /// </summary>
    static Vector3 Ahead(Vector3 player, Vector3 direction, PlayerTargetSettings settings) =>
        (player + direction.Normalized() * settings.DefaultAimPointDistance) with { Y = settings.DefaultAimPointYPosition };
}
