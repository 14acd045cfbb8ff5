using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Lets the player send cars and people over the roads that he has laid.</summary>
static class TileOrders
{
    static readonly SelectorSettings settings = new()
    {
        autoStartOnFound = false,
        entitySelectionRadius = 3,
        pathCompleteAction = PathSelectorBase.PathCompleteActionType.ContinueRandom,
    };

    public static void Add(TileGameManager game, TileGameUIBase screen, Button start)
    {
        var scene = game.Object.Scene;
        var signs = scene.Create("Signs");
        signs.Add<RectTransform>().Fill();
        signs.Add<PedestrianNodeEntitySelectorService>(n => n.template = NodeButton.Template);

        var cars = TownOrdersScene.AddSelector<TrafficPathSelector, TrafficCustomPathService>(
            scene,
            "Cars",
            TownOrdersScene.CarOutline,
            s =>
            {
                s.destinationType = PathSelectorBase.DestinationType.CustomPoint;
                s.selectorSettings = settings;
                s.Enabled = false;
            });
        var people = TownOrdersScene.AddSelector<PedestrianPathSelector, PedestrianCustomPathService>(
            scene,
            "People",
            TownOrdersScene.PersonOutline,
            s =>
            {
                s.entityNodeSelectorService = signs;
                s.selectorSettings = settings;
                s.Enabled = false;
            });
        game.trafficPathSelector = cars;
        game.pedestrianPathSelector = people;
        game.Object.Add<SceneEntityControlService>(c =>
        {
            c.tileGameUIBase = screen;
            c.startButtonView = start;
            c.selectorSettings = settings;
            c.trafficPathSelector = cars;
            c.trafficPathService = cars.entityCustomPathService;
            c.pedestrianPathSelector = people;
            c.pedestrianPathService = people.entityCustomPathService;
        });
    }
}
