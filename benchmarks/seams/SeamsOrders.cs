/*
 * Gives orders to people and cars through two path selectors, one for each kind, which are found
 * in the scene or created when first needed. TrafficTag decides which of them handles an entity.
 * People are sent to a random node, and cars to a random lane of a random node, by the selector's
 * path service. If that service reports that there is no way, the entity is let go after a short
 * delay.
 */
using Streethaul.Engine;
using Streethaul.Entities;
using Streethaul.Sim;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Bench;

/// <summary>Chooses people and cars and sends them somewhere, as a player's clicks do in the town of orders.</summary>
sealed class SeamsOrders(SeamsTown town)
{
    const float SecondsLost = 1;

    /// <summary>
    /// Null until the first order of its kind. IsSelected and LetGoAll read these fields and not
    /// the properties, so that they create no selector.
    /// </summary>
    PathSelectorBase? people, cars;

    PathSelectorBase People => people ??= Add<PedestrianPathSelector, PedestrianCustomPathService>();
    PathSelectorBase Cars => cars ??= Add<TrafficPathSelector, TrafficCustomPathService>();

    /// <summary>Whoever was sent somewhere goes on with his life when he is there, or when there is no way.</summary>
    T Add<T, TService>() where T : PathSelectorBase, new() where TService : EntityCustomPathServiceBase, new()
    {
        // An inactive selector of the scene is taken too, before a new one is created.
        var selector = town.Host.FindAll<T>(includeInactive: true).FirstOrDefault() ?? Create<T, TService>();
        selector.selectorSettings.pathCompleteAction = PathSelectorBase.PathCompleteActionType.ContinueRandom;
        selector.Enabled = false; // the town's own clicks choose nobody
        // This runs once for each selector, since the properties keep what Add returns. A second
        // subscription would let the same entity go twice.
        selector.entityCustomPathService.OnStatusUpdated += (who, status) =>
        {
            if (status == PathStatus.NotFound)
                town.After(SecondsLost, () => LetGo(selector, who));
        };
        return selector;
    }

    T Create<T, TService>() where T : PathSelectorBase, new() where TService : EntityCustomPathServiceBase, new()
    {
        var o = town.Host.ActiveScene!.Create("Orders");
        var service = o.Add<TService>();
        return o.Add<T>(s =>
        {
            s.entityCustomPathService = service;
            s.destinationType = PathSelectorBase.DestinationType.CustomPoint;
        });
    }

    public bool IsSelected(Entity who) => people?.SelectedEntity == who || cars?.SelectedEntity == who;

    PathSelectorBase SelectorOf(Entity who) => town.Entities.Has<TrafficTag>(who) ? Cars : People;

    /// <summary>Whoever is selected stands still. A second time lets him go.</summary>
    public void Select(Entity who) => SelectorOf(who).SelectEntity(who);

    public void SendPerson(Entity person)
    {
        var nodes = town.Entities.Query().Present<NodeSettingsComponent, LocalToWorld>().ToArray();
        People.entityCustomPathService.SetFollowPath(person, town.Pick(nodes));
    }

    public void SendCar(Entity car)
    {
        var service = (TrafficCustomPathService)Cars.entityCustomPathService;
        var nodes = town.Entities.Query().All<TrafficNodeSettingsComponent, DynamicBuffer<PathConnectionElement>>().ToArray();
        var lanes = town.Entities.Buffer<PathConnectionElement>(town.Pick(nodes));
        // The picked node may have no lanes, and then the car gets no order this time.
        if (lanes.Length == 0)
            return;
        service.SetFollowPath(car, lanes[town.Dice.Next(lanes.Length)].GlobalPathIndex);
    }

    /// <summary>
    /// The first call drops whoever is selected now, who may be somebody else. Then the entity is
    /// selected just so that the last call applies to it.
    /// </summary>
    static void LetGo(PathSelectorBase selector, Entity who)
    {
        selector.UnselectEntity(entityDestroyed: false);
        selector.SelectEntity(who);
        selector.UnselectEntity(entityDestroyed: false);
    }

    public void CallBack(Entity who) => SelectorOf(who).entityCustomPathService.RemoveFollowPath(who);

    /// <summary>Whoever is on his way goes on.</summary>
    public void LetGoAll()
    {
        people?.UnselectEntity(entityDestroyed: false);
        cars?.UnselectEntity(entityDestroyed: false);
    }
}
