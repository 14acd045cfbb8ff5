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
    const float SecondsToSearch = 5;

    PathSelectorBase? people, cars;

    PathSelectorBase People => people ??= Add<PedestrianPathSelector, PedestrianCustomPathService>();
    PathSelectorBase Cars => cars ??= Add<TrafficPathSelector, TrafficCustomPathService>();

    T Add<T, TService>() where T : PathSelectorBase, new() where TService : EntityCustomPathServiceBase, new()
    {
        if (town.Host.FindAll<T>(includeInactive: true).FirstOrDefault() is { } known)
            return known;
        var o = town.Host.ActiveScene!.Create("Orders");
        var service = o.Add<TService>();
        return o.Add<T>(s =>
        {
            s.entityCustomPathService = service;
            s.destinationType = PathSelectorBase.DestinationType.CustomPoint;
            s.selectorSettings.pathCompleteAction = PathSelectorBase.PathCompleteActionType.ContinueRandom;
            s.Enabled = false; // the town's own clicks choose nobody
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
        LetGoIfLost(person);
    }

    public void SendCar(Entity car)
    {
        var service = (TrafficCustomPathService)Cars.entityCustomPathService;
        var nodes = town.Entities.Query().All<TrafficNodeSettingsComponent, DynamicBuffer<PathConnectionElement>>().ToArray();
        var lanes = town.Entities.Buffer<PathConnectionElement>(town.Pick(nodes));
        if (lanes.Length == 0)
            return;
        service.SetFollowPath(car, lanes[town.Dice.Next(lanes.Length)].GlobalPathIndex);
        LetGoIfLost(car);
    }

    /// <summary>Whoever can't get there stands and waits for the next order.</summary>
    void LetGoIfLost(Entity who) => town.After(SecondsToSearch, () =>
    {
        var selector = SelectorOf(who);
        if (selector.entityCustomPathService.GetStatus(who) is PathStatus.NotFound or PathStatus.TargetNotExist)
            LetGo(selector, who);
    });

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
