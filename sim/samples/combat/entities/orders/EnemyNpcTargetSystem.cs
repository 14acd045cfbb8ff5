/*
 * Works in two passes: it first collects the positions of all living characters on the player's
 * side, then lets each fighting enemy search that list for the nearest one. The result is written
 * as an order in NpcTargetComponent, which NpcInputSystem turns into walking and shooting.
 */
namespace Streethaul.Sim.Samples;

/// <summary>Makes fighting enemies walk towards the nearest character on the player's side, and shoot at it.</summary>
[CreatedOnRequest]
[RunsIn<SimulationGroup>]
public sealed class EnemyNpcTargetSystem : EntitySystem
{
    const float targetOffset = 1; // how far from its target an enemy stops, in metres
    const float minDistanceToMove = 1; // the shortest distance for which an enemy starts to walk, in metres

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
        // The list is reused between updates, so old positions have to go before new ones are
        // added.
        targets.Clear();
        foreach (var chunk in targetQuery)
        {
            var matrices = chunk.Read<LocalToWorld>();
            foreach (var i in chunk)
                targets.Add((chunk.Entities[i], matrices[i].Position));
        }
        foreach (var chunk in enemyQuery)
        {
            var matrices = chunk.Read<LocalToWorld>();
            var selected = chunk.Write<EnemyNpcTargetComponent>();
            var orders = chunk.Write<NpcTargetComponent>();
            foreach (var i in chunk)
                SelectTarget(matrices[i].Position, ref selected[i].Target, ref orders[i]);
        }
    }

    /// <summary>
    /// Rewrites the order whenever a nearer target turns up, so the last write belongs to the
    /// nearest. If the list is empty, selection and order stay as they were.
    /// </summary>
    void SelectTarget(Vector3 enemy, ref Entity selected, ref NpcTargetComponent order)
    {
        var best = float.MaxValue;
        foreach (var (entity, position) in targets)
        {
            var distance = Vector3.Distance(position, enemy);
            // Of two targets at the same distance, the first in the list wins.
            if (distance >= best)
                continue;
            best = distance;
            selected = entity;
            // The enemy stops 1 m short of the target, on its own side. From 10 m away it has 9 m
            // to walk. From 1.5 m away it has 0.5 m, which is below minDistanceToMove, so it
            // stands still but still has its shooting target.
            var approach = position - (position - enemy).Normalized() * targetOffset;
            var distanceToWalk = Vector3.Distance(approach, enemy);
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
