namespace Streethaul.Sim.Samples;

/// <summary>Lets enemies who fight go for the nearest on the player's side, and shoot at him.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class EnemyNpcTargetSystem : EntitySystem
{
    // Metres.
    const float targetOffset = 1, minDistanceToMove = 1;

    readonly List<(Entity Entity, Vector3 Position)> targets = [];
    Query enemyQuery = null!, targetQuery = null!;

    protected override void OnCreate()
    {
        enemyQuery = Entities.Query()
            .All<EnemyNpcTag, EnemyNpcCombatStateTag, LocalToWorld>()
            .All<EnemyNpcTargetComponent, NpcTargetComponent>();
        targetQuery = Entities.Query().All<AliveTag, PlayerMobTag, LocalToWorld>();
        RunsOnlyWith(enemyQuery);
    }

    protected override void OnUpdate()
    {
        targets.Clear();
        foreach (var chunk in targetQuery)
        {
            var places = chunk.Read<LocalToWorld>();
            foreach (int i in chunk)
                targets.Add((chunk.Entities[i], places[i].Position));
        }
        foreach (var chunk in enemyQuery)
        {
            var places = chunk.Read<LocalToWorld>();
            var chosen = chunk.Write<EnemyNpcTargetComponent>();
            var orders = chunk.Write<NpcTargetComponent>();
            foreach (int i in chunk)
                Choose(places[i].Position, ref chosen[i].Target, ref orders[i]);
        }
    }

    void Choose(Vector3 enemy, ref Entity chosen, ref NpcTargetComponent order)
    {
        float best = float.MaxValue;
        foreach (var (entity, position) in targets)
        {
            float distance = Vector3.Distance(position, enemy);
            if (distance >= best)
                continue;
            best = distance;
            chosen = entity;
            var approach = position - (position - enemy).Normalized() * targetOffset;
            float way = Vector3.Distance(approach, enemy);
            order = new NpcTargetComponent
            {
                ShootingTargetPosition = position,
                ShootingTargetDistance = distance,
                HasShootingTarget = true,
                MovementTargetPosition = approach,
                MovementTargetDistance = way,
                HasMovementTarget = way >= minDistanceToMove,
            };
        }
    }
}
