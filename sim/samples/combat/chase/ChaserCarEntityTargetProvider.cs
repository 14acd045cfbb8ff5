namespace Streethaul.Sim.Samples;

/// <summary>Gives the position of the player's entity, whether he walks or drives.</summary>
public sealed class ChaserCarEntityTargetProvider(EntityManager entityManager) : ShootTargetProviderBase, IAIShotTargetProvider
{
    readonly Query player = entityManager.Query().All<PlayerTag, LocalTransform>();
    LocalTransform lastTargetTranform = LocalTransform.Identity;

    public override bool HasTarget => player.Count == 1;

    /// <summary>The player's direction at the last call of <see cref="GetTarget"/>.</summary>
    public Vector3 TargetForward => Vector3.Transform(Vector3.UnitZ, lastTargetTranform.Rotation);

    public Vector3 TargetVelocity =>
        HasTarget && entityManager.TryRead(player.Single(), out VelocityComponent velocity) ? velocity.Value : Vector3.Zero;

    public override Vector3 GetTarget()
    {
        if (!HasTarget)
            return Vector3.Zero;
        lastTargetTranform = entityManager.Read<LocalTransform>(player.Single());
        return lastTargetTranform.Position;
    }
}
