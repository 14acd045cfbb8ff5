using Streethaul.Sim.Hybrid;
using Streethaul.Sim.Npc;
using Streethaul.Sim.Pedestrians;
using Streethaul.Sim.Samples.Demos;
using Streethaul.Sim.Traffic;

namespace Streethaul.Content.Samples;

/// <summary>Lets the player send cars and pedestrians to places on the roads.</summary>
static class TileOrders
{
    /// <summary>
    /// Radius in metres in which a click selects a car or pedestrian. On the screen, a finger covers seven metres, and cars drive on while
    /// the player aims.
    /// </summary>
    const float FirstClickRadius = 7;

    /// <summary>
    /// The same radius while a car or pedestrian is already selected. It is smaller, because most clicks then choose a place on the road.
    /// </summary>
    const float NextClickRadius = 3;

    public static void Add(TileGameManager game, TileGameUIBase screen, Button start)
    {
        var scene = game.Object.Scene;
        var settings = new SelectorSettings
        {
            autoStartOnFound = false,
            pathCompleteAction = PathSelectorBase.PathCompleteActionType.ContinueRandom,
        };
        var signs = scene.Create("Signs");
        signs.Add<RectTransform>().Fill();
        var near = signs.Add<NearSigns>(n => n.template = NodeButton.Template);
        start.Clicked += near.Hide;

        var cars = TownOrdersScene.AddSelector<TrafficPathSelector, TrafficCustomPathService>(
            scene,
            "Cars",
            TownOrdersScene.CarOutline,
            s =>
            {
                s.destinationType = PathSelectorBase.DestinationType.CustomPoint;
                s.selectorSettings = settings;
                s.entityPathDrawerBaseTemplate = TownOrdersScene.CarLine;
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
        game.Object.Add<ReachOfClicks>(r =>
        {
            r.Settings = settings;
            r.Selectors = [cars, people];
        });
        game.trafficPathSelector = cars;
        game.pedestrianPathSelector = people;
        game.Object.Add<StartOfSelected>(c =>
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

    /// <summary>
    /// Shows the button only while the selected car or pedestrian has a route. This is looked up in each frame, since no event tells that
    /// another one was selected, or that a route has gone with its road.
    /// </summary>
    sealed class StartOfSelected : SceneEntityControlService
    {
        protected override void EachFrame() => Switch(true);

        public override void Switch(bool isActive) =>
            base.Switch(isActive && (HasRoute(trafficPathSelector) || HasRoute(pedestrianPathSelector)));

        static bool HasRoute(PathSelectorBase selector) =>
            selector.entityCustomPathService.GetStatus(selector.SelectedEntity) == PathStatus.Found;
    }

    sealed class ReachOfClicks : SceneComponent
    {
        public SelectorSettings Settings = null!;
        public PathSelectorBase[] Selectors = [];

        /// <summary>This runs before the selectors handle a click.</summary>
        public override int Order => -10;

        protected override void EachFrame() =>
            Settings.entitySelectionRadius = Array.Exists(Selectors, static s => s.HasSelectedEntity) ? NextClickRadius : FirstClickRadius;
    }
}
