using Streethaul.Entities;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Roads;
using Streethaul.Sim.Traffic;

namespace Streethaul.Common;

/// <summary>Selects people and cars and sends them elsewhere, as a player does with clicks in the scene "town-orders".</summary>
sealed class SeamsOrders(SeamsTown town)
{
    const float SecondsLost = 1;

    PathSelectorBase? people, cars;

    PathSelectorBase People => people ??= Add<PedestrianPathSelector, PedestrianCustomPathService>();
    PathSelectorBase Cars => cars ??= Add<TrafficPathSelector, TrafficCustomPathService>();

    /// <summary>
    /// Returns the scene's own object that selects people or cars and sends them to a target, or creates one. Those that have arrived
    /// continue at random, and so do, a second later, those to whose target no route leads.
    /// </summary>
    T Add<T, TService>() where T : PathSelectorBase, new() where TService : EntityCustomPathServiceBase, new()
    {
        var selector = town.Host.FindAll<T>(includeInactive: true).FirstOrDefault() ?? Create<T, TService>();
        selector.selectorSettings.pathCompleteAction = PathSelectorBase.PathCompleteActionType.ContinueRandom;
        selector.Enabled = false; // clicks in the town must not select anything else
        selector.entityCustomPathService.OnStatusUpdated += (who, status) =>
        {
            if (status == PathStatus.NotFound)
                town.After(SecondsLost, () => Release(selector, who));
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

    PathSelectorBase SelectorOf(Entity who) => town.Entities.Has<TrafficTag>(who) ? Cars : People;

    /// <summary>Selects a person or car, which then stops. Selecting it again releases it.</summary>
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
        if (lanes.Length == 0)
            return;
        service.SetFollowPath(car, lanes[town.Random.Next(lanes.Length)].GlobalPathIndex);
    }

    static void Release(PathSelectorBase selector, Entity who)
    {
        selector.UnselectEntity(entityDestroyed: false);
        selector.SelectEntity(who);
        selector.UnselectEntity(entityDestroyed: false);
    }

    public void CallBack(Entity who) => SelectorOf(who).entityCustomPathService.RemoveFollowPath(who);

    /// <summary>Releases the selected person and car. Those on a route continue.</summary>
    public void ReleaseAll()
    {
        people?.UnselectEntity(entityDestroyed: false);
        cars?.UnselectEntity(entityDestroyed: false);
    }
}
