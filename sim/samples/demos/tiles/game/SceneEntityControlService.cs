using Streethaul.Sim.Npc;

namespace Streethaul.Sim.Samples.Demos;

/// <summary>Shows a button that sends the selected car or pedestrian off. It appears when a route to the destination was found.</summary>
public class SceneEntityControlService : SceneComponent
{
    public TileGameUIBase tileGameUIBase = null!;

    /// <summary>Without a button this component does nothing.</summary>
    public Button? startButtonView;
    public EntityCustomPathServiceBase trafficPathService = null!, pedestrianPathService = null!;
    public PathSelectorBase trafficPathSelector = null!, pedestrianPathSelector = null!;
    public SelectorSettings selectorSettings = null!;

    PathSelectorBase? pathSelector;
    Entity lastEntity;

    protected override void FirstFrame()
    {
        if (startButtonView is null)
            return;
        tileGameUIBase.OnGameModeSelected += TileGameUIBase_OnGameModeSelected;
        pedestrianPathService.OnStatusUpdated += PathService_OnStatusUpdated;
        trafficPathService.OnStatusUpdated += PathService_OnStatusUpdated;
        startButtonView.Clicked += () => pathSelector?.StartPath(pathSelector.SelectedEntity);
        Switch(false);
    }

    public virtual void Switch(bool isActive) => startButtonView?.Object.SetActive(isActive);

    void TileGameUIBase_OnGameModeSelected(GameModeType mode)
    {
        Switch(false);
        pathSelector = mode switch
        {
            GameModeType.TrafficPathMode => trafficPathSelector,
            GameModeType.PedestrianPathMode => pedestrianPathSelector,
            _ => pathSelector,
        };
    }

    void PathService_OnStatusUpdated(Entity entity, PathStatus status)
    {
        if (status == PathStatus.Found)
        {
            lastEntity = entity;
            if (!selectorSettings.autoStartOnFound)
                Switch(true);
        }
        else if (entity == lastEntity)
        {
            lastEntity = Entity.Null;
            Switch(false);
        }
    }
}
