namespace Streethaul.Sim.Samples;

/// <summary>Has fighting enemies walk towards the nearest character on the player's side, and shoot at it.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class EnemyNpcTargetSystem : EntitySystem
{
    // In metres: how far from its target an enemy stops, and the shortest distance for which it starts to walk.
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
            float distanceToWalk = Vector3.Distance(approach, enemy);
            order = new NpcTargetComponent
            {
                ShootingTargetPosition = position,
                ShootingTargetDistance = distance,
                HasShootingTarget = true,
                MovementTargetPosition = approach,
                MovementTargetDistance = distanceToWalk,
                HasMovementTarget = distanceToWalk >= minDistanceToMove,
            };
        }
    }
}
